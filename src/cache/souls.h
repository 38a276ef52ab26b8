#pragma once
#include "proto/hero.h"
#include "tables/equip.h"
#include "tables/skill.h"

// The soul of one equipment slot of a hero. Each of its levels raises the fixed skill of the same number by one.
struct Soul {
    static constexpr int64_t SLOTS = 4, CLOSED = -1;
    static constexpr int64_t QUALITY = 5;  // that the worn piece needs

    Soul(const hero::Hero&, int64_t slot);
    int64_t slot, level;
    int64_t piece;  // the config id of what is worn there; 0 for nothing
    int64_t group, skillLevel;
    int64_t camp;  // of the hero
    RowOf<TAB_ForgeLevel> now, next;

    std::vector<const TAB_Skill*> skillRows() const;  // the levels of its skill
    RowOf<TAB_ForgeOpen> opening() const;             // what a closed one needs
    bool isFull() const;                              // the skill can rise no further
    bool hasFinePiece() const;                        // of that quality
    bool meets(const TAB_ForgeLevel&) const;          // the worn piece lets that level count
};
