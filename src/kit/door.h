#pragma once
#include "platform/widgets/node.h"

// Shows the picture of a game mode in `image`, an Image within `door`. If the mode is still locked, the picture is
// greyed, and its rewards (`ListView_item`) are paler.
void showDoor(Node& door, const Words& image, const Words& picture, bool open);
