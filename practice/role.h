#pragma once
#include <map>
#include <optional>
#include <random>
#include <set>

#include "proto/item.h"
#include "proto/lineup.h"
#include "proto/mail.h"
#include "proto/player.h"
#include "tables/table.h"

namespace practice {

using Amounts = std::vector<List::Pair>;  // items and currencies, as the tables list them

// One player's progress on one server. What changes is noted, and `pushes` tells the client of it.
class Role {
public:
    player::Player player;
    int64_t renames = 0, guide = 0, weakGuide = 0, lastEntry = 0, days = 0, nextId = 1;
    std::map<int64_t, int64_t> deeds, today;  // what tasks count, by their kind
    std::set<int64_t> claimed;                // tasks
    std::vector<hero::Hero> heroes;
    std::vector<item::Item> items;
    std::vector<lineup::Lineup> lineups;
    std::optional<std::vector<mail::Mail>> mails;  // none before the first look into the box

    hero::Hero* hero(int64_t id);  // null when there is none; say `changed` after writing into it
    item::Item* item(int64_t id);
    void changed(hero::Hero&);
    void changed(const item::Item&);
    void changed() { playerChanged = true; }

    int64_t held(int64_t configid) const;
    bool pay(const Amounts&);                       // all of it, or nothing and false
    std::vector<item::Award> give(const Amounts&);  // what the client shows of it
    void remove(int64_t heroid);
    bool take(item::Item&, int64_t count);  // from this place in the bag

    std::string pushes(int64_t now);  // frames; each change once
    std::string stored() const;
    bool load(std::string_view stored);

private:
    bool playerChanged = false;
    struct Changes {
        std::set<int64_t> made, changed, gone;
    };
    Changes heroChanges, itemChanges;
    hero::Hero& makeHero(int64_t configid);
    void levelUp(std::vector<item::Award>&);
    void refreshPower();
};

Amounts rollDrop(int64_t dropId, std::mt19937_64&);  // what a reward list gives this time
Amounts times(Amounts, int64_t factor);
Amounts& operator+=(Amounts&, const Amounts&);
}  // namespace practice
