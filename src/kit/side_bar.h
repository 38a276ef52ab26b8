#pragma once
#include "platform/widgets/node.h"
#include "proto/battle.h"

// The bar above one side of the field: name, power, and a badge if the fighters' camps strengthen each other. A tap
// explains the badge.
struct SideBar {
    std::string name, power;
    std::vector<int64_t> camps;  // one for each fighter
};

void drawSideBar(Node& layout, int side, const SideBar&);  // side: 1 the left one, -1 the right one

std::vector<int64_t> campsOf(const std::vector<battle::WarriorInfo>&);  // only of heroes and monsters on the grid
int64_t powerOf(const std::vector<battle::WarriorInfo>&);
SideBar sideBarOf(const battle::EntiyInfo&);
