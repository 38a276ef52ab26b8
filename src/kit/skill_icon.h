#pragma once
#include "platform/widgets/node.h"

// How a skill's icon looks, and what the details show that a tap on it opens.
struct SkillOf {
    int64_t lv = 0;  // 0: `skillId` is a row of TAB_Skill; else it is a group of levels
    bool hideLv = false;
    bool untold = false;    // the details don't say what raises the skill next
    bool isShowlv = false;  // the details don't show the level
    bool dark = false;      // the player has yet to reach it
};

std::unique_ptr<Node> skillIcon(int64_t skillId, const SkillOf& = {});

void g_addShowSkillInfoTouch(Node& widget, int64_t skillId);  // a tap opens its details, above all popups
