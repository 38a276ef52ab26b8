#pragma once
#include "cache/owned.h"

// The return building as its chooser sees it. Null or an empty list takes a choice back.
struct ReturnBuilding {
    virtual ~ReturnBuilding() = default;
    virtual void setReturnHero(HeroPtr) = 0;
    virtual void selectCostHero(std::vector<HeroPtr>) = 0;
    virtual void setSpace(HeroPtr) = 0;
};
