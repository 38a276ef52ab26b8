#pragma once
#include "cache/materials.h"

// A screen whose material slots the picker fills. It is drawn again afterwards.
struct TakesMaterial {
    virtual ~TakesMaterial() = default;
    virtual void setStarUpNeedHeros(SlotPicks) = 0;
};

// Opens the picker for slot `index`, from 1, of the screen `from`. `raised` is the hero that grows; it needs no id
// where that one is still to be chosen.
void chooseMaterial(const char* from, int64_t index, const Material&, const SlotPicks&, const HeroPtr& raised);
