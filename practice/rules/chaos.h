#pragma once
#include "practice/world.h"

namespace practice {
int64_t chaosFloors(Session&);  // floors that the role has ever cleared, in all realms
int64_t chaosRank(Session&);    // the role's rank by these floors
}  // namespace practice
