#pragma once
#include "platform/widgets/node.h"

// What UIRuneSkillSelect calls in UIRuneRecast.
struct RuneRecast {
    virtual ~RuneRecast() = default;
    virtual void upData(int64_t choice) = 0;  // recasts with the skill at this place of the offer, from 1
};

void drawRuneSkill(Node& row, int64_t skillId);
