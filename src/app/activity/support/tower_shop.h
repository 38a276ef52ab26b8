#pragma once
#include "cache/activity.h"
#include "frame/time.h"
#include "kit/cost.h"

using Rules = std::vector<Rule>;

// The tower has closed, and its coins are still to be spent.
inline bool shopRedDot(int64_t endtime) {
    constexpr int64_t STAIRS_COIN = 3099;
    return g_server_time >= endtime && heldOf(STAIRS_COIN) >= 1;
}
