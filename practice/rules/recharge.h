#pragma once
#include "practice/world.h"

// What is sold for money. Nobody pays here: the desktop asks for a product by name and gets it.
//
// A feature sells something by data alone:
// - a package or a gift pack is an entry of data/recharge.json. A pack's `gifttype` is the period of its limit; the
//   `surplustime` of a privilege is how many seconds it lasts.
// - a rule of type 1035 in an activity's file has a `price`, and may have a `title` and a `text`. Its second condition
//   is a number that no other product has; its first one is the limit.
// - any other product of an activity is {"id", "price", "title", "award"} in the list `products` of its file.
// Each purchase with money is the deed `Recharged`, whose subject is that number, or the pack's `giftid`.
namespace practice {

int64_t packsBought(Session&, int64_t giftid);  // in its period; of a privilege 1 while it lasts
bool hasPass(Session&, int64_t giftid);         // everybody has the passes, unless the game is sparse
}  // namespace practice
