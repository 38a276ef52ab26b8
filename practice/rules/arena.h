#pragma once
#include "practice/world.h"

namespace practice {
int64_t arenaRank(Session&);  // the role's, in the ranked arena
}
