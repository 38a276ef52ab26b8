#pragma once
#include "cache/hallows.h"
#include "platform/widgets/node.h"

// Fills the list with one cell for each bonus. Roles of a cell: "picture", "name", "value", "line" ("攻击+82"), and for
// the values in `next` the roles "next" and "gain" (hidden if nothing is gained).
void drawBonuses(Node& list, const Bonuses& now, const Bonuses& next = {});
Bonuses withThoseOf(Bonuses now, const Bonuses& next);  // adds what only `next` has, with value 0

std::string hallowPicture(const TAB_HallowsRule&, bool locked = false);
std::string campTitle(int64_t camp);  // "科学阵营"
