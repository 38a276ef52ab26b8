#pragma once
#include <optional>

#include "cache/FightCache.h"
#include "cache/owned.h"
#include "proto/infinitetrial.h"
#include "proto/nfriend.h"
#include "proto/player.h"

// The trial: its tracks, the hero that a friend lends for it, and the run that is under way. Won levels lead to
// the next by themselves, also while nobody watches. Every few levels the player picks a skill; if he is elsewhere by
// then, the city shows a notice, and once its time is over a skill is picked by chance.
struct TrialState : Listener {
    static constexpr int64_t OPEN_TRACK = 1;

    struct Trial : infinitetrial::MSG_INFINITETRIAL_OPEN_RESP {  // `ctype` is 0 while no run is under way
        bool midnightRefresh = false;                            // the day has changed under the run
    } openData;
    std::optional<nfriend::MSG_NFRIEND_LEASELIST_RESP> leasereader;
    HeroPtr leasehero;  // the friend's hero that the player has taken, or null

    TrialState();

    // Good until the next message.
    const infinitetrial::Track& getTypchapterData(int64_t ctype) const;  // until it is told, the first level's
    const infinitetrial::Track& currentTrack() const;                    // the running one, else the first
    int64_t skill() const;                                               // the run's buff, or 0

    std::vector<int64_t> offerSkills() const;  // drawn anew each time
    bool isPickDue() const;                    // the run waits for the player, as the device remembers it
    void markPickDue(bool);
    void endPick(int64_t skill = 0);  // 0: without one. No further pick for a moment
    void pickSkillByHand();           // opens the choice

    bool lineupHaveAliveHeros() const;  // a friend's hero does not count
    void challengeNextLevel() const;
    void cancel() const;
    bool goOn(const RunningBattlePtr&);  // unwatched; see FightEnding
    void endDay();

    void startNotice();                 // a minute from now, unless one is running
    void resumeNotice();                // for a city that opens while a pick is due
    int64_t noticeSecondsLeft() const;  // 0 while there is none

    bool reddotAdvTrial() const;
    bool reddotAdvTrialReward() const;
    bool reddotAdvTrialChallenge() const;
    bool reddotAdvTrialHelp() const { return leasereader && leasereader->leaseheroid == 0; }

private:
    int64_t _advnoticetime = 0;   // until when the notice stands, on the device's clock; 0 while there is none
    int64_t _choosecooltime = 0;  // no further pick before
    void takeLevel(const infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP&);
    void takeEnd(const infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_RESP&);
    void takeLeases(const nfriend::MSG_NFRIEND_LEASELIST_RESP&);
    void pickSkillByChance();
};
extern Module<TrialState> TrialCache;

int64_t trialLevels(int64_t ctype);  // how many a track has
std::string levelName(int64_t ctype, int64_t level);
bool picksSkillAt(const infinitetrial::Track&, int64_t level);  // before this one is fought
player::Plan trialPlan(int64_t ctype);  // a track's first-clear steps; with its `tid` also where the player has none
constexpr int64_t PLANS_BEFORE = 2;     // a track's `tid` is its number after these, which other modes have
hero::Hero borrowedHero(const nfriend::Lease&);
