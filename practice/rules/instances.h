#pragma once
#include "practice/world.h"

namespace practice {
int64_t clearedInstance(Session&, int64_t type);  // the highest difficulty won of a daily instance
}
