#pragma once
#include "platform/widgets/node.h"
#include "proto/battle.h"

// The bar over one side of the field: name, power and the badge of the camps that strengthen each other. A tap explains
// the badge.
struct SideBar {
    std::string name, power;
    std::vector<int64_t> camps;  // one for each fighter
};
void drawSideBar(Node& layout, int side, const SideBar&);  // side: 1 the left one, -1 the right one

std::vector<int64_t> campsOf(const std::vector<battle::WarriorInfo>&);  // of those who stand on the grid
int64_t powerOf(const std::vector<battle::WarriorInfo>&);
SideBar sideBarOf(const battle::EntiyInfo&);
