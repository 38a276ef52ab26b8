#pragma once
#include "cache/materials.h"

// A screen whose material slots are filled by the picker, UIMyHeroUp. The picker passes the picks and draws the screen
// again.
struct TakesMaterial {
    virtual ~TakesMaterial() = default;
    virtual void setStarUpNeedHeros(SlotPicks) = 0;
};

// Opens the picker for slot `index` (from 1) of the screen `from`. `raised` is the hero that the material is for. If he
// has yet to be chosen, his id is 0.
void chooseMaterial(const char* from, int64_t index, const Material&, const SlotPicks&, const HeroPtr& raised);
