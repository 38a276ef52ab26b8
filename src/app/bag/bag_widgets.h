#pragma once
#include <set>

#include "cache/bag.h"
#include "platform/widgets/node.h"

// What the bag and its popups show in the same way.

// Draws a stack of shards in "Panel_heroitem", above a bar that shows how many of the needed shards it has.
void drawShards(Node& cell, const ItemPtr&);
// The numbers of the checkboxes that are ticked, among those named `prefix` and a number from `first` to `last`.
std::set<int64_t> ticked(Node& around, const char* prefix, int64_t first, int64_t last);
