#pragma once
#include "practice/world.h"

namespace practice {
enum AppearanceKind : int64_t { OfHead, OfFrame, OfFigure, OfTitle };
// A row of TAB_RoleHead, TAB_RoleHeadFrame, TAB_RoleModel or TAB_RoleTitle, for so many seconds or for good.
void giveAppearance(Session&, AppearanceKind, int64_t id, int64_t seconds = 0);
void takeAppearance(Session&, AppearanceKind, int64_t id);  // it runs out now
}  // namespace practice
