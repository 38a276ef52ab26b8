#pragma once
#include "practice/world.h"
#include "tables/player.h"

namespace practice {

int64_t vipLevel(const Session&);
int64_t vipAllowance(const Session&, int64_t privilege);  // what a `VIPType` of TAB_Vip gives at the role's VIP level

// How often a privilege was used today. The client gets these counts. They are reset to 0 every day.
int64_t vipCount(const Session&, int64_t type);
void addVipCount(Session&, int64_t type, int64_t count);    // `count` can be negative, after a bought attempt
void useVipCount(Session&, int64_t type, int64_t allowed);  // adds one, or refuses the request if all are used
}  // namespace practice
