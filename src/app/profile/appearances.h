#pragma once
#include "cache/HeadCache.h"

// One of the heads, frames, figures or titles as the picker lists it.
struct Appearance {
    int64_t id = 0;
    bool owned = false, inUse = false;
    bool unlockable = false;  // a frame whose item lies in the bag
};

// In this order: the one in use, frames that can be unlocked, owned ones, all others. A frame that is neither owned nor
// unlockable is left out if its row hides it.
std::vector<Appearance> appearancesOf(HeadState::Kind);

// What a figure gives: its own attributes, or those of the skin that it belongs to.
std::vector<List::Pair> figureBonus(int64_t id);
