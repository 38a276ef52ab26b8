#pragma once
#include "practice/world.h"

namespace practice {

void welcomeCompanion(Session&, int64_t configid);  // refuses one that the role has
}  // namespace practice
