#include "practice/deeds.h"

#include <algorithm>

#include "practice/role.h"
#include "proto/adventure.h"
#include "proto/arena.h"
#include "proto/chapter.h"
#include "proto/faction.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/nfriend.h"
#include "proto/prophet.h"
#include "proto/shop.h"
#include "proto/tower.h"
#include "tables/lineup.h"

namespace practice {

template <class Request>
static int idOf() {
    return typeOf<Request>().id;
}

struct Counting {
    int request;
    Goal goal;
    int64_t count;
};

static const std::vector<Counting>& countings() {
    static const std::vector<Counting> all = {
        {idOf<player::MSG_PLAYER_ENTER_SECEN_REQ>(), Login, 1},
        {idOf<hero::MSG_HERO_NORMAL_CATCH_REQ>(), Summon, 1},
        {idOf<hero::MSG_HERO_NORMAL_CONTINUITY_REQ>(), Summon, 10},
        {idOf<hero::MSG_HERO_SENIOR_CATCH_REQ>(), Summon, 1},
        {idOf<hero::MSG_HERO_SENIOR_CATCH_REQ>(), SeniorSummon, 1},
        {idOf<hero::MSG_HERO_CONTINUITY_CATCH_REQ>(), Summon, 10},
        {idOf<hero::MSG_HERO_CONTINUITY_CATCH_REQ>(), SeniorSummon, 10},
        {idOf<hero::MSG_HERO_FRIEND_SINGLE_REQ>(), Summon, 1},
        {idOf<hero::MSG_HERO_FRIEND_CONTINUITY_REQ>(), Summon, 10},
        {idOf<hero::MSG_HERO_BREAK_REQ>(), BreakThrough, 1},
        {idOf<arena::MSG_ARENA_RANK_CHALLENGE_REQ>(), ArenaFight, 1},
        {idOf<chapter::MSG_CHAPTER_FAST_REQ>(), QuickIdle, 1},
        {idOf<tower::MSG_TOWER_CHALLENGE_REQ>(), TowerFight, 1},
        {idOf<tower::MSG_TOWER_FASTCHALLENGE_REQ>(), TowerFight, 1},
        {idOf<faction::MSG_FACTION_LEVEL_REQ>(), GuildFight, 1},
        {idOf<faction::MSG_FACTION_LEVELAUTO_REQ>(), GuildFight, 1},
        {idOf<faction::MSG_FACTION_BUILD_REQ>(), GuildBuild, 1},
        {idOf<infinitetrial::MSG_INFINITETRIAL_CHALLENGE_REQ>(), TrialFight, 1},
        {idOf<adventure::MSG_ADVENTURE_START_REQ>(), Expedition, 1},
        {idOf<instance::MSG_INSTANCE_CHALLENGE_REQ>(), InstanceFight, 1},
        {idOf<nfriend::MSG_NFRIEND_PRESENT_REQ>(), FriendGift, 1},
        {idOf<item::MSG_ITEM_COMPOSE_EQUIPMENT_REQ>(), MakeEquipment, 1},
        {idOf<item::MSG_ITEM_COMPOSE_RUNE_REQ>(), MakeRune, 1},
        {idOf<prophet::MSG_PROPHET_CRYSTAL_REQ>(), DimensionSummon, 1},
        {idOf<shop::MSG_SHOP_RENOVATE_REQ>(), ShopRefresh, 1},
        {idOf<player::MSG_PLAYER_GETREWARD_REQ>(), PassReward, 1},
    };
    return all;
}

void countRequest(Role& role, int request) {
    for (const Counting& counting : countings()) {
        const auto same = [&](const Deed& deed) { return deed.goal == counting.goal; };
        if (counting.request == request && std::none_of(role.untold.begin(), role.untold.end(), same))
            role.did(counting.goal, counting.count);
    }
}

bool isCounted(int64_t goal) {
    for (const Goal other : {HeroesOfLevel, HeroesOfStar, Power, ClearStage, LoginDays, WearEquipment, LineUp, ArenaWin,
                             GainGold, TreasureHunt, JoinGuild})
        if (goal == other) return true;
    return std::any_of(countings().begin(), countings().end(), [&](auto& counting) { return counting.goal == goal; });
}

int64_t progressOf(const Role& role, int64_t goal, int64_t least, bool today) {
    const auto heroes = [&](auto fits) { return std::count_if(role.heroes.begin(), role.heroes.end(), fits); };
    switch (goal) {
        case HeroesOfLevel:
            return heroes([&](auto& hero) { return hero.lv >= least; });
        case HeroesOfStar:
            return heroes([&](auto& hero) { return hero.star >= least; });
        case Power:
            return role.player.maxfightpower;
        case ClearStage:
            return role.player.levelid;
        case LoginDays:
            return role.days;
        case WearEquipment: {
            int64_t worn = 0;
            for (const hero::Hero& hero : role.heroes)
                worn += std::count_if(hero.equip_hole.begin(), hero.equip_hole.end(), [](int64_t id) { return id; });
            return worn;
        }
        case LineUp:
            for (const lineup::Lineup& line : role.lineups)
                if (line.lineuptype == MAIN_LINEUP)
                    return int64_t(line.heroid.size()) - std::count(line.heroid.begin(), line.heroid.end(), 0);
            return 0;
    }
    const auto& counts = today ? role.today : role.deeds;
    const auto found = counts.find(goal);
    return found == counts.end() ? 0 : found->second;
}
}  // namespace practice
