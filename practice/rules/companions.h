#pragma once
#include "practice/world.h"

namespace practice {

bool welcomeCompanion(Session&, int64_t configid);  // gives the role a new companion; false: it has him already
}  // namespace practice
