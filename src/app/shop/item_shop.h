#pragma once
#include "proto/shop.h"

// Buys goods of the item shop. The result is shown even if the player has left the shop.
void buyInItemShop(const shop::Goods&, int64_t count = 1);
