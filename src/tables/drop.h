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

// The possible contents of a drop, in order. All rewards in the tables are given as drop ids.
std::vector<const TAB_Drop*> dropRows(int64_t dropId);
std::vector<List::Pair> g_getRewardByDropId(int64_t dropId);  // all items, with their smallest count
// Rolls the contents of a drop. `random` returns a number between its two arguments, both included.
std::vector<List::Pair> g_getRandomDropReward(int64_t dropId, const std::function<int64_t(int64_t, int64_t)>& random);
