#pragma once
#include "cache/FightCache.h"

// A run of the endless trial: won levels lead to the next by themselves, also while nobody watches, and every few
// levels the player picks a skill.

// The running track, as "AdventureCache.getCurchapterData" tells it in a record of these fields. That module must see
// the trial's answers before the run does (AnyModule::First).
struct TrialTrack {
    int64_t ctype = 1;
    int64_t curchapterid = 1;     // the next level to fight
    int64_t initchapterid = 1;    // the run's first
    int64_t rewardchapterid = 0;  // the last one whose daily reward is settled
    int64_t over = 0;
    int64_t skillid = 0;  // the run's buff

    int64_t levels() const;
    std::string levelName(int64_t level) const;
    bool picksSkillAt(int64_t level) const;  // before this one is fought
};
TrialTrack runningTrack();

bool isPickDue();  // as the device remembers it
void markPickDue(bool);
void challengeNextLevel(const TrialTrack&);
bool goOnWithTrial(const RunningBattlePtr&);  // for the store; see FightEnding

// When a pick is due and nobody watches, the city shows a notice; once its time is over, a skill is picked by chance.
struct EndlessRunState : Listener {
    int64_t advnoticetime = 0;   // until when the notice stands, on the device's clock; 0 while there is none
    int64_t choosecooltime = 0;  // no further pick before

    EndlessRunState();
    void startNotice();                 // a minute from now, unless one is running
    void resumeNotice();                // for a city that opens while a pick is due
    int64_t noticeSecondsLeft() const;  // 0 while there is none
    void pickSkillByHand();             // opens the choice
    void pickSkillByChance();
};
extern Module<EndlessRunState> EndlessRun;
