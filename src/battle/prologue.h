#pragma once
#include "battle/battle_table.h"
#include "tables/fight.h"

// One of the scripted battles that are shown to an account without a role, as a normal record. Every row of the script
// becomes one volley. A row with a story becomes a volley without targets and effect.
std::shared_ptr<BattleTable> prologueBattle(int64_t battleId);

// The script's row for this position.
const TAB_FirstFightPlay* prologueRow(int64_t battleId, const BattlePosition&);
