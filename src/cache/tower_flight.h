#pragma once
#include "cache/FightCache.h"

// In the towers, monsters without a chance flee. In place of the battle the notice UITowerRun opens, then the result.
bool isMonsterRun(const battle::BattleData&);
void showFlight(const Value& endRecord);
