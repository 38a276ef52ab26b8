#pragma once
#include "practice/world.h"

namespace practice {
enum AppearanceKind : int64_t { OfHead, OfFrame, OfFigure, OfTitle };
// Gives a row of TAB_RoleHead, TAB_RoleHeadFrame, TAB_RoleModel or TAB_RoleTitle. 0 seconds: for ever.
void giveAppearance(Session&, AppearanceKind, int64_t id, int64_t seconds = 0);
void takeAppearance(Session&, AppearanceKind, int64_t id);  // lets it expire now
}  // namespace practice
