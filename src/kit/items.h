#pragma once
#include <vector>

#include "frame/gains.h"
#include "kit/icon.h"
#include "tables/table.h"

// Popups about an item. To open its details use g_showItemTips (frame/widgets.h).

// Call this if the player has too few of an item. If the item is for sale, the popup offers to buy it, up to `most`.
// Otherwise the player is told where to find it. `needed` is how many he needs in all.
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
void g_showItemNotEnough(const std::vector<List::Pair>& costs);  // for the first item that is short
void g_openItemTip(const Node& widget, int64_t configid);        // a small board beside the widget
