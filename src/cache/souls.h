#pragma once
#include "proto/hero.h"
#include "tables/equip.h"
#include "tables/skill.h"

// The soul of one equipment slot of a hero. Each of its levels adds a level to the hero's skill with the same number.
struct Soul {
    static constexpr int64_t SLOTS = 4, CLOSED = -1;
    static constexpr int64_t QUALITY = 5;  // the least quality of the worn piece

    Soul(const hero::Hero&, int64_t slot);
    int64_t slot, level;
    int64_t piece;  // config id of the piece worn there, or 0
    int64_t group, skillLevel;
    int64_t camp;  // of the hero
    RowOf<TAB_ForgeLevel> now, next;

    std::vector<const TAB_Skill*> skillRows() const;  // one row for each level of its skill
    RowOf<TAB_ForgeOpen> opening() const;             // the cost of opening the soul
    bool isFull() const;                              // the skill has its highest level
    bool hasFinePiece() const;                        // the worn piece has QUALITY
    bool meets(const TAB_ForgeLevel&) const;          // the worn piece is good enough for this level
};
