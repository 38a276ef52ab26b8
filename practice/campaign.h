#pragma once
#include "practice/world.h"

namespace practice {

std::vector<box::Box> idleBox(const World::Session&);  // what the idle campaign has brought since it was last emptied
}  // namespace practice
