#pragma once
#include <cstdint>

// The items and the shops of the dimension summon.
namespace dimension {
constexpr int64_t CRYSTAL = 1008, EXCHANGE_COIN = 1009, HERO_COIN = 8020;
constexpr int64_t GIFT_SHOP = 19, HERO_SHOP = 20;
}  // namespace dimension
