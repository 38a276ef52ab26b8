#pragma once
#include "proto/battle.h"

inline bool isWon(const battle::BattleData& record) { return record.returncode == 1; }  // by its attacker
