#pragma once
#include "frame/value.h"

// For the go button of an activity's rule. Closes the activity's page and opens the place where the player can advance
// rules of this type. If that place is still locked, the player is told why.
void g_checkActivityOpenJump(int64_t ruletype);

// True if the player has the level that this row of TAB_Source needs. Otherwise, with `tell`, a toast names the level.
// g_checkCanJump (kit/jump.h) also checks the campaign stage, the day and the guild.
bool g_checkFuncOpen(int64_t sourceId, bool tell = true);

// Shows the activity's battle if one is still running in the background, else returns false. When the player leaves the
// battle, the page `aviewbase` opens again.
bool resumeActivityBattle(int64_t activityid, const Value& aviewbase);
