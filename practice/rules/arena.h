#pragma once
#include "practice/world.h"

namespace practice {
int64_t arenaRank(Session&);      // the role's, in the ranked arena
int64_t bestArenaRank(Session&);  // the best that the role has reached there in a challenge
}  // namespace practice
