#pragma once
#include "practice/amounts.h"
#include "practice/deeds.h"
#include "practice/heroes.h"
#include "practice/ledger.h"
#include "practice/refusal.h"
#include "proto/item.h"
#include "proto/lineup.h"
#include "proto/player.h"

namespace practice {

// What every feature needs of a role; what only one needs is its own, see `Kept`.
struct RoleRecord {
    player::Player player;  // just write into it: the client hears of every change
    std::vector<lineup::Lineup> lineups;
    int64_t renames = 0, guide = 0, weakGuide = 0;
    int64_t lastEntry = 0, lastDay = 0;       // times: of the last login, and when the role's last day began for it
    int64_t days = 0;                         // on which it was seen
    int64_t nextId = 1;                       // for heroes, items and whatever else needs an id of its own
    std::map<int64_t, int64_t> deeds, today;  // counts by Goal
    KEEP(player, lineups, renames, guide, weakGuide, lastEntry, lastDay, days, nextId, deeds, today)
};

// One player's progress on one server.
class Role : public RoleRecord {
public:
    explicit Role(Ledger = Ledger());  // as the ledger has it

    // By ascending id. Read them freely; to write, take one from `hero` or `item` and say `changed`. Pointers and
    // references last until the next one comes or goes.
    std::vector<hero::Hero> heroes;
    std::vector<item::Item> items;
    Ledger ledger;
    std::mt19937_64 random;

    hero::Hero* hero(int64_t id);  // null when there is none
    item::Item* item(int64_t id);
    hero::Hero& ownHero(int64_t id);  // refuses when there is none
    item::Item& ownItem(int64_t id);
    void changed(hero::Hero&);  // its attributes and the role's power follow
    void changed(const item::Item&);
    void changed() { _playerAsked = true; }  // pushes the player record though it is the same
    void rateHeroes();                       // something has changed that OnHeroValues adds to many

    const lineup::Lineup& lineup(int64_t type) const;  // an empty one when none is saved
    void setLineup(const lineup::Lineup&);

    int64_t held(int64_t configid) const;
    bool pay(const Amounts&);  // all of it, or nothing and false; `Session::pay` refuses instead
    // What the client shows of it. Refuses what is no item, and what is more than the role can hold.
    std::vector<item::Award> give(const Amounts&);
    hero::Hero& add(hero::Hero);  // gives it its id
    void remove(int64_t heroid);
    bool take(item::Item&, int64_t count);  // from this place in the bag
    void did(int64_t goal, int64_t count = 1, int64_t subject = 0);

    // For the world.
    std::vector<Deed> untold;
    bool newDay = false;  // the next player record says so
    bool hasChanged();
    // Gives the frames that tell the client, if it is to be told. `same`: `hasChanged` has just denied it.
    std::string commit(Writes&, int64_t now, bool told, bool same);
    void takeBack();

private:
    struct Changes {
        std::set<int64_t> made, changed, gone;
        bool handedOut = false;  // for writing
        bool any() const { return !made.empty() || !changed.empty() || !gone.empty(); }
    };
    Changes _heroChanges, _itemChanges;
    bool _playerAsked = false;
    std::string _stored, _toldPlayer;

    void rate(hero::Hero&);
    void refreshPower();
    void givePieces(int64_t configid, int64_t count, std::vector<item::Award>&);
    void levelUp();
};

using OnHeroValues = Hook<Role&, const hero::Hero&, HeroValues&>;  // adds what a feature gives this hero
using OnNewHero = Hook<Role&, hero::Hero&>;
using OnHeroGone =
    Hook<Role&, const hero::Hero&>;          // it has left `heroes` and the line-ups; it still names what it wore
using OnNewItem = Hook<Role&, item::Item&>;  // a rune or a treasure: the time to roll its attributes
}  // namespace practice
