#pragma once
#include <vector>

#include "proto/item.h"
#include "tables/drop.h"

// Each line of a drop with its highest count; `dropRewards` has the lowest.
inline std::vector<item::Award> mostOfDrop(int64_t dropId) {
    std::vector<item::Award> all;
    for (const TAB_Drop* row : dropRows(dropId)) all.push_back({.configid = row->DropItemID, .count = row->MaxDropNum});
    return all;
}
