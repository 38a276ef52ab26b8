#pragma once
#include "practice/world.h"

namespace practice {
int64_t chaosFloors(Session&);  // that the role has ever cleared, in all realms
int64_t chaosRank(Session&);    // by them
}  // namespace practice
