// The chain of main tasks and the tasks of the day.
#include "practice/tasks.h"

#include <algorithm>
#include <utility>

#include "proto/adventure.h"
#include "proto/arena.h"
#include "proto/chapter.h"
#include "proto/faction.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/mission.h"
#include "proto/nfriend.h"
#include "proto/prophet.h"
#include "proto/shop.h"
#include "proto/tower.h"
#include "proto/turntable.h"
#include "tables/campaign.h"
#include "tables/local_data.h"
#include "tables/task.h"

namespace practice {
using Session = World::Session;

enum Goal : int64_t {  // what a task counts: the column `Type` of its row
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
    HeroesOfStar = 18,
    MakeEquipment = 21,
    MakeRune = 22,
    DimensionSummon = 23,
    Power = 27,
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
};

template <class Request>
static int idOf() {
    return typeOf((Request*)nullptr).id;
}
struct Deed {
    int request;
    Goal goal;
    int64_t count;
};
static const std::vector<Deed>& deeds() {
    static const std::vector<Deed> all = {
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
        {idOf<faction::MSG_FACTION_REQUEST_REQ>(), JoinGuild, 1},
        {idOf<faction::MSG_FACTION_CREATE_REQ>(), JoinGuild, 1},
        {idOf<infinitetrial::MSG_INFINITETRIAL_CHALLENGE_REQ>(), TrialFight, 1},
        {idOf<adventure::MSG_ADVENTURE_START_REQ>(), Expedition, 1},
        {idOf<instance::MSG_INSTANCE_CHALLENGE_REQ>(), InstanceFight, 1},
        {idOf<nfriend::MSG_NFRIEND_PRESENT_REQ>(), FriendGift, 1},
        {idOf<item::MSG_ITEM_COMPOSE_EQUIPMENT_REQ>(), MakeEquipment, 1},
        {idOf<item::MSG_ITEM_COMPOSE_RUNE_REQ>(), MakeRune, 1},
        {idOf<prophet::MSG_PROPHET_CARDS_REQ>(), DimensionSummon, 1},
        {idOf<shop::MSG_SHOP_RENOVATE_REQ>(), ShopRefresh, 1},
        {idOf<turntable::MSG_TURNTABLE_RURN_REQ>(), TreasureHunt, 1},
        {idOf<player::MSG_PLAYER_GETREWARD_REQ>(), PassReward, 1},
    };
    return all;
}

// How far the player is. What the practice game does not count is done as soon as it is asked for.
static int64_t progressOf(const Role& role, int64_t goal, int64_t least, int64_t wanted, bool today) {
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
                if (line.lineuptype == 1)
                    return int64_t(line.heroid.size()) - std::count(line.heroid.begin(), line.heroid.end(), 0);
            return 0;
    }
    const auto& counted = today ? role.today : role.deeds;
    const auto found = counted.find(goal);
    const auto same = [&](const Deed& deed) { return deed.goal == goal; };
    const bool known = std::any_of(deeds().begin(), deeds().end(), same);
    return found != counted.end() ? found->second : known ? 0 : wanted;
}

