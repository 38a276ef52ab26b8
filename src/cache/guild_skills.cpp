#include "cache/guild_skills.h"

#include "cache/GuildCache.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "tables/global_value.h"
#include "tables/skill.h"

static int64_t rowId(int64_t page, int64_t slot, int64_t level) {
    return level < 0 || level > 999 ? -1 : page * 10000 + slot * 1000 + level;
}

RowOf<TAB_GuildSkill> routineRow(int64_t page, int64_t slot, int64_t level) {
    return g_tab<TAB_GuildSkill>(rowId(page, slot, level));
}

RowOf<TAB_GuildPvpSkill> combatRow(int64_t page, int64_t slot, int64_t level) {
    return g_tab<TAB_GuildPvpSkill>(rowId(page, slot, level));
}

int64_t addAttNum(int64_t page, int64_t slot, int64_t level) {
    int64_t sum = 0;
    for (int64_t step = 1; step <= level && routineRow(page, slot, step); step++)
        sum += int64_t(routineRow(page, slot, step)->u_Attribute[1]);
    return sum;
}

int64_t combatTop(int64_t page, int64_t slot) {
    int64_t level = 0;
    while (combatRow(page, slot, level + 1)) level++;
    return level;
}

static const std::vector<player::Trick>& ownSkills(int64_t type, int64_t page) {
    static const std::vector<player::Trick> none;
    const MyGuild& guild = GuildCache->myGuildData;
    if (!guild.skill) return none;
    const GuildSkills& trees = type == RoutineSkills ? *guild.skill : guild.pveSkill;
    return trees.count(page) ? trees.at(page) : none;
}

SkillTree::SkillTree(int64_t type, int64_t page) : SkillTree(type, page, ownSkills(type, page)) {}

SkillTree::SkillTree(int64_t type, int64_t page, const std::vector<player::Trick>& all) : type(type), page(page) {
    for (const player::Trick& one : all)
        if (one.skilltype == type && one.profession == page) _entries.push_back(one);
}

int64_t SkillTree::level(int64_t slot) const {
    return slot >= 1 && slot <= int64_t(_entries.size()) ? _entries[size_t(slot - 1)].lv : 0;
}

int64_t SkillTree::levelSum() const {
    int64_t sum = 0;
    for (int64_t slot = 1; slot <= slotsInTurn(); slot++) sum += level(slot);
    return sum;
}

int64_t SkillTree::lowestLevel() const {
    int64_t lowest = level(1);
    for (int64_t slot = 2; slot <= slotsInTurn(); slot++) lowest = std::min(lowest, level(slot));
    return lowest;
}

int64_t SkillTree::currentSlot() const {
    for (int64_t slot = 2; slot <= slotsInTurn(); slot++)
        if (level(slot) != level(slot - 1)) return slot;
    return 1;
}

std::vector<List::Pair> SkillTree::price(int64_t slot) const {
    if (type == RoutineSkills) return routineRow(page, slot, level(slot) + 1)->u_NeedItem.pairs();
    if (!combatRow(page, slot, level(slot) + 1)) return {};
    return combatRow(page, slot, level(slot))->u_NeedItem.pairs();
}

int64_t SkillTree::demand(int64_t slot, int64_t other) const {
    if (type == RoutineSkills) return routineRow(page, slot, level(slot) + 1)->NeedOtherEmp;
    return combatRow(page, slot, level(slot))->u_NeedAllSkill[other == page ? 0 : 1];
}

GrowthStep SkillTree::nextStep() const {
    const int64_t slot = currentSlot();
    GrowthStep step{.cost = price(slot)};
    step.top = step.cost.empty();
    for (int64_t other = 1; other <= SKILL_PAGES && !step.top; other++)
        if (const int64_t needed = demand(slot, other); SkillTree(type, other).lowestLevel() < needed)
            step.refusal = g_getStrById(1107 /*其他技能需全部达到%s级*/, {needed});
    if (int64_t(_entries.size()) < slotsInTurn()) step.refusal = g_getStrById(435 /*请先加入公会*/);
    return step;
}

std::vector<List::Pair> SkillTree::refund() const {
    std::map<int64_t, int64_t> hundredths;  // by item
    const auto add = [&](const List& costs) {
        for (const List cost : costs)
            if (cost.size()) hundredths[cost[0]] += int64_t(cost[1]) * int64_t(cost[2]);
    };
    for (int64_t slot = 1; slot <= int64_t(_entries.size()); slot++)
        for (int64_t step = 1; step <= within(level(slot), 0, 999); step++)
            add(type == RoutineSkills ? routineRow(page, slot, step)->u_NeedItem
                                      : combatRow(page, slot, step - 1)->u_NeedItem);
    std::vector<List::Pair> items;
    for (auto one = hundredths.rbegin(); one != hundredths.rend(); ++one)
        items.push_back({one->first, one->second / 100});
    return items;
}

int64_t SkillTree::combatPower() const {
    int64_t power = 0;
    for (int64_t slot = 1; slot <= SPECIAL_SLOT; slot++)
        if (level(slot) > 0) power += g_tab<TAB_Skill>(combatRow(page, slot, level(slot))->Skillid)->FightAdd;
    return power;
}

int64_t resetPrice(const SkillTree& routine) {
    constexpr int64_t PER_LEVEL = 15;
    return routine.resets() == 0 ? globalValue(GUILD_SKILL_FIRST_RESET)
                                 : std::max(globalValue(GUILD_SKILL_LEAST_RESET), routine.levelSum() * PER_LEVEL);
}
