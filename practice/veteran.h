#pragma once
#include "practice/world.h"

namespace practice {

// Turns a new role into one that has every gate behind it: level, stage, server day, heroes, items and wealth. What it
// has of a feature, that feature adds in its hook for `Veteran`.
void makeVeteran(Session&);
}  // namespace practice
