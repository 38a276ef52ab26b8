#pragma once
#include <cstdint>

// The shops of the dimension summon.
namespace dimension {
constexpr int64_t GIFT_SHOP = 19, HERO_SHOP = 20;
}  // namespace dimension
