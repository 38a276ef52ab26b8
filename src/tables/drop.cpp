#include "tables/drop.h"

#include <algorithm>

std::vector<const TAB_Drop*> dropRows(int64_t dropId) {
    const auto rows = g_tabSrc<TAB_Drop>();
    std::vector<const TAB_Drop*> found;
    // The row of entry n is dropId * 100 + n.
    for (const TAB_Drop* row =
             std::partition_point(rows.begin(), rows.end(), [&](const TAB_Drop& row) { return row.id / 100 < dropId; });
         row != rows.end() && row->id / 100 == dropId; row++)
        found.push_back(row);
    return found;
}
std::vector<List::Pair> g_getRewardByDropId(int64_t dropId) {
    std::vector<List::Pair> rewards;
    for (const TAB_Drop* row : dropRows(dropId)) rewards.push_back({row->DropItemID, row->MinDropNum});
    return rewards;
}
