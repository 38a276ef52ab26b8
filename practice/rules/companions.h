#pragma once
#include "practice/world.h"

namespace practice {

void welcomeCompanion(Session&, int64_t configid);  // gives the role a new companion; refuses one that it has
}  // namespace practice
