#pragma once
#include "app/activity/games/game_page.h"
#include "tables/monster.h"

// What the screens of the cross-server trial share.
inline const activity::MSG_ACTIVITY_TRIAL_RESP& serverTrial() { return ActivityCache->trialData; }

RowOf<TAB_Trial> nextLevelOf(int64_t group, int64_t beaten);  // empty once all are beaten
RowOf<TAB_Monster> bossOf(const TAB_Trial&);
std::string levelName(int64_t difficulty);
std::vector<activity::ActivityRankRewardData> rankBands();  // the best first
// Opens the line-up scene in place of the trial's screens.
void fightTrialBoss(int64_t group, int64_t beaten, const Value& aviewbase);
