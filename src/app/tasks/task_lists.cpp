#include "app/tasks/task_lists.h"

#include "cache/MissionCache.h"
#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "tables/task.h"

// A goal where less is better, such as a rank, is shown as done or not: 1/1 or 0/1.
template <class Row>
static Goal goalOf(const mission::Mission& task, const Row& row, int64_t compareType) {
    Goal goal{row.id, std::string(row.s_Name), task.progress, row.Progress, task.status == 1, dropRewards(row.Dropid)};
    if (compareType != AT_LEAST) {
        goal.have = meetsTarget(task.progress, row.Progress, compareType);
        goal.need = 1;
    }
    return goal;
}

// The tasks that are open to the player, each with its row, in the order of `place`.
template <class Row, class Place>
static auto listed(const std::vector<mission::Mission>& tasks, Place place) {
    std::vector<std::pair<mission::Mission, const Row*>> all;
    for (const mission::Mission& task : tasks)
        if (const auto row = g_tab<Row>(task.configid); row && row->Open <= g_player.lv) all.emplace_back(task, &*row);
    std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) { return place(*a.second) < place(*b.second); });
    return all;
}

std::vector<Goal> dailyGoals() {
    const auto place = [](const TAB_DailyMission& row) { return row.Order; };
    std::vector<Goal> goals;
    for (const auto& [task, row] : listed<TAB_DailyMission>(MissionCache->daliyTask, place)) {
        goals.push_back(goalOf(task, *row, 1));
        goals.back().rewards.push_back({.configid = ACTIVITY_POINTS, .count = row->Enliven});
    }
    return byState(std::move(goals));
}

std::vector<Goal> activityBoxes() {
    std::vector<Goal> boxes;
    for (const TAB_DailyActive& row : g_tabSrc<TAB_DailyActive>()) {
        const int64_t box = int64_t(boxes.size()) + 1;
        boxes.push_back({box, "", g_player.enliven, row.Enliven, g_isFinishByIndex(g_player.enliven_award, box),
                         dropRewards(row.Dropid)});
    }
    return boxes;
}

std::vector<Goal> achievementGoals() {
    const auto place = [](const TAB_Achievement& row) { return std::pair(row.Order, row.Index); };
    std::vector<Goal> goals;
    for (const auto& [task, row] : listed<TAB_Achievement>(MissionCache->achievement, place))
        goals.push_back(goalOf(task, *row, row->CompareType));
    return byState(std::move(goals));
}

std::vector<Goal> advancedGoals(int64_t group) {
    const auto place = [](const TAB_AdvAchievement& row) { return row.Order; };
    std::vector<Goal> goals;
    for (const auto& [task, row] : listed<TAB_AdvAchievement>(MissionCache->advanced, place))
        if (group == 0 || row->Group == group) goals.push_back(goalOf(task, *row, row->CompareType));
    return byState(std::move(goals));
}

std::array<std::vector<int64_t>, 7> calendarWeek(int64_t seasonStart) {
    std::array<std::vector<int64_t>, 7> week;
    for (const TAB_ActivityCalendar& row : g_tabSrc<TAB_ActivityCalendar>())
        for (size_t i = 0; i < row.u_Time.size(); i++) {
            const int64_t day = row.u_Time[i];
            const bool ofWeek = row.TimeType == 1;  // else a day of the season
            const int64_t weekday = ofWeek ? day : g_FormatUnixTime2Date(seasonStart + day * DAY - 1).weekday;
            if (weekday >= 1 && weekday <= 7) week[size_t(weekday - 1)].push_back(row.id);
        }
    return week;
}
