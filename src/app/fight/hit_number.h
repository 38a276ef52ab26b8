#pragma once
#include "battle/battle_view.h"
#include "platform/widgets/node.h"

// The numbers and words that rise from a fighter and fade. `on` covers the field; `at` is the middle of the fighter.
void showHit(Node& on, Point at, int side, const battle::Target&, int64_t amount, const Share&, int64_t effect);
void showBuff(Node& on, Point at, int64_t buff, double after);
