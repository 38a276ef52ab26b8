#pragma once
#include <memory>
#include <vector>

#include "platform/node.h"

// Items as many screens show them.
namespace item {
struct Award;
}
std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count = 0, int64_t star = 0);
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
void g_award(const std::vector<item::Award>&);  // the reward popup
