#pragma once
#include "cache/FightCache.h"

// In the towers, monsters who stand no chance flee. Their battle is not played: the notice UITowerRun opens, and behind
// it the tower's result.
bool isMonsterRun(const battle::BattleData&);
void showFlight(const Value& endRecord);
