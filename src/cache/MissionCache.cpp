#include "cache/MissionCache.h"

#include <algorithm>

#include "cache/FightCache.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/dlg_manager.h"
#include "frame/game_user_default.h"
#include "frame/numbers.h"
#include "frame/reddot.h"
#include "frame/time.h"
#include "tables/campaign.h"
#include "tables/source.h"
#include "tables/task.h"

using mission::Mission;

Module<MissionState> MissionCache;
static const TownDot townDot("UIDaily", [] { return MissionCache->reddotHookMain(); });

bool meetsTarget(int64_t progress, int64_t target, int64_t compareType) {
    if (compareType == AT_LEAST) return progress >= target;
    return compareType == AT_MOST && progress > 0 && progress <= target;
}

static bool claimable(const Mission& task, int64_t open, int64_t target, int64_t compareType) {
    return task.status == 0 && g_player.lv >= open && meetsTarget(task.progress, target, compareType);
}

static bool dailyClaimable(const Mission& task) {
    const auto row = g_tab<TAB_DailyMission>(task.configid);
    return row && claimable(task, row->Open, row->Progress, AT_LEAST);
}

template <class Table>
static bool achievementClaimable(const Mission& task) {
    const auto row = g_tab<Table>(task.configid);
    return row && claimable(task, row->Open, row->Progress, row->CompareType);
}

static bool sameGroup(int64_t achievement, int64_t other) {
    const auto one = g_tab<TAB_Achievement>(achievement), two = g_tab<TAB_Achievement>(other);
    return one && two && one->Group == two->Group;
}

MissionState::MissionState() {
    on([this](const mission::MSG_MISSION_GET_LIST_RESP& answer) {
        if (Missions* list = listOf(answer.datatype)) list->clear();
        initMission(answer);
    });
    on([this](const mission::MSG_MISSION_UPDATE_RESP& push) {
        updateMission(push.mission);
        if (g_player.id == 0) return;
        if (push.mission.datatype == DailyMission) announceDaily(push.mission);
        if (push.mission.datatype == AchievementMission) announceAchievement(push.mission);
        if (push.mission.datatype == AdvancedMission) announceAdvanced(push.mission);
    });
}

MissionState::Missions* MissionState::listOf(int64_t datatype) {
    Missions* const lists[] = {&daliyTask, &achievement, &advanced, &magic, &magicSkin, &maintask, &helptask, &contest};
    return datatype >= DailyMission && datatype <= ContestMission ? lists[datatype - 1] : nullptr;
}

void MissionState::initMission(const mission::MSG_MISSION_GET_LIST_RESP& answer) {
    for (const Mission& task : answer.list) {
        if (task.datatype == AchievementMission && task.status == 1) continue;
        if (Missions* list = listOf(task.datatype)) list->push_back(task);
    }
}

void MissionState::updateMission(const Mission& pushed) {
    Missions* const list = listOf(pushed.datatype);
    if (!list) return;
    if (pushed.datatype != AchievementMission) {
        for (Mission& task : *list) {
            if (task.configid != pushed.configid) continue;
            task.progress = pushed.progress;
            task.status = pushed.status;
        }
        return;
    }
    for (auto step = list->begin(); step != list->end(); ++step) {
        if (step->configid == pushed.configid && pushed.status == 1) return void(list->erase(step));
        if (sameGroup(step->configid, pushed.configid)) return void(*step = pushed);
    }
}

bool MissionState::isMainTaskDone(int64_t configid) const {
    return std::any_of(maintask.begin(), maintask.end(), [&](const Mission& task) {
        return task.configid == configid && task.progress >= g_tab<TAB_MainTask>(configid)->Progress;
    });
}

// The device stores which completed tasks it has announced to a player, as records {datatype, configid}.
static std::string memoryKey(const char* kind) { return Words{g_player.id, "MissionCache_", kind}.text; }
static Value memoryOf(int64_t datatype, int64_t configid) { return {{"datatype", datatype}, {"configid", configid}}; }

static bool remembers(const Value& memory, const Mission& task) {
    return std::any_of(memory.items().begin(), memory.items().end(), [&](const Value& told) {
        const int64_t configid = told["configid"].toInt();
        return told["datatype"].toInt() == task.datatype &&
               (task.datatype == AchievementMission ? sameGroup(configid, task.configid) : configid == task.configid);
    });
}

