#include "cache/TeamCache.h"

#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "tables/drop.h"
#include "tables/global_value.h"
#include "tables/league.h"

Module<TeamState> TeamCache;

namespace league {
Phase phaseAt(int64_t time) {
    const auto at = [time](int64_t day, GlobalValue hour) {
        return timeInWeek(time, weekSecond(int(day), int(globalValue(hour)), 0));
    };
    const int64_t starts[] = {at(1, LEAGUE_REST_HOUR), at(globalValue(LEAGUE_FORMING_DAY), LEAGUE_FORMING_HOUR),
                              at(globalValue(LEAGUE_FIGHT_DAY), LEAGUE_FIGHT_HOUR),
                              at(globalValue(LEAGUE_SETTLEMENT_DAY), LEAGUE_SETTLEMENT_HOUR)};
    for (const Period period : {Rest, Forming, Challenge})
        if (starts[period - 1] <= time && time < starts[period]) return {period, starts[period - 1], starts[period]};
    return {Settlement, starts[Settlement - 1], starts[Settlement - 1] + HOUR};
}

Period periodAt(int64_t time) { return Period(phaseAt(time).number); }

int64_t mostAttempts() { return globalValue(LEAGUE_CHALLENGES); }
int64_t recoverySeconds() { return globalValue(LEAGUE_RECOVERY_HOURS) * HOUR; }
int64_t startingScore() { return globalValue(LEAGUE_START_SCORE); }

std::vector<const TAB_GroupReward*> rewardRows(RewardKind kind) {
    return g_tabSrc<TAB_GroupReward>([kind](const TAB_GroupReward& row) { return row.Type == kind; });
}
}  // namespace league

TeamState::TeamState() {
    using namespace team;
    on([this](const MSG_TEAM_LIST_RESP& answer) { TeamList = answer.team; });
    on([this](const MSG_TEAM_INVITE_LIST_RESP& answer) { InviteList = answer.invite; });
    on([this](const MSG_TEAM_REQUEST_LIST_RESP& answer) {
        if (answer.teamid) RequestList = answer.request;  // 0: the player's own applications, which the hall keeps
    });
    on([](const MSG_TEAM_CREATE_INVITE_RESP&) { send(MSG_TEAM_INVITE_LIST_REQ{}); });
    on([](const MSG_TEAM_CREATE_REQUEST_RESP&) {
        send(MSG_TEAM_REQUEST_LIST_REQ{.teamid = 0});
        send(MSG_TEAM_REQUEST_LIST_REQ{.teamid = 1});
    });
    on([this](const MSG_TEAM_DELETE_REQUEST_RESP& push) { removeRequestList(push.requestid); });
    on([this](const MSG_TEAM_ENTER_RESP& push) { initMyTeamInfo(push.team); });
    on([this](const MSG_TEAM_CREATE_RESP& answer) { initMyTeamInfo(answer.team); });
    on([this](const MSG_TEAM_UPDATE_RESP& push) { initMyTeamInfo(push.team, myTeamInfo.score); });
    on([this](const MSG_TEAM_EXIT_RESP&) { deleteMyTeamInfo(); });
    on([this](const MSG_TEAM_QUIT_RESP&) { deleteMyTeamInfo(); });
    on([this](const MSG_TEAM_OPEN_RESP& answer) {
        initMyTeamInfo(answer.team, answer.team.id == myTeamInfo.id ? myTeamInfo.score : 0);
        initRankInfo(answer.ranklist);  // the list may not reach down to the player's team
        rewardmark = answer.rewardmark;
        rank = answer.rank;
    });
    on([this](const MSG_TEAM_GETREWARD_RESP& answer) { rewardmark = answer.rewardmark; });
    on([this](const MSG_TEAM_SCOREUPDATE_RESP& push) {
        myTeamInfo.score = push.score;
        rank = push.rank;
    });
}

void TeamState::initMyTeamInfo(const team::Team& record, int64_t score) {
    myTeamInfo = {record, score};
    _toldOfTeam = true;
}

void TeamState::deleteMyTeamInfo() {
    myTeamInfo.id = myTeamInfo.championid = myTeamInfo.signup = 0;
    myTeamInfo.member.clear();
    _toldOfTeam = true;
}

void TeamState::initRankInfo(const std::vector<team::RankTeam>& entries) {
    ranklist = entries;
    for (const team::RankTeam& entry : ranklist)
        if (entry.teamid == myTeamInfo.id) myTeamInfo.score = entry.score;
}

void TeamState::removeRequestList(int64_t requestid) {
    const auto named = [requestid](const team::Request& request) { return request.id == requestid; };
    RequestList.erase(std::remove_if(RequestList.begin(), RequestList.end(), named), RequestList.end());
}

bool TeamState::isCaptain() const { return hasTeam() && myTeamInfo.championid == g_player.id; }

const team::Member* TeamState::member(int64_t playerid) const {
    for (const team::Member& one : myTeamInfo.member)
        if (one.actor.playerid == playerid) return &one;
    return nullptr;
}

std::vector<Goal> TeamState::challengeGoals() const {
    std::vector<Goal> goals;
    for (const TAB_GroupReward* row : league::rewardRows(league::ForChallenges)) {
        Goal goal{int64_t(goals.size()) + 1, std::string(row->s_Name), myTeamInfo.ackcount, row->u_Param[0]};
        goal.claimed = g_isFinishByIndex(rewardmark.value_or(0), goal.key);
        for (const auto& [item, count] : g_getRewardByDropId(row->Dropid))
            goal.rewards.push_back({.configid = item, .count = count});
        goals.push_back(std::move(goal));
    }
    return goals;
}

void TeamState::setBeating(bool unseenRecords) {
    if (!isSignedUp()) return;
    for (team::Member& one : myTeamInfo.member)
        if (one.actor.playerid == g_player.id) one.beating = unseenRecords;
    PushManager::push();
}

bool isLeagueOpen() {
    return g_player.lv >= globalValue(LEAGUE_LEVEL) && g_player.svropenday > globalValue(LEAGUE_AFTER_DAYS);
}

bool TeamState::allPush() const {
    return isLeagueOpen() && (teamDatingPush() || reportPush() || haveRewardPush() || canFightPush());
}

bool TeamState::teamDatingPush() const {
    return isLeagueOpen() && (requestPush() || invitePush() || canTeamTogether());
}

bool TeamState::requestPush() const { return isCaptain() && !league::isFull(myTeamInfo) && !RequestList.empty(); }

bool TeamState::invitePush() const {
    const auto hasRoom = [](const team::Invite& invitation) { return !league::isFull(invitation.team); };
    return _toldOfTeam && !hasTeam() && !myTeamInfo.signup &&
           std::any_of(InviteList.begin(), InviteList.end(), hasRoom);
}

bool TeamState::canTeamTogether() const {
    constexpr int FRIDAY = 5;
    return !hasTeam() && g_FormatUnixTime2Date(g_server_time).weekday >= FRIDAY;
}

bool TeamState::reportPush() const { return isSignedUp() && orEmpty(member(g_player.id)).beating == 1; }
bool TeamState::haveRewardPush() const { return rewardmark && anyClaimable(challengeGoals()); }

bool TeamState::canFightPush() const {
    return hasTeam() && myTeamInfo.signup && league::periodAt(g_server_time) == league::Challenge &&
           hasCaptainRights() && attemptsLeft() > 0;
}
