#pragma once
#include "kit/result.h"

// The player's fighter with the highest `count`; among equals, the last one. Null if he had none on the grid.
const battle::NoteItem* bestFighter(const BattleEnd&, int64_t (*count)(const battle::NoteItem&));

// Shows the fighter with the most damage and healing in "Panel_mvp_hero". Only the edition "marlo" has that panel.
void standBestFighter(Node& layout, const BattleEnd&);

Value sampleResult(int64_t type, bool won);  // a battle's end, for SAMPLE