// Opens the banner for a completed task, after the battle that completed it is over and the previous banner is closed.
static void openBanner(const Value& record, std::string_view name, int64_t time = deviceTime(), double wait = 0) {
    g_manager->after(wait, [=, name = std::string(name), player = &*MissionCache] {
        if (player != &*MissionCache) return;  // another player has logged in
        if (FightCache->isUnseen(time) || g_manager->find("UIDailyComplete")) return openBanner(record, name, time, 1);
        g_openDlgWithName("UIDailyComplete", DlgManager::_tips, record.with("data", {{"s_Name", name}}));
    });
}

void MissionState::announceDaily(const Mission& task) {
    const std::string key = memoryKey("Daily");
    if (!dailyClaimable(task) || remembers(GameUserDefault::getDayCache(key)["value"], task)) return;
    const Value record = memoryOf(DailyMission, task.configid);
    GameUserDefault::setDayCache(key, record);
    completeDaliyTask.push_back(task.configid);
    openBanner(record, g_tab<TAB_DailyMission>(task.configid)->s_Name);
}

// Announces each group of achievements once, with the highest step that the progress reaches.
void MissionState::announceAchievement(const Mission& task) {
    const auto pushed = g_tab<TAB_Achievement>(task.configid);
    if (task.status != 0 || !pushed || g_player.lv < pushed->Open) return;
    const TAB_Achievement* highest = nullptr;
    for (const TAB_Achievement& step : g_tabSrc<TAB_Achievement>())
        if (step.Group == pushed->Group && step.id >= task.configid &&
            int64_t(step.u_Param[0]) <= int64_t(pushed->u_Param[0]) &&
            meetsTarget(task.progress, step.Progress, pushed->CompareType))
            highest = &step;
    if (!highest) return;

    const std::string key = memoryKey("Achievement");
    const Value memory = GameUserDefault::getLocalData(key);
    if (remembers(memory, task)) return;
    const Value record = memoryOf(AchievementMission, highest->id);
    GameUserDefault::saveLocalData(key, memory.with(record));
    completeTask.push_back(highest->id);
    openBanner(record, highest->s_Name);
}

void MissionState::announceAdvanced(const Mission& task) {
    if (!achievementClaimable<TAB_AdvAchievement>(task)) return;
    const std::string key = memoryKey("AdvAchievement");
    const Value memory = GameUserDefault::getLocalData(key);
    if (remembers(memory, task)) return;
    const Value record = memoryOf(AdvancedMission, task.configid);
    GameUserDefault::saveLocalData(key, memory.with(record));
    openBanner(record, g_tab<TAB_AdvAchievement>(task.configid)->s_Name);
}

void MissionState::openDailyComplete(bool clear) {
    if (!clear) return;
    completeDaliyTask.clear();
    completeTask.clear();
}

bool MissionState::reddotAchievement() const {
    return std::any_of(achievement.begin(), achievement.end(), achievementClaimable<TAB_Achievement>);
}

bool MissionState::reddotAdvAchievement() const {
    return std::any_of(advanced.begin(), advanced.end(), achievementClaimable<TAB_AdvAchievement>);
}

bool MissionState::reddotDaily() const {
    if (g_player.lv < g_tab<TAB_Source>(source::DailyTasks)->NeedPlayerLv) return false;
    for (int64_t box = 1; box <= int64_t(g_tabSrc<TAB_DailyActive>().size()); box++)
        if (reddotDailyActive(box)) return true;
    return std::any_of(daliyTask.begin(), daliyTask.end(), dailyClaimable);
}

bool MissionState::reddotDailyActive(int64_t box) const {
    int64_t number = 0;
    for (const TAB_DailyActive& row : g_tabSrc<TAB_DailyActive>())
        if (++number == box) return row.Enliven <= g_player.enliven && !g_isFinishByIndex(g_player.enliven_award, box);
    return false;
}

bool MissionState::reddotRelieferTask() const {
    if (g_player.lv < g_tab<TAB_Source>(source::Reinforcements)->NeedPlayerLv) return false;
    return std::any_of(helptask.begin(), helptask.end(), [](const Mission& task) {
        const auto row = g_tab<TAB_SupportTask>(task.configid);
        return row && task.status == 0 && task.progress >= row->Progress;
    });
}

bool MissionState::isRelieferOpen() const {
    return std::none_of(helptask.begin(), helptask.end(), [](const Mission& task) { return task.status == 0; });
}
