#pragma once
#include "cache/HeadCache.h"

// One of the heads, frames, figures or titles as the picker lists it.
struct Appearance {
    int64_t id = 0;
    bool owned = false, inUse = false;
    bool unlockable = false;  // a frame whose item lies in the bag
};
// The one in use first, then frames that can be unlocked, the owned and the others. Frames that are neither and that
// their row hides are left out.
std::vector<Appearance> appearancesOf(HeadState::Kind);

// What a figure gives: its own attributes, or those of the skin that it belongs to.
std::vector<List::Pair> figureBonus(int64_t id);
