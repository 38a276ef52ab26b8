#pragma once
#include "cache/goal.h"
#include "frame/state.h"
#include "frame/week.h"
#include "proto/compet.h"

// The weekly contest between two servers on three roads. `info.stage` is the stage that the server has reported.
// contestPhase() computes the stage from the clock, with the same numbers.
struct ContestState : Listener {
    static constexpr int64_t ROADS = 3, COIN = 8041;
    enum Group : int64_t { Personal = 1, OfServer };  // groups of achievements

    compet::MSG_COMPET_INIT_RESP info;
    std::vector<compet::AdventureEvent> meetings;
    bool g_need_guess_push = false;  // a round has begun, and the player can still bet on it

    ContestState();
    bool isEnrolled() const { return info.enrolled == 1; }
    bool hasEnded() const { return info.state == 1; }
    int64_t ownTeams(int64_t road) const, rivalTeams(int64_t road) const;  // teams that still stand in the battle
    int64_t ownLosses() const, rivalLosses() const;                        // roads without a standing team
    std::vector<Goal> achievements(Group) const;                           // sorted by row; `rewards` stay empty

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

bool isContestOpen();  // the player's level is high enough, and the server old enough
Phase contestPhase(int64_t time);
int contestStart(int64_t startTime);        // converts a `StartTime` of TAB_UnrealDistance, see weekSecond
std::string contestClock(int64_t seconds);  // "03:59:59"; whole days are left out
