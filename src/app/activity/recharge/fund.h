#pragma once
#include "cache/activity.h"

struct TAB_ActivityDescribe;

// One phase of a growth fund: steps with a free line (`award`) and a line for those who have bought it (`cost`).
struct Fund {
    enum Status : int64_t { FREE_TAKEN = 1, BOTH_TAKEN = 3 };  // of a step

    std::vector<Rule> steps;
    Rule purchase, points;  // `points` sells missing points, in the coin fund alone

    explicit Fund(const ActivityPtr& record);  // may be null
    bool bought() const { return purchase.progress > 0; }
    int64_t progress() const { return steps.empty() ? 0 : steps.front().progress; }
    bool waits(const Rule& step) const;  // one of its lines can be claimed
    int64_t missingPoints() const;       // for the next step; 0 after the last
    // The paid rewards of all steps, or only of the reached ones, summed up by item.
    std::vector<item::Award> fundLine(bool reachedOnly) const;
};

// All phases of the same fund up to the player's current one: the first with a step that he hasn't gone beyond.
std::vector<const TAB_ActivityDescribe*> openPhases(const ActivityRecord& phase);
bool phaseBeforeIsBought(const ActivityRecord& phase);  // also true for the first phase
