#pragma once
#include <algorithm>

#include "cache/ItemCache.h"

// The next step of something that grows level by level. A state module works it out once; the button, its press and
// the red dot all ask for it.
struct GrowthStep {
    std::vector<List::Pair> cost;
    bool top = false;     // nothing further
    std::string refusal;  // the toast while something else must rise first

    bool ready() const {
        return !top && refusal.empty() && std::all_of(cost.begin(), cost.end(), [](const List::Pair& one) {
            return ItemCache->getItemCount(one.id) >= one.count;
        });
    }
};
