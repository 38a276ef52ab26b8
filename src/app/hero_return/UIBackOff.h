#pragma once
#include "cache/owned.h"

// What UIBackOffChoice calls to hand its choice to UIBackOff. Null or an empty list clears the choice.
struct ReturnBuilding {
    virtual ~ReturnBuilding() = default;
    virtual void setReturnHero(HeroPtr) = 0;
    virtual void selectCostHero(std::vector<HeroPtr>) = 0;
    virtual void setSpace(HeroPtr) = 0;
};
