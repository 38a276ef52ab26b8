#pragma once
#include <vector>

#include "frame/gains.h"
#include "kit/icon.h"
#include "tables/table.h"

// Items as many screens show them.

// Something is missing: offers to buy up to `most` of it where quick buy sells it, or else names the places it comes
// from; a toast tells of one that comes from nowhere.
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
void g_showItemNotEnough(const std::vector<List::Pair>& costs);  // the first one that cannot be paid
void g_openItemTip(const Node& widget, int64_t configid);        // a small board beside the widget
