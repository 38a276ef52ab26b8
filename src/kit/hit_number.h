#pragma once
#include "battle/battle_view.h"
#include "platform/widgets/node.h"

// Show numbers and words that rise from a fighter and fade. Each looks for a free place near `at`. `on` is a widget
// that covers the field. `after` is in seconds.
void showHit(Node& on, Point at, const battle::Target&, int64_t amount, const Share&, int64_t effect);
void showBuff(Node& on, Point at, int64_t buff, double after);
