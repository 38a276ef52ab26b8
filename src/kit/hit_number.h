#pragma once
#include "battle/battle_view.h"
#include "platform/widgets/node.h"

// The numbers and words that rise from a fighter and fade, each in a place of its own near `at`. `on` covers the field.
void showHit(Node& on, Point at, const battle::Target&, int64_t amount, const Share&, int64_t effect);
void showBuff(Node& on, Point at, int64_t buff, double after);
