#pragma once
#include "platform/paint/figures.h"
#include "standin/picture_family.h"

bool isPortrait(const Wanted&);  // a whole figure at rest

// A hero who stands in a larger picture; `foot` counts from its bottom left. At size 1 he is 240 high.
Figures::Standing standingHero(const std::string& model, Point foot, float size, bool mirrored);
