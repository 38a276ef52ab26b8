#pragma once
#include "practice/world.h"

namespace practice {

int64_t purgatoryStars(Session&);  // sum of all floors
// Clears the first `floors` of the purgatory tower, with this many stars each.
void clearPurgatory(Session&, int64_t floors, size_t stars);
}  // namespace practice
