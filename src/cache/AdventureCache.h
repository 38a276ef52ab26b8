#pragma once
#include "cache/owned.h"
#include "frame/reddot.h"
#include "frame/state.h"
#include "proto/adventure.h"
#include "proto/infinitetrial.h"
#include "proto/nfriend.h"
#include "proto/player.h"
#include "proto/temple.h"
#include "tables/adventure.h"

// The endless trial with the heroes that friends lend for it, the seats of the hall of heroes, and the dispatch
// missions. The times of a pending skill pick are kept by EndlessRun.
struct AdventureState : Listener {
    static constexpr int64_t OPEN_TRACK = 1, TRIAL_LINE = 5;

    struct Trial : infinitetrial::MSG_INFINITETRIAL_OPEN_RESP {  // `ctype` is 0 while no run is under way
        bool midnightRefresh = false;                            // the day has changed under the run
    } openData;
    std::vector<int64_t> trialSkill;  // on offer
    std::optional<nfriend::MSG_NFRIEND_LEASELIST_RESP> leasereader;
    HeroPtr leasehero;  // the friend's hero that the player has taken, or null
    std::vector<temple::Seat> bosslist;
    std::vector<adventure::Adventure> AdventureList;
    int64_t refreshcount = 0;  // free ones, as of the last list

    AdventureState();

    // Tracks and missions are null where there is none, and good until the next message.
    const infinitetrial::Track* getTypchapterData(int64_t ctype) const;
    const infinitetrial::Track* currentTrack() const;  // the running one, else the first
    Value getCurchapterData() const;                   // the same for `ask`: see TrialTrack
    bool lineupHaveAliveHeros() const;                 // a friend's hero does not count
    void setTrialSkills();
    void setSkill(const Value& skill) { openData.skillids = {skill.toInt()}; }
    bool midnightRefresh() const { return openData.midnightRefresh; }
    void clearMidnightRefresh() { openData.midnightRefresh = false; }
    bool holdsSeat() const;

    const adventure::Adventure* mission(int64_t id) const;
    bool isDispatched(int64_t heroid) const;
    void noteDispatched(int64_t mission, const std::vector<int64_t>& heroes);  // the answer does not name them

    bool reddotRisks() const;
    bool reddotRisksStage(const Value& id) const;
    bool reddotMainHome() const;
    bool reddotHallRow(int64_t position) const;  // of TAB_Adventure, whatever the player's level
    bool reddotAdvTrial() const;
    bool reddotAdvTrialReward() const;
    bool reddotAdvTrialChallenge() const;
    bool reddotAdvTrialHelp() const { return leasereader && leasereader->leaseheroid == 0; }
    bool reddotAdvTemple() const;
    void markArenaTierSeen() const;  // the hall of heroes has been opened at the present arena rank

private:
    void followTrial();
    void followMissions();
    void takeLeases(const nfriend::MSG_NFRIEND_LEASELIST_RESP&);
};
extern Module<AdventureState> AdventureCache;

hero::Hero borrowedHero(const nfriend::Lease&);
player::Plan trialPlan(int64_t ctype);  // a track's first-clear steps; with its `tid` also where the player has none

List::Pair dispatchCost(const TAB_AdventureMission&);  // with the discount of a running activity
List::Pair dispatchCost(const TAB_AdventureMission&, const std::vector<int64_t>& off);  // off[0] percent are taken off
int64_t missionEnd(const adventure::Adventure&);
List::Pair speedUpPrice(const TAB_AdventureMission&, int64_t secondsLeft);
