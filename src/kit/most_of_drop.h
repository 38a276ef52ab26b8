#pragma once
#include <vector>

#include "proto/item.h"
#include "tables/drop.h"

// The rewards of a drop, each with the highest count that is possible. For the lowest counts use dropRewards.
inline std::vector<item::Award> mostOfDrop(int64_t dropId) {
    std::vector<item::Award> all;
    for (const TAB_Drop* row : dropRows(dropId)) all.push_back({.configid = row->DropItemID, .count = row->MaxDropNum});
    return all;
}
