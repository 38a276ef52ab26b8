#pragma once
#include "proto/shop.h"

// Buys goods of the item shop. What that has brought is told wherever the player is by then.
void buyInItemShop(const shop::Goods&, int64_t count = 1);
