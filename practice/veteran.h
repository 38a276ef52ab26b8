#pragma once
#include "practice/world.h"

namespace practice {

// Turns a new role into one for which every feature is open: level, stage, server day, heroes, items and currencies.
// Each feature adds its own data in its hook for `Veteran`.
void makeVeteran(Session&);
}  // namespace practice
