#include "cache/ContestCache.h"

#include "cache/MissionCache.h"
#include "cache/player.h"
#include "cache/round_reminder.h"
#include "frame/frame.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

using namespace compet;

Module<ContestState> ContestCache;

bool isContestOpen() {
    return g_player.lv >= globalValue(CONTEST_LEVEL) && g_player.svropenday > globalValue(CONTEST_AFTER_DAYS);
}

int contestStart(int64_t startTime) {
    return weekSecond(int(startTime / 10000), int(startTime / 100 % 100), int(startTime % 100));
}

Phase contestPhase(int64_t time) {
    std::vector<int> starts;
    for (const TAB_UnrealDistance& row : g_tabSrc<TAB_UnrealDistance>()) starts.push_back(contestStart(row.StartTime));
    return phaseAt(starts, time);
}

std::string contestClock(int64_t seconds) { return g_getLeaveTimeH(std::max<int64_t>(seconds, 0) % 86400); }

ContestState::ContestState() {
    on([this](const MSG_COMPET_INIT_RESP& answer) { info = answer; });
    on([this](const MSG_COMPET_ENROLL_RESP&) { info.enrolled = 1; });
    on([this](const MSG_COMPET_SELECT_ROUND_RESP& answer) { info.self_way = answer.round; });
    on([this](const MSG_COMPET_GUESS_AWARD_RESP& push) { info.guessmoney = push.guessmoney; });
    on([this](const MSG_COMPET_GUESS_RESP& answer) {
        info.guessmoney = answer.guessmoney;
        g_need_guess_push = false;
    });
    on([this](const MSG_COMPET_ADVENTURE_LIST_RESP& answer) { meetings = answer.adventure; });
    on([this](const MSG_COMPET_ADVENTURE_AWARD_RESP&) {
        for (AdventureEvent& meeting : meetings) {
            meeting.awarded = 1;
            meeting.awardedtime = g_server_time;
        }
    });
    on([this](const MSG_COMPET_ADVENTURE_RESP& push) {
        meetings.insert(meetings.end(), push.adventure.begin(), push.adventure.end());
    });
    onAny([this](const MSG_COMPET_UPDATE_STAGE_RESP& push) {
        info.stage = push.stage;
        if (isContestOpen()) send(MSG_COMPET_INIT_REQ{});
    });
    onAny([this](const MSG_COMPET_UPDATE_SECTION_RESP& push) { enterSection(push); });
    onAny([this](const MSG_COMPET_CLOSED_RESP&) {
        info.state = 1;
        if (isContestOpen()) send(MSG_COMPET_INIT_REQ{});  // to get the result
    });
}

void ContestState::enterSection(const MSG_COMPET_UPDATE_SECTION_RESP& push) {
    if (push.round != info.round) {
        send(MSG_COMPET_INIT_REQ{});
        g_need_guess_push = true;
    }
    info.round = push.round;
    info.section = push.section;
    info.sectiontime = push.sectime;
    if (info.section != bs_guess)
        g_need_guess_push = false;
    else if (isContestOpen() && info.opp_serverid && !g_manager->find("UIContest"))
        remindOfRound("UIContestTip", DlgManager::_tips);
}

static int64_t teamsOn(const std::vector<int64_t>& counts, int64_t road) {
    return road >= 1 && size_t(road) <= counts.size() ? std::max<int64_t>(counts[size_t(road - 1)], 0) : 0;
}

static int64_t emptyRoads(const std::vector<int64_t>& counts) {
    int64_t empty = 0;
    for (int64_t road = 1; road <= ContestState::ROADS; road++) empty += !teamsOn(counts, road);
    return empty;
}

int64_t ContestState::ownTeams(int64_t road) const { return teamsOn(info.self_way_num, road); }
int64_t ContestState::rivalTeams(int64_t road) const { return teamsOn(info.opp_way_num, road); }
int64_t ContestState::ownLosses() const { return emptyRoads(info.self_way_num); }
int64_t ContestState::rivalLosses() const { return emptyRoads(info.opp_way_num); }

std::vector<Goal> ContestState::achievements(Group group) const {
    std::vector<Goal> goals;
    for (const mission::Mission& task : MissionCache->contest) {
        const auto row = g_tab<TAB_UnrealAchievement>(task.configid);
        if (row->GroupiD != group) continue;
        goals.push_back(
            {task.configid, fillSlots(row->s_Des, {row->Progress}), task.progress, row->Progress, task.status != 0});
    }
    std::sort(goals.begin(), goals.end(), g_sort_table_min(&Goal::key));
    return goals;
}

bool ContestState::haveReward() const {
    return std::any_of(meetings.begin(), meetings.end(), [](const AdventureEvent& one) { return !one.awarded; });
}

bool ContestState::signPush() const { return isContestOpen() && info.stage == cs_enroll && !info.enrolled; }

bool ContestState::setTeamPush() const {
    return isContestOpen() && info.stage == cs_ready && info.enrolled && !info.self_way;
}

bool ContestState::guessPush() const { return info.section == bs_guess && g_need_guess_push && info.opp_serverid; }
