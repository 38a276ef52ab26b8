#pragma once
#include "practice/world.h"

namespace practice {

// After every request that succeeded: counts what tasks ask for, and tells the client which of them moved on.
void noteDeed(World::Session&, int request);

}  // namespace practice
