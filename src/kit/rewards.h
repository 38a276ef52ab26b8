#pragma once
#include <functional>
#include <vector>

#include "frame/value.h"
#include "proto/item.h"

class Node;

// Rewards in a list: a cell for each, with its icon in "Panel_item" (or in the cell itself) and its name in "Text_name"
// where the layout has one; a tap opens the details. How many stand in a row is the layout's. `mark` adds what else a
// screen shows of them: locks, lights, other details.
using MarkReward = std::function<void(Node& cell, const item::Award&, int index)>;
void showRewards(Node& list, std::vector<item::Award>, MarkReward mark = nullptr);

// What a screen was opened with: the list of an answer, or {{configid, count, id, star, lv}, …} made by the caller;
// either may stand in the field `award`.
std::vector<item::Award> rewardsOf(const Value&);
// What came more than once stands once, with its sum; heroes, equipment and fragments stay apart.
std::vector<item::Award> summed(const std::vector<item::Award>&);
std::vector<item::Award> dropRewards(int64_t dropId);  // what TAB_Drop gives for sure
