#pragma once
#include <cstdint>

#include "practice/hooks.h"

namespace practice {
class Role;

// What tasks, achievements and activities count. Below 1000 these are values of the column `Type` of the task tables;
// a feature may report others of that column by number.
enum Goal : int64_t {
    Login = 1,
    Summon = 2,
    ArenaFight = 3,
    QuickIdle = 4,
    TowerFight = 5,
    GuildFight = 6,
    GuildBuild = 7,
    TrialFight = 8,
    Expedition = 9,
    InstanceFight = 10,
    FriendGift = 12,
    HeroesOfLevel = 14,
    ArenaWin = 17,
    HeroesOfStar = 18,
    MakeEquipment = 21,
    MakeRune = 22,
    DimensionSummon = 23,
    Power = 27,
    GainGold = 28,
    ShopRefresh = 58,
    JoinGuild = 59,
    SeniorSummon = 67,
    ClearStage = 68,
    BreakThrough = 75,
    TreasureHunt = 79,
    LoginDays = 81,
    WearEquipment = 83,
    LineUp = 89,
    PassReward = 93,

    // These are only passed to OnDeed, with a subject.
    Paid = 1000,  // subject: an item or a currency
    Gained,       // subject: an item or a currency; for heroes the item of the same id
    Fought,       // subject: a fight ground
    Won,          // subject: a fight ground
    Recharged,    // subject: a product; `count` is the VIP experience that it gave
};

// Report a deed with `role.did(Summon, 10)`. The requests that deeds.cpp lists are counted automatically, unless their
// handler reports the same goal.
struct Deed {
    int64_t goal = 0, count = 1, subject = 0;
};

using OnDeed = Hook<Session&, const Deed&>;  // runs after the request's handler, before the pushes are sent

// The progress of a role towards a goal, in total or today. Levels, stars, power, stage and the like are read from the
// role; `least` is the level or star from which a hero counts. For other goals it is the number of reported deeds.
int64_t progressOf(const Role&, int64_t goal, int64_t least = 0, bool today = false);
bool isCounted(int64_t goal);           // whether progressOf knows this goal
void countRequest(Role&, int request);  // called by World after a successful request
}  // namespace practice
