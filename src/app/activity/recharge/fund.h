#pragma once
#include "cache/activity.h"

struct TAB_ActivityDescribe;

// One phase of a growth fund: steps with a free line (`award`) and a line for those who have bought it (`cost`).
struct Fund {
    enum Status : int64_t { FREE_TAKEN = 1, BOTH_TAKEN = 3 };  // of a step

    std::vector<Rule> steps;
    Rule purchase, points;  // the coin fund also sells the points that are missing

    explicit Fund(const ActivityPtr& record);  // may be null
    bool bought() const { return purchase.progress > 0; }
    int64_t progress() const { return steps.empty() ? 0 : steps.front().progress; }
    bool waits(const Rule& step) const;  // one of its lines can be claimed
    int64_t missingPoints() const;       // for the next step; 0 after the last
    // The fund line of all steps or of those that are reached, one entry an item.
    std::vector<item::Award> fundLine(bool reachedOnly) const;
};

// The phases of this one's fund that the player has come to: up to the first with a step that is not left behind.
std::vector<const TAB_ActivityDescribe*> openPhases(const ActivityRecord& phase);
bool phaseBeforeIsBought(const ActivityRecord& phase);  // true for the first
