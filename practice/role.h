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

// The data of a role that many features need. The data of a single feature is in a `Kept`.
struct RoleRecord {
    player::Player player;  // just write into it: the client hears of every change
    std::vector<lineup::Lineup> lineups;
    int64_t renames = 0, guide = 0, weakGuide = 0;
    int64_t lastEntry = 0, lastDay = 0;       // times of the last login and of the last NewDay
    int64_t days = 0;                         // days with a login or a request
    int64_t nextId = 1;                       // for heroes, items and all else that needs a unique id
    std::map<int64_t, int64_t> deeds, today;  // counts by Goal
    KEEP(player, lineups, renames, guide, weakGuide, lastEntry, lastDay, days, nextId, deeds, today)
};

// The progress of one player on one server.
class Role : public RoleRecord {
public:
    explicit Role(Ledger = Ledger());  // loads it from the ledger

    // Sorted by id. Read them freely. To change one, get it from `hero` or `item` and call `changed` afterwards.
    // Pointers and references are valid until a hero or an item is added or removed.
    std::vector<hero::Hero> heroes;
    std::vector<item::Item> items;
    Ledger ledger;
    std::mt19937_64 random;

    hero::Hero* hero(int64_t id);  // null when there is none
    item::Item* item(int64_t id);
    hero::Hero& ownHero(int64_t id);  // refuses the request if there is none
    item::Item& ownItem(int64_t id);
    void changed(hero::Hero&);  // also computes its attributes and the role's power again
    void changed(const item::Item&);
    void changed() { _playerAsked = true; }  // pushes the player record, even if it hasn't changed
    void rateHeroes();                       // call if what OnHeroValues adds has changed for many heroes

    const lineup::Lineup& lineup(int64_t type) const;  // an empty one when none is saved
    void setLineup(const lineup::Lineup&);

    int64_t held(int64_t configid) const;
    bool pay(const Amounts&);  // false, and takes nothing, if the role can't pay all; `Session::pay` refuses instead
    // Returns the rewards for the client to show. Refuses unknown items, and more than the role can hold.
    std::vector<item::Award> give(const Amounts&);
    hero::Hero& add(hero::Hero);  // gives it its id
    void remove(int64_t heroid);
    bool take(item::Item&, int64_t count);  // from this stack in the bag
    void did(int64_t goal, int64_t count = 1, int64_t subject = 0);

    // Only for World.
    std::vector<Deed> untold;
    bool newDay = false;  // the next player record tells the client that a new day has begun
    bool hasChanged();
    // Returns frames with the changes for the client, if `told`. `same`: `hasChanged` has just returned false.
    std::string commit(Writes&, int64_t now, bool told, bool same);
    void takeBack();

private:
    struct Changes {
        std::set<int64_t> made, changed, gone;
        bool handedOut = false;  // handlers have got references through which they can write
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

using OnHeroValues = Hook<Role&, const hero::Hero&, HeroValues&>;  // adds a feature's bonuses for this hero
using OnNewHero = Hook<Role&, hero::Hero&>;
using OnHeroGone =
    Hook<Role&, const hero::Hero&>;  // already removed from `heroes` and line-ups; still has the ids of what it wore
using OnNewItem = Hook<Role&, item::Item&>;  // for a new rune or treasure: draw its attributes here
}  // namespace practice
