#include "platform/random.h"

#include <random>

static std::mt19937_64 generator;

void seedRandom(uint64_t seed) { generator.seed(seed); }

int64_t randomNumber(int64_t least, int64_t most) {
    if (most <= least) return least;
    const uint64_t room = uint64_t(most) - uint64_t(least) + 1;  // 0: all numbers
    if (!room) return int64_t(generator());
    const uint64_t even = room * (UINT64_MAX / room);  // numbers from here on would favour the small ones
    uint64_t drawn;
    do drawn = generator();
    while (drawn >= even);
    return int64_t(uint64_t(least) + drawn % room);
}
