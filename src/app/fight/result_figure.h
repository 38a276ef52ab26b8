#pragma once
#include "kit/result.h"

// The player's fighter with the highest `count`, of equals the last one; null where he had none on the grid.
const battle::NoteItem* bestFighter(const BattleEnd&, int64_t (*count)(const battle::NoteItem&));

// The edition's result screens show in "Panel_mvp_hero" who has hurt and healed most.
void standBestFighter(Node& layout, const BattleEnd&);

Value sampleResult(int64_t type, bool won);  // a battle's end, for SAMPLE
