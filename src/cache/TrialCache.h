#pragma once
#include <optional>

#include "cache/FightCache.h"
#include "cache/owned.h"
#include "proto/infinitetrial.h"
#include "proto/nfriend.h"
#include "proto/player.h"

// The trial: its tracks, the hero that a friend lends for it, and the current run. After a victory the next level
// starts by itself, also if the player is on another screen. Every few levels the player picks a skill. If he is
// elsewhere, the city shows a notice for a minute; then a random skill is picked.
struct TrialState : Listener {
    static constexpr int64_t OPEN_TRACK = 1;

    struct Trial : infinitetrial::MSG_INFINITETRIAL_OPEN_RESP {  // `ctype` is 0 if there is no run
        bool midnightRefresh = false;                            // the day has changed during the run
    } openData;
    std::optional<nfriend::MSG_NFRIEND_LEASELIST_RESP> leasereader;
    HeroPtr leasehero;  // the friend's hero that the player has taken, or null

    TrialState();

    // These references are valid until the next message.
    const infinitetrial::Track& getTypchapterData(int64_t ctype) const;  // the first level until the server has sent it
    const infinitetrial::Track& currentTrack() const;                    // of the current run, else the first
    int64_t skill() const;                                               // the run's buff, or 0

    std::vector<int64_t> offerSkills() const;  // random, different at each call
    bool isPickDue() const;                    // the run waits for the player to pick a skill; the device stores it
    void markPickDue(bool);
    void endPick(int64_t skill = 0);  // 0: none was picked. The next pick is at least ten seconds later
    void pickSkillByHand();           // opens the screen for it

    bool lineupHaveAliveHeros() const;  // not counting a friend's hero
    void challengeNextLevel() const;
    void cancel() const;
    bool goOn(const RunningBattlePtr&);  // a battle has ended in the background, see FightEnding
    void endDay();

    void startNotice();                 // for a minute, unless a notice is already shown
    void resumeNotice();                // when the city opens: shows the notice again if a pick is due
    int64_t noticeSecondsLeft() const;  // 0: no notice

    bool reddotAdvTrial() const;
    bool reddotAdvTrialReward() const;
    bool reddotAdvTrialChallenge() const;
    bool reddotAdvTrialHelp() const { return leasereader && leasereader->leaseheroid == 0; }

private:
    int64_t _advnoticetime = 0;   // when the notice ends, by the device's clock; 0: no notice
    int64_t _choosecooltime = 0;  // no pick before this time
    void takeLevel(const infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP&);
    void takeEnd(const infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_RESP&);
    void takeLeases(const nfriend::MSG_NFRIEND_LEASELIST_RESP&);
    void pickSkillByChance();
};

extern Module<TrialState> TrialCache;

int64_t trialLevels(int64_t ctype);  // number of levels of a track
std::string levelName(int64_t ctype, int64_t level);
bool picksSkillAt(const infinitetrial::Track&, int64_t level);  // before this level is fought
player::Plan trialPlan(int64_t ctype);  // the track's first-clear rewards; only a `tid` if the player has none yet
constexpr int64_t PLANS_BEFORE = 2;     // a track's plan has the `tid` ctype + PLANS_BEFORE
hero::Hero borrowedHero(const nfriend::Lease&);
