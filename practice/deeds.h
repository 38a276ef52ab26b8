#pragma once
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

    // Told to OnDeed only, with a subject.
    Paid = 1000,  // an item or a currency
    Gained,       // the same; heroes by their item
    Fought,       // a fight ground
    Won,          // the same
    Recharged,    // a product; the count is the VIP experience that it brought
};
// Reported by `role.did(Summon, 10)`. The requests that deeds.cpp lists count by themselves, unless their code reports
// that same goal.
struct Deed {
    int64_t goal = 0, count = 1, subject = 0;
};
using OnDeed = Hook<Session&, const Deed&>;  // after the request's code has run, before the pushes go out

// How far a role is, ever or today. Levels, stars, power, stage and the like are read from the role, with `least` as
// the level or star that counts; all other goals are the deeds reported.
int64_t progressOf(const Role&, int64_t goal, int64_t least = 0, bool today = false);
bool isCounted(int64_t goal);           // named above
void countRequest(Role&, int request);  // for the world: after one that succeeded
}  // namespace practice
