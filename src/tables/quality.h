#pragma once
#include <cstdint>

// Of items and heroes.
constexpr int64_t ORANGE_QUALITY = 4, RED_QUALITY = 5;
