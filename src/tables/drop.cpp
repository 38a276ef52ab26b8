#include "tables/drop.h"

#include <algorithm>
#include <map>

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

// In some groups each entry is rolled separately, with a chance in ten-thousandths. In others exactly one entry is
// chosen by weight.
std::vector<List::Pair> g_getRandomDropReward(int64_t dropId, const std::function<int64_t(int64_t, int64_t)>& random) {
    std::vector<List::Pair> drop;
    const auto add = [&](const TAB_Drop& row) {
        drop.push_back({row.DropItemID, random(row.MinDropNum, row.MaxDropNum)});
    };
    std::map<int64_t, std::vector<const TAB_Drop*>> oneOf;
    for (const TAB_Drop* row : dropRows(dropId)) {
        if (row->DropType == 1)
            oneOf[row->DropGroupID].push_back(row);
        else if (random(1, 10000) <= row->Weight)
            add(*row);
    }
    for (const auto& [group, rows] : oneOf) {
        int64_t all = 0;
        for (const TAB_Drop* row : rows) all += row->Weight;
        int64_t drawn = random(1, all);
        for (const TAB_Drop* row : rows)
            if ((drawn -= row->Weight) <= 0) {
                add(*row);
                break;
            }
    }
    return drop;
}
