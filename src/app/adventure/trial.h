#pragma once
#include "kit/bands.h"
#include "kit/rank_list.h"
#include "proto/ranking.h"
#include "tables/table.h"

// What the screens of the trial share.
using Rankers = std::vector<ranking::Ranker>;
std::vector<Ranked> trialRanks(const Rankers&);  // the value is the best level
std::vector<Band> trialBands(int64_t ctype);
std::vector<item::Award> stepRewards(const List& pairs);  // of a first-clear step
// Claims the next first-clear step of a plan. Then calls `then`, if the screen is still open, and shows the reward.
void claimNextStep(UIBase&, int64_t tid, Fn then);
