#pragma once
#include "battle/battle_table.h"

// How long an unwatched battle takes, and how far it has come since the player left. `speed` is a factor: 1, 1.2 or
// 1.5.
double battleTime(const BattleTable&, double speed);
BattlePosition positionAfter(const BattleTable&, BattlePosition left, double seconds, double speed);
