#pragma once
#include "platform/widgets/node.h"

// What the item shop and the mall have alike.

// The keeper behind the counter, under a board with the shop's name.
void addStall(Node& place, const char* board);

// A cell of goods that unfolds from its middle.
void unfold(Node& cell);
