#pragma once
#include <functional>
#include <vector>

#include "frame/value.h"
#include "proto/item.h"

class Node;

// Fills a list with one cell for each reward. The icon stands in the cell's "Panel_item", or in the cell itself, and
// the name in its "Text_name". A tap opens the details. The layout says how many cells stand in a row. `mark` can add
// more to a cell, such as a lock or a light.
using MarkReward = std::function<void(Node& cell, const item::Award&, int index)>;
void showRewards(Node& list, std::vector<item::Award>, MarkReward mark = nullptr);

// Reads the rewards from a screen's arguments: the list of an answer, or {{configid, count, id, star, lv}, …}. Either
// may stand in the field `award`.
std::vector<item::Award> rewardsOf(const Value&);
// Adds up equal rewards, but not heroes, equipment and fragments.
std::vector<item::Award> summed(const std::vector<item::Award>&);
std::vector<item::Award> dropRewards(int64_t dropId);  // with the lowest counts; mostOfDrop has the highest
