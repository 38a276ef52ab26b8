#pragma once
#include "cache/star_conditions.h"
#include "practice/fight.h"
#include "practice/world.h"

namespace practice {

// The first `levels` of the treasure war, counted over all stages, are cleared with this many stars each.
void clearTreasureWar(Session&, int64_t levels, size_t stars);
StarFacts factsOf(const std::vector<Fight>&);  // by which a level's battles earn their stars
}  // namespace practice
