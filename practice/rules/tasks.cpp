// The messages of all task lists. Also the daily tasks, achievements and main tasks themselves.
#include "practice/rules/tasks.h"

#include "cache/MissionCache.h"
#include "practice/rules/arena.h"
#include "practice/rules/artifacts.h"
#include "practice/rules/feats.h"
#include "practice/rules/friends.h"
#include "practice/rules/instances.h"
#include "practice/rules/trial.h"
#include "proto/mission.h"
#include "tables/task.h"

namespace practice {
namespace {
struct Kind {
    std::function<std::vector<Task>(Session&)> tasks;
    std::function<void(Session&, int64_t)> claimed;
};

std::map<int64_t, Kind>& kinds() {
    static std::map<int64_t, Kind> all;
    return all;
}

// The records that the client has, by data type and id.
struct ToldTasks : std::map<int64_t, std::map<int64_t, mission::Mission>> {};
}  // namespace

static const Kept<std::map<int64_t, std::set<int64_t>>> claimed("tasks");  // rows, by data type

TaskList::TaskList(int64_t datatype, std::function<std::vector<Task>(Session&)> tasks,
                   std::function<void(Session&, int64_t)> claimed) {
    kinds()[datatype] = {std::move(tasks), std::move(claimed)};
}

std::set<int64_t>& claimedTasks(Session& session, int64_t datatype) { return claimed(session)[datatype]; }

static std::vector<Task> tasksOf(Session& session, int64_t datatype) {
    const auto kind = kinds().find(datatype);
    return kind == kinds().end() ? std::vector<Task>() : kind->second.tasks(session);
}

// All steps of an achievement use the same record, one after the other.
static std::vector<mission::Mission> missions(Session& session, int64_t datatype) {
    std::vector<mission::Mission> all;
    for (const Task& task : tasksOf(session, datatype)) {
        const int64_t key =
            datatype == AchievementMission ? g_tab<TAB_Achievement>(task.configid)->Group : task.configid;
        const bool done = claimedTasks(session, datatype).count(task.configid);
        all.push_back({.id = key * 10 + datatype,
                       .configid = task.configid,
                       .progress = task.progress,
                       .datatype = datatype,
                       .status = done});
    }
    return all;
}

static const Handler lists([](Session& session, const mission::MSG_MISSION_GET_LIST_REQ& request,
                              mission::MSG_MISSION_GET_LIST_RESP& answer) {
    answer.datatype = request.datatype;
    if (!kinds().count(request.datatype)) return;
    answer.list = missions(session, request.datatype);
    auto& told = session.remembered<ToldTasks>()[request.datatype] = {};
    for (const mission::Mission& mission : answer.list) told[mission.id] = mission;
});
static const On tell(Changed, [](Session& session) {
    for (auto& [datatype, told] : session.remembered<ToldTasks>())
        for (const mission::Mission& now : missions(session, datatype)) {
            const auto known = told.find(now.id);
            if (known == told.end()) continue;
            mission::Mission& before = known->second;
            if (before.configid == now.configid && before.progress == now.progress && before.status == now.status)
                continue;
            before = now;
            session.push(mission::MSG_MISSION_UPDATE_RESP{.mission = now});
        }
});
static const Handler claim([](Session& session, const mission::MSG_MISSION_GET_REWARD_REQ& request,
                              mission::MSG_MISSION_GET_REWARD_RESP& answer) {
    answer.datatype = request.datatype;
    const std::vector<Task> tasks = tasksOf(session, request.datatype);
    const auto task =
        std::find_if(tasks.begin(), tasks.end(), [&](const Task& one) { return one.configid == request.configid; });
    require(task != tasks.end());
    require(session.role->player.lv >= task->openAtLevel, ERR_LEVEL);
    require(task->complete, ERR_NOT_REACHED);
    require(claimedTasks(session, request.datatype).insert(task->configid).second, ERR_CLAIMED);
    answer.award = session.giveDrop(task->dropid);
    if (const auto& after = kinds()[request.datatype].claimed) after(session, task->configid);
});

static int64_t kindsOfHeroes(const Role& role) {
    std::set<int64_t> kinds;
    for (const hero::Hero& hero : role.heroes) kinds.insert(hero.configid);
    return int64_t(kinds.size());
}

static int64_t runesOfQuality(const Role& role, int64_t least) {  // worn ones lie in the bag, too
    int64_t runes = 0;
    for (const item::Item& stack : role.items)
        if (const auto row = g_tab<TAB_Item>(stack.configid); row->ButtonType == BT_RUNE && row->Quality >= least)
            runes += stack.count;
    return runes;
}

static int64_t equipmentOfQuality(const Role& role, int64_t least) {  // in the bag and on heroes
    const auto counts = [least](int64_t configid) {
        const auto row = g_tab<TAB_Item>(configid);
        return row->ButtonType == BT_EQUIP && row->Quality >= least;
    };
    int64_t pieces = 0;
    for (const item::Item& stack : role.items) pieces += counts(stack.configid) ? stack.count : 0;
    for (const hero::Hero& hero : role.heroes)
        pieces += std::count_if(hero.equip_hole.begin(), hero.equip_hole.end(), counts);
    return pieces;
}

// The progress of goals that aren't counted as deeds, but read from other data. No value if there is none.
static std::optional<int64_t> progressElsewhere(Session& session, int64_t goal, const List& param) {
    enum {
        PlayerLevel = 13,
        KindsOfHeroes = 15,
        TowerFloors = 16,
        ArenaRank = 19,
        EquipmentOfQuality = 24,
        TrialLevels = 25,
        ArtifactLevels = 26,
        ArtifactOwned = 76,
        ArtifactWorn = 77,
        AchievementClaimed = 78,
        Friends = 80,
        InstanceCleared = 82,
        RunesOfQuality = 95
    };

    const std::vector<lineup::Lineup>& lines = session.role->lineups;
    const int64_t subject = param[0];
    switch (goal) {
        case PlayerLevel:
            return session.role->player.lv;
        case KindsOfHeroes:
            return kindsOfHeroes(*session.role);
        case TowerFloors:
            return session.role->player.tower_process;
        case ArenaRank:  // 0 until the role has fought there
            return progressOf(*session.role, ArenaFight) ? bestArenaRank(session) : 0;
        case EquipmentOfQuality:
            return equipmentOfQuality(*session.role, subject);
        case TrialLevels:
            return bestTrialLevel(session);
        case ArtifactLevels:
            return artifactLevels(session);
        case ArtifactOwned:
            return ownsArtifact(session, subject);
        case ArtifactWorn:
            return std::count_if(lines.begin(), lines.end(), [](auto& line) { return line.weaponid; });
        case AchievementClaimed:
            return claimedTasks(session, AchievementMission).size();
        case Friends:
            return friendsOf(session).size();
        case InstanceCleared:
            return clearedInstance(session, subject) > 0;
        case RunesOfQuality:
            return runesOfQuality(*session.role, subject);
    }
    return featOf(session, goal, param);
}

// If the practice game doesn't count the goal of a daily or main task, the task is complete at once.
template <class Row>
static Task shortTask(Session& session, int64_t datatype, const Row& row) {
    int64_t progress = row.Progress;
    if (!claimedTasks(session, datatype).count(row.id)) {
        if (isCounted(row.Type))
            progress = progressOf(*session.role, row.Type, row.u_Param[0], datatype == DailyMission);
        else
            progress = progressElsewhere(session, row.Type, row.u_Param).value_or(row.Progress);
    }
    return {row.id, std::min<int64_t>(progress, row.Progress), progress >= row.Progress, row.Dropid};
}

static const TaskList mainTasks(MainMission, [](Session& session) {
    std::vector<Task> tasks;
    for (const TAB_MainTask& row : g_tabSrc<TAB_MainTask>()) tasks.push_back(shortTask(session, MainMission, row));
    return tasks;
});
static const TaskList dailyTasks(
    DailyMission,
    [](Session& session) {
        std::vector<Task> tasks;
        for (const TAB_DailyMission& row : g_tabSrc<TAB_DailyMission>())
            tasks.emplace_back(shortTask(session, DailyMission, row)).openAtLevel = row.Open;
        return tasks;
    },
    [](Session& session, int64_t id) { session.role->player.enliven += g_tab<TAB_DailyMission>(id)->Enliven; });

// If nothing counts the goal of an achievement, its progress stays 0.
template <class Row>
static Task achievement(Session& session, const Row& row) {
    const int64_t progress =
        progressElsewhere(session, row.Type, row.u_Param).value_or(progressOf(*session.role, row.Type, row.u_Param[0]));
    return {row.id, progress, meetsTarget(progress, row.Progress, row.CompareType), row.Dropid, row.Open};
}

// Each group lists its first unclaimed step, or its last step if all are claimed.
static const TaskList achievements(AchievementMission, [](Session& session) {
    const std::set<int64_t>& done = claimedTasks(session, AchievementMission);
    std::map<int64_t, const TAB_Achievement*> current;
    for (const TAB_Achievement& row : g_tabSrc<TAB_Achievement>()) {
        const TAB_Achievement*& step = current[row.Group];
        if (!step || done.count(step->id)) step = &row;
    }
    std::vector<Task> tasks;
    for (const auto& [group, step] : current) tasks.push_back(achievement(session, *step));
    return tasks;
});
static const OnDeed countGold([](Session& session, const Deed& deed) {
    if (deed.goal == Gained && deed.subject == GOLD) session.role->did(GainGold, deed.count);
});
static const TaskList advanced(AdvancedMission, [](Session& session) {
    std::vector<Task> tasks;
    for (const TAB_AdvAchievement& row : g_tabSrc<TAB_AdvAchievement>()) {
        Task& task = tasks.emplace_back(achievement(session, row));
        if (row.CompareType == AT_LEAST) task.progress = std::min<int64_t>(task.progress, row.Progress);
    }
    return tasks;
});

static const Handler activityBox([](Session& session, const mission::MSG_MISSION_DAY_ENLIVEN_REQ& request,
                                    mission::MSG_MISSION_DAY_ENLIVEN_RESP& answer) {
    player::Player& player = session.role->player;
    const auto box = g_tab<TAB_DailyActive>(request.configid);
    require(box && player.enliven >= box->Enliven);
    const int64_t bit = int64_t(1) << (box->id - 1);
    require(!(player.enliven_award & bit));
    player.enliven_award |= bit;
    answer.award = session.giveDrop(box->Dropid);
});

static const On comeAgain(NewDay, [](Session& session) {
    claimed(session).erase(DailyMission);
    session.role->player.enliven = session.role->player.enliven_award = 0;
});
static const On veteran(Veteran, [](Session& session) {
    for (const TAB_MainTask& task : g_tabSrc<TAB_MainTask>()) claimedTasks(session, MainMission).insert(task.id);
});
}  // namespace practice
