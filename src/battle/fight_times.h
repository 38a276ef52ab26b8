#pragma once
#include "battle/battle_table.h"

// How long battles take that nobody watches, and how far one has come that was left. Speeds are factors: 1, 1.2 or 1.5.
double battleTime(const BattleTable&, double speed);
BattlePosition positionAfter(const BattleTable&, BattlePosition left, double seconds, double speed);
