#pragma once
#include "practice/world.h"
#include "tables/player.h"

namespace practice {

int64_t vipLevel(const Session&);
int64_t vipAllowance(const Session&, int64_t privilege);  // what a `VIPType` of TAB_Vip gives at that level

// Counts of what was used today, which the client asks for and is told of. They begin at 0 every day.
int64_t vipCount(const Session&, int64_t type);
void addVipCount(Session&, int64_t type, int64_t count);    // also less: a bought attempt gives one back
void useVipCount(Session&, int64_t type, int64_t allowed);  // one more, or refuses when all are used
}  // namespace practice
