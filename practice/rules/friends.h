#pragma once
#include "practice/world.h"

namespace practice {
std::set<int64_t> friendsOf(Session&);
}
