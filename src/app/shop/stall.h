#pragma once
#include "platform/widgets/node.h"

// Widgets that the item shop and the mall share.

// The keeper behind the counter, under a board with the shop's name.
void addStall(Node& place, const char* board);

// A cell of goods that unfolds from its middle.
void unfold(Node& cell);
