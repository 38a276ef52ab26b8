#pragma once
#include "battle/battle_table.h"
#include "tables/fight.h"

// One of the scripted battles that an account without a role sees first, as a record like any other. Every row of the
// script is one volley; a row that tells a story is one without targets and without an effect.
std::shared_ptr<BattleTable> prologueBattle(int64_t battleId);

// The row behind a volley of such a record.
const TAB_FirstFightPlay* prologueRow(int64_t battleId, const BattlePosition&);
