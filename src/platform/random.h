#pragma once
#include <cstdint>

// One generator for the whole client: the same seed gives the same numbers on every device.
void seedRandom(uint64_t seed);
int64_t randomNumber(int64_t least, int64_t most);  // both ends included; `least` when most < least
