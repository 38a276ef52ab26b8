#pragma once
#include "cache/activity.h"
#include "frame/value.h"

// The go button of a rule: closes the activity view and leads to where rules of this type are advanced, or says why
// that place is still closed.
void g_checkActivityOpenJump(int64_t ruletype);

// Whether the player has the level for this row of TAB_Source; says from which level on where `tell` is set.
bool g_checkFuncOpen(int64_t sourceId, bool tell = true);

// Shows the battle of this activity that still runs in the background, if there is one. The scene leads back to
// `aviewbase`.
bool resumeActivityBattle(int64_t activityid, const Value& aviewbase);
