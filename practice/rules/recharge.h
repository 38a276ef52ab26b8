#pragma once
#include "practice/world.h"

// Products that are sold for money. Nobody pays here: the client requests a product by name and gets it.
//
// To sell something, a feature only needs data:
// - A package or a gift pack is an entry of data/recharge.json. A pack's `gifttype` is the period of its limit. The
//   `surplustime` of a privilege is its duration in seconds.
// - A rule of type 1035 in an activity's file has a `price`, and can have a `title` and a `text`. Its first condition
//   is the limit, its second one a unique product number.
// - Any other product of an activity is {"id", "price", "title", "award"} in the list `products` of its file.
// Each purchase reports the deed `Recharged`. Its subject is the product number, or the pack's `giftid`.
namespace practice {

int64_t packsBought(Session&, int64_t giftid);  // in the pack's period; for a privilege 1 while it lasts
bool hasPass(Session&, int64_t giftid);         // true for all players, except in the sparse mode
}  // namespace practice
