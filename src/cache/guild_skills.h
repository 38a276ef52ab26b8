#pragma once
#include "cache/growth_step.h"
#include "proto/player.h"
#include "tables/guild.h"

enum : int64_t { RoutineSkills, CombatSkills };  // `skilltype`
constexpr int64_t SKILL_PAGES = 4;               // one for each hero type
constexpr int64_t SPECIAL_SLOT = 5;              // of the combat tree; it is raised outside the turn

RowOf<TAB_GuildSkill> routineRow(int64_t page, int64_t slot, int64_t level);    // what brings the slot to this level
RowOf<TAB_GuildPvpSkill> combatRow(int64_t page, int64_t slot, int64_t level);  // with the price of the next one
int64_t addAttNum(int64_t page, int64_t slot, int64_t level);                   // all that a routine slot gives
int64_t combatTop(int64_t page, int64_t slot);                                  // the highest level of the slot

// One of the two trees of a page, as it stands. Slots count from 1.
class SkillTree {
public:
    SkillTree(int64_t type, int64_t page);  // the player's; empty until his skills have come
    SkillTree(int64_t type, int64_t page, const std::vector<player::Trick>& all);

    const int64_t type, page;
    int64_t slotsInTurn() const { return type == RoutineSkills ? 6 : 4; }
    int64_t level(int64_t slot) const;
    int64_t levelSum() const;  // of the slots that are raised in turn
    int64_t lowestLevel() const;
    int64_t currentSlot() const;
    int64_t resets() const { return _entries.empty() ? 0 : _entries[0].resetcount; }  // counted on the routine tree

    std::vector<List::Pair> price(int64_t slot) const;  // of its next level; none at the top
    // The level that all slots in turn must have first, in this tree on page `other`.
    int64_t demand(int64_t slot, int64_t other) const;
    GrowthStep nextStep() const;  // of the player's current slot

    std::vector<List::Pair> refund() const;
    int64_t combatPower() const;

private:
    std::vector<player::Trick> _entries;
};
int64_t resetPrice(const SkillTree& routine);  // in diamonds, for either tree of its page
