#pragma once
#include "platform/widgets/node.h"

// How a skill is shown, and what its details are told when the icon is tapped.
struct SkillOf {
    int64_t lv = 0;  // without one the id is that of a row in TAB_Skill, with one that of a group of levels
    bool hideLv = false;
    bool untold = false;    // the details don't say what raises it next,
    bool isShowlv = false;  // nor its level
    bool dark = false;      // the player has yet to reach it
};
std::unique_ptr<Node> skillIcon(int64_t skillId, const SkillOf& = {});

void g_addShowSkillInfoTouch(Node& widget, int64_t skillId);  // a tap opens its details, above all popups
