#pragma once
#include "practice/world.h"

namespace practice {

int64_t purgatoryStars(Session&);  // over all floors
// The first `floors` of the purgatory tower are cleared with this many stars each.
void clearPurgatory(Session&, int64_t floors, size_t stars);
}  // namespace practice
