#pragma once
#include "cache/aid.h"
#include "platform/widgets/node.h"

// Widgets that the screens of the aid project share.
constexpr int64_t AID_WINGS = 187;  // the effect, with clips for each aid level

void standAided(Node& holder, const hero::Hero&, float scale);
// The three skills of a crown in "Panel_skill_1" to "Panel_skill_3", dark until it is reached.
void showCrownSkills(Node& panel, const TAB_AidProject& crown, bool reached);
// Adds a step to a line: the segment that leads to it, and its node, which contains `Button_tag`. Both are lit if the
// step is reached. Returns the node.
Node& addAidNode(Node& line, const TAB_AidProject&, bool reached, bool upright);
// "生命成长+11307 (+113)": growth as the table gives it, and what it adds to the hero.
std::string growthLine(const AidChain&, int64_t attribute, int64_t growth);
