#pragma once
#include <optional>

#include "cache/goal.h"
#include "frame/state.h"
#include "frame/week.h"
#include "proto/team.h"

struct TAB_GroupReward;

// The week of the team league.
namespace league {
constexpr size_t TEAM_SIZE = 3;

enum Period : int { Rest = 1, Forming, Challenge, Settlement };
Phase phaseAt(int64_t time);  // `number` is a Period; the settlement's `end` is one hour after its start
Period periodAt(int64_t time);

int64_t mostAttempts();
int64_t recoverySeconds();  // until the player gets one attempt back
int64_t startingScore();

enum RewardKind : int64_t { ForChallenges = 1, ForRank };
std::vector<const TAB_GroupReward*> rewardRows(RewardKind);

inline bool isFull(const team::Team& team) { return team.member.size() >= TEAM_SIZE; }
}  // namespace league

// The player's team in the league, the lists of the hall and the week's ranking.
struct TeamState : Listener {
    struct OwnTeam : team::Team {
        int64_t score = 0;  // not in team records: the ranking and MSG_TEAM_SCOREUPDATE_RESP bring it
    };

    OwnTeam myTeamInfo;  // id 0: the player has none
    std::vector<team::Team> TeamList;
    std::vector<team::Invite> InviteList;
    std::vector<team::Request> RequestList;  // applications to the player's team
    std::vector<team::RankTeam> ranklist;
    int64_t rank = 0;                   // 0: not ranked
    std::optional<int64_t> rewardmark;  // claimed challengeGoals; no value until the server has sent it

    TeamState();

    bool hasTeam() const { return myTeamInfo.id != 0; }
    bool isSignedUp() const { return myTeamInfo.signup == 1; }
    bool isCaptain() const;
    bool hasCaptainRights() const { return isCaptain() || myTeamInfo.trusteeship == 1; }
    int64_t attemptsLeft() const { return league::mostAttempts() - myTeamInfo.fightcount; }
    const team::Member* member(int64_t playerid) const;  // null if he isn't in the team
    std::vector<Goal> challengeGoals() const;
    void setBeating(bool unseenRecords);  // he has unread battle records; ignored without a signed-up team

    bool allPush() const;
    bool teamDatingPush() const;
    bool requestPush() const;
    bool invitePush() const;
    bool canTeamTogether() const;
    bool reportPush() const;
    bool haveRewardPush() const;
    bool canFightPush() const;

private:
    bool _toldOfTeam = false;

    void initMyTeamInfo(const team::Team&, int64_t score = 0);
    void deleteMyTeamInfo();
    void initRankInfo(const std::vector<team::RankTeam>&);
    void removeRequestList(int64_t requestid);
};

extern Module<TeamState> TeamCache;

bool isLeagueOpen();  // to this player, on this server
