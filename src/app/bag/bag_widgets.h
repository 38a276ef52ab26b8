#pragma once
#include <set>

#include "cache/bag.h"
#include "platform/widgets/node.h"

// What the bag and its popups show in the same way.

// A stack of shards in "Panel_heroitem", over a bar that tells how near it is to a whole.
void drawShards(Node& cell, const ItemPtr&);
// The numbers of the ticked boxes among `prefix` `first` to `last`.
std::set<int64_t> ticked(Node& around, const char* prefix, int64_t first, int64_t last);
