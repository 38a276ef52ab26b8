#pragma once
#include "practice/world.h"

namespace practice {
int64_t clearedInstance(Session&, int64_t type);  // highest difficulty that the role has won
}
