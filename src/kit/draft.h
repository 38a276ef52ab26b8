#pragma once
#include <optional>

#include "cache/roster.h"
#include "proto/lineup.h"
#include "tables/ids.h"

class FightMode;
namespace hero {
struct Hero;
}

// A line-up in the scene: the one that fights, that of a tab, or one of several teams.
struct LinePage {
    lineup::Lineup line;
    TextId label = 0;        // of its tab; 0: it has none
    lineup::Lineup began{};  // as the draft took it: what is compared while none is saved
    bool edited = false;     // by the player
};

constexpr int BENCH_SLOT = 0;  // of the reinforcement; the grid's slots are 1 to 9

// The working copies that the scene edits. The player's own line-ups change only with the server's next list.
class Draft {
public:
    std::vector<LinePage> pages;  // never empty once it has begun

    void begin(const FightMode&);     // from the saved line-ups
    void follow();                    // the saved line-ups have been told anew: what the player has edited stays
    void takeEdits(const Draft& of);  // a scene that has given way to this one
    void open(size_t page);           // heroes who can no longer stand in it leave it
    size_t page() const { return _page; }
    lineup::Lineup& edit();
    const lineup::Lineup& line() const { return pages[_page].line; }
    bool isChanged(size_t page) const;

    int64_t at(int slot) const { return slot == BENCH_SLOT ? line().relieferid : line().heroid[size_t(slot - 1)]; }
    std::optional<int> slotOf(int64_t heroid) const;
    std::optional<size_t> pageOf(int64_t heroid) const;  // the first one that holds him
    bool isPoint(int slot) const;                        // of the formation; the bench counts as one
    bool haveSameConfig(const hero::Hero&) const;
    int64_t power() const;  // with the reinforcement

    void put(int slot, int64_t heroid);
    std::optional<int> add(const hero::Hero&);  // where his type stands best, else on the bench; nothing without room
    void exchange(int slot, int other);
    void setFormation(int64_t formationid);  // places its heroes anew by their types
    void oneKeyLineup(int64_t campFilter);

private:
    const FightMode* _mode = nullptr;
    size_t _page = 0;
    std::vector<LinePage> saved() const;
    void place(const std::vector<int64_t>& heroids);
};
