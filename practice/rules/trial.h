#pragma once
#include "practice/world.h"

namespace practice {
int64_t bestTrialLevel(Session&);
}
