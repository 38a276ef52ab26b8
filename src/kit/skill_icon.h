#pragma once
#include "platform/widgets/node.h"

// How a skill is shown, and what its details are told when the icon is tapped.
struct SkillOf {
    int64_t lv = 0;  // without one the id is that of a row in TAB_Skill, with one that of a group of levels
    bool hideLv = false;
    int64_t isLock = -1;  // -1: the skill is there; 0: see isShowlv; others are handed on
    bool isShowlv = false;
    bool dark = false;  // the player has yet to reach it
};
std::unique_ptr<Node> skillIcon(int64_t skillId, const SkillOf& = {});
