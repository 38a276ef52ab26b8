#pragma once
#include <functional>

#include "tables/table.h"

struct TAB_Drop : Row {
    COLUMN(DropID);
    COLUMN(DropGroupID);
    COLUMN(DropType);
    COLUMN(DropItemID);
    COLUMN(MinDropNum);
    COLUMN(MaxDropNum);
    COLUMN(Weight);
};
TABLE(TAB_Drop)

// What a drop can give, in its order. A reward anywhere in the tables is named by a drop id.
std::vector<const TAB_Drop*> dropRows(int64_t dropId);
std::vector<List::Pair> g_getRewardByDropId(int64_t dropId);  // items with the count that is sure
// What it gives this time; `random` gives a number from the first to the second, both may come.
std::vector<List::Pair> g_getRandomDropReward(int64_t dropId, const std::function<int64_t(int64_t, int64_t)>& random);
