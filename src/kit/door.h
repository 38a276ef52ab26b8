#pragma once
#include "platform/widgets/node.h"

// The picture of a door to a mode, in the named Image. A locked one is greyed, with some of its colours left, and so is
// what can be won behind it (`ListView_item`).
void showDoor(Node& door, const Words& image, const Words& picture, bool open);
