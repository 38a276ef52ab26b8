#pragma once
#include <optional>

#include "cache/roster.h"
#include "proto/lineup.h"
#include "tables/ids.h"

class FightMode;

namespace hero {
struct Hero;
}

// A line-up that the scene edits. Most modes have one. Others have one for each tab, or several teams.
struct LinePage {
    lineup::Lineup line;
    TextId label = 0;        // text of its tab; 0: no tab
    lineup::Lineup began{};  // as it was before any edits; isChanged compares with this if none is saved
    bool edited = false;     // by the player
};

constexpr int BENCH_SLOT = 0;  // of the reinforcement; the grid's slots are 1 to 9

// The line-ups that the player is editing. The saved ones change only when the server sends them.
class Draft {
public:
    std::vector<LinePage> pages;  // never empty after `begin`

    void begin(const FightMode&);     // copies the saved line-ups
    void follow();                    // call this when the server has sent the saved line-ups: the player's edits stay
    void takeEdits(const Draft& of);  // from the scene that this one replaces
    void open(size_t page);           // shows this page; heroes that can no longer fight are removed
    size_t page() const { return _page; }
    lineup::Lineup& edit();
    const lineup::Lineup& line() const { return pages[_page].line; }
    bool isChanged(size_t page) const;

    int64_t at(int slot) const { return slot == BENCH_SLOT ? line().relieferid : line().heroid[size_t(slot - 1)]; }
    std::optional<int> slotOf(int64_t heroid) const;
    std::optional<size_t> pageOf(int64_t heroid) const;  // the first page with this hero
    bool isPoint(int slot) const;                        // the formation has this slot; always true for the bench
    bool haveSameConfig(const hero::Hero&) const;
    int64_t power() const;  // includes the reinforcement

    void put(int slot, int64_t heroid);
    std::optional<int> add(const hero::Hero&);  // picks a slot by his type, else the bench; empty if there is no room
    void exchange(int slot, int other);
    void setFormation(int64_t formationid);  // also rearranges the heroes by their types
    void oneKeyLineup(int64_t campFilter);

private:
    const FightMode* _mode = nullptr;
    size_t _page = 0;
    std::vector<LinePage> saved() const;
    void place(const std::vector<int64_t>& heroids);
};
