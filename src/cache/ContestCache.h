#pragma once
#include "cache/goal.h"
#include "frame/state.h"
#include "frame/week.h"
#include "proto/compet.h"

// The weekly contest of three roads between two servers. `info.stage` is what the server has said; the phase of
// contestPhase() follows from the clock and has the same numbers.
struct ContestState : Listener {
    static constexpr int64_t ROADS = 3, COIN = 8041;
    enum Group : int64_t { Personal = 1, OfServer };  // of achievements

    compet::MSG_COMPET_INIT_RESP info;
    std::vector<compet::AdventureEvent> meetings;
    bool g_need_guess_push = false;  // a round has begun, and the player can still bet on it

    ContestState();
    bool isEnrolled() const { return info.enrolled == 1; }
    bool hasEnded() const { return info.state == 1; }
    int64_t ownTeams(int64_t road) const, rivalTeams(int64_t road) const;  // in the battle: that still stand
    int64_t ownLosses() const, rivalLosses() const;                        // roads without a team
    std::vector<Goal> achievements(Group) const;                           // by their rows; without their rewards

    bool haveReward() const;
    bool signPush() const;
    bool setTeamPush() const;
    bool achievePush() const { return personPush() || teamPush(); }
    bool personPush() const { return anyClaimable(achievements(Personal)); }
    bool teamPush() const { return anyClaimable(achievements(OfServer)); }
    bool guessPush() const;
    bool allPush() const { return haveReward() || signPush() || setTeamPush() || achievePush() || guessPush(); }

private:
    void enterSection(const compet::MSG_COMPET_UPDATE_SECTION_RESP&);
};
extern Module<ContestState> ContestCache;

bool isContestOpen();  // to this player on this server
Phase contestPhase(int64_t time);
int contestStart(int64_t startTime);        // the week second of a `StartTime` of TAB_UnrealDistance
std::string contestClock(int64_t seconds);  // "03:59:59", without whole days