enum { Daily = 1, Main = 6 };  // data types of the mission messages
template <class Row>
static void list(const Role& role, int64_t type, std::vector<mission::Mission>& missions) {
    for (const Row& row : g_tabSrc<Row>()) {
        const int64_t progress = progressOf(role, row.Type, row.u_Param[0], row.Progress, type == Daily);
        missions.push_back({type * 1000 + row.id, row.id, std::min<int64_t>(progress, row.Progress), type,
                            int64_t(role.claimed.count(type * 1000 + row.id))});
    }
}
static std::vector<mission::Mission> missions(const Role& role, int64_t type) {
    std::vector<mission::Mission> missions;
    if (type == Daily) list<TAB_DailyMission>(role, type, missions);
    if (type == Main) list<TAB_MainTask>(role, type, missions);
    return missions;
}
static void tell(Session& session) {  // what has changed since the client heard of it
    for (const int64_t type : {Daily, Main})
        for (const mission::Mission& mission : missions(*session.role, type)) {
            const auto known = session.missions.find(mission.id);
            const int64_t now = mission.progress * 2 + mission.status;
            if (known == session.missions.end() || known->second == now) continue;
            known->second = now;
            session.push(mission::MSG_MISSION_UPDATE_RESP{.mission = mission});
        }
}
static const Handler lists([](Session& session, const mission::MSG_MISSION_GET_LIST_REQ& request,
                              mission::MSG_MISSION_GET_LIST_RESP& answer) {
    answer.datatype = request.datatype;
    if (request.datatype != Daily && request.datatype != Main) return;
    answer.list = missions(*session.role, request.datatype);
    for (const mission::Mission& mission : answer.list)
        session.missions[mission.id] = mission.progress * 2 + mission.status;
});
static const Handler claim([](Session& session, const mission::MSG_MISSION_GET_REWARD_REQ& request,
                              mission::MSG_MISSION_GET_REWARD_RESP& answer) {
    Role& role = *session.role;
    answer.datatype = request.datatype;
    const auto main = g_tab<TAB_MainTask>(request.datatype == Main ? request.configid : 0);
    const auto daily = g_tab<TAB_DailyMission>(request.datatype == Daily ? request.configid : 0);
    const int64_t id = request.datatype * 1000 + request.configid, wanted = main ? main->Progress : daily->Progress;
    answer.returncode = ERR_INVALID_REQUEST;
    for (const mission::Mission& mission : missions(role, request.datatype))
        if (mission.id == id && !mission.status && mission.progress >= wanted) answer.returncode = 0;
    if (answer.returncode) return;
    role.claimed.insert(id);
    role.player.enliven += daily->Enliven;
    role.changed();
    answer.award = role.give(rollDrop(main ? main->Dropid : daily->Dropid, session.world.random));
});
static const Handler activityBox([](Session& session, const mission::MSG_MISSION_DAY_ENLIVEN_REQ& request,
                                    mission::MSG_MISSION_DAY_ENLIVEN_RESP& answer) {
    player::Player& player = session.role->player;
    const auto box = g_tab<TAB_DailyActive>(request.configid);
    const int64_t bit = box ? int64_t(1) << (request.configid - 1) : 0;
    answer.returncode = !box || player.enliven < box->Enliven || player.enliven_award & bit ? ERR_INVALID_REQUEST : 0;
    if (answer.returncode) return;
    player.enliven_award |= bit;
    session.role->changed();
    answer.award = session.role->give(rollDrop(box->Dropid, session.world.random));
});

// --- plans: rewards for how far the campaign and the tower have been cleared, one step after the other
// -------------------
static constexpr int64_t PLANS[] = {1, 2, 9}, CLAIMED = 1000;  // the last step claimed is kept among the deeds
static player::Plan planOf(Role& role, int64_t tid) {
    const int64_t reached = tid == 1 ? role.player.levelid : tid == 2 ? role.player.tower_process : 0;
    return {.tid = tid, .val = reached, .activation = 1, .rewardindex = role.deeds[CLAIMED + tid]};
}
static const Handler plans([](Session& session, const player::MSG_PLAYER_PLAN_REQ&,
                              player::MSG_PLAYER_PLAN_RESP& answer) {
    for (int64_t tid : PLANS) {
        answer.planlist.push_back(planOf(*session.role, tid));
        session.plans[tid] = answer.planlist.back().val;
    }
});
static const Handler planReward([](Session& session, const player::MSG_PLAYER_GETREWARD_REQ& request,
                                   player::MSG_PLAYER_GETREWARD_RESP& answer) {
    const player::Plan plan = planOf(*session.role, request.tid);
    const auto step = getStageClearData(request.tid, request.rewardindex);
    answer.tid = request.tid, answer.rewardindex = plan.rewardindex;
    if (!step || request.rewardindex != plan.rewardindex + 1 || plan.val < step->Param)
        answer.returncode = ERR_INVALID_REQUEST;
    if (answer.returncode) return;
    session.role->deeds[CLAIMED + request.tid] = answer.rewardindex = request.rewardindex;
    answer.award = session.role->give(step->u_Reward.pairs());
});
static void tellPlans(Session& session) {
    for (auto& [tid, known] : session.plans) {
        const player::Plan plan = planOf(*session.role, tid);
        if (std::exchange(known, plan.val) != plan.val) session.push(player::MSG_PLAYER_PLANUPDATE_RESP{.plan = plan});
    }
}

void noteDeed(Session& session, int request) {
    for (const Deed& deed : deeds())
        if (deed.request == request)
            session.role->deeds[deed.goal] += deed.count, session.role->today[deed.goal] += deed.count;
    tell(session);
    tellPlans(session);
}
}  // namespace practice
