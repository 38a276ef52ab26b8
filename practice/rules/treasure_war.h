#pragma once
#include "practice/world.h"

namespace practice {

// The first `levels` of the treasure war, counted over all stages, are cleared with this many stars each.
void clearTreasureWar(Session&, int64_t levels, size_t stars);
}  // namespace practice
