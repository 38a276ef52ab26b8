#pragma once
#include "cache/growth_step.h"
#include "proto/player.h"
#include "tables/guild.h"

enum : int64_t { RoutineSkills, CombatSkills };  // `skilltype`
constexpr int64_t SKILL_PAGES = 4;               // one for each hero type
constexpr int64_t SPECIAL_SLOT = 5;              // of the combat tree; can rise independently of the others

RowOf<TAB_GuildSkill> routineRow(int64_t page, int64_t slot, int64_t level);    // the step that leads to this level
RowOf<TAB_GuildPvpSkill> combatRow(int64_t page, int64_t slot, int64_t level);  // has the price of the next level
int64_t addAttNum(int64_t page, int64_t slot, int64_t level);  // sum of a routine slot's bonuses up to this level
int64_t combatTop(int64_t page, int64_t slot);                 // the highest level of the slot

// One of the two skill trees of a page, with its current levels. Slots count from 1.
class SkillTree {
public:
    SkillTree(int64_t type, int64_t page);  // the player's tree; empty until his skills have arrived
    SkillTree(int64_t type, int64_t page, const std::vector<player::Trick>& all);

    const int64_t type, page;
    int64_t slotsInTurn() const { return type == RoutineSkills ? 6 : 4; }
    int64_t level(int64_t slot) const;
    int64_t levelSum() const;  // without the special slot
    int64_t lowestLevel() const;
    int64_t currentSlot() const;
    int64_t resets() const { return _entries.empty() ? 0 : _entries[0].resetcount; }  // counted on the routine tree

    std::vector<List::Pair> price(int64_t slot) const;  // of the slot's next level; empty at the highest level
    // Before this slot can rise, all slots of the same tree on page `other` need at least this level.
    int64_t demand(int64_t slot, int64_t other) const;
    GrowthStep nextStep() const;  // of the player's current slot

    std::vector<List::Pair> refund() const;
    int64_t combatPower() const;

private:
    std::vector<player::Trick> _entries;
};

int64_t resetPrice(const SkillTree& routine);  // in diamonds, for either tree of its page
