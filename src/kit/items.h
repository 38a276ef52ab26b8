#pragma once
#include <vector>

#include "kit/icon.h"

// Items as many screens show them.
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
void g_award(const std::vector<item::Award>&);  // the reward popup
