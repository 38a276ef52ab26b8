#pragma once
#include "cache/hallows.h"
#include "platform/widgets/node.h"

// One cell for each. Roles in it: "picture", "name", "value", "line" ("攻击+82"), and of `next`: "next" and "gain",
// which is hidden without one.
void drawBonuses(Node& list, const Bonuses& now, const Bonuses& next = {});
Bonuses withThoseOf(Bonuses now, const Bonuses& next);  // at 0, for what only `next` has

std::string hallowPicture(const TAB_HallowsRule&, bool locked = false);
std::string campTitle(int64_t camp);  // "科学阵营"
