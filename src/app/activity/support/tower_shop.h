#pragma once
#include "cache/activity.h"
#include "cache/activity_rules.h"
#include "frame/time.h"
#include "kit/cost.h"

using Rules = std::vector<Rule>;

// True when the tower has closed and the player still has some of its coins.
inline bool shopRedDot(int64_t endtime) { return g_server_time >= endtime && heldOf(prizeTower::SHOP_COIN) >= 1; }
