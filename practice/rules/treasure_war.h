#pragma once
#include "cache/star_conditions.h"
#include "practice/fight.h"
#include "practice/world.h"

namespace practice {

// Clears the first `levels` of the treasure war, counted through all stages, with this many stars each.
void clearTreasureWar(Session&, int64_t levels, size_t stars);
StarFacts factsOf(const std::vector<Fight>&);  // decides which stars a level's battles earn
}  // namespace practice
