#pragma once
#include <algorithm>

#include "cache/ItemCache.h"

// The next step of something that grows level by level. A state module computes it for the button, its tap and the dot.
struct GrowthStep {
    std::vector<List::Pair> cost;
    bool top = false;     // the highest level is reached
    std::string refusal;  // the toast to show if something else must rise first; else empty

    bool ready() const {
        return !top && refusal.empty() && std::all_of(cost.begin(), cost.end(), [](const List::Pair& one) {
            return ItemCache->getItemCount(one.id) >= one.count;
        });
    }
};
