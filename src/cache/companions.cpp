#include "cache/companions.h"

#include "frame/numbers.h"
#include "frame/texts.h"
#include "tables/common.h"

template <class Row>
static const Row& rowWith(int64_t Row::*owner, int64_t ownerId, int64_t Row::*level, int64_t wanted) {
    for (const Row& row : g_tabSrc<Row>())
        if (row.*owner == ownerId && row.*level == wanted) return row;
    return orEmpty<Row>(nullptr);
}

static void append(Bonus& all, const Bonus& more) { all.insert(all.end(), more.begin(), more.end()); }

std::vector<const TAB_Hearten*> listedCompanions() {
    return g_tabSrc<TAB_Hearten>([](const TAB_Hearten& row) { return row.ActIcon != 1; });
}

Companion grownCompanion(int64_t configid) {
    Companion top{.configid = configid};
    for (const TAB_HeartenLevel& row : g_tabSrc<TAB_HeartenLevel>())
        if (row.HeartenID == configid)
            top = {.configid = configid,
                   .exp = row.Exp,
                   .lv = row.Lv,
                   .skilllv = row.MaxSkillLv,
                   .refinelv = row.MaxRefineLv,
                   .sealcount = row.MaxSealNumber};
    return top;
}

const TAB_HeartenLevel& dateRow(const Companion& one) {
    return rowWith(&TAB_HeartenLevel::HeartenID, one.configid, &TAB_HeartenLevel::Lv, one.lv);
}

const TAB_HeartenSkill& skillRow(const Companion& one) {
    const int64_t group = g_tab<TAB_Hearten>(one.configid)->Skill;
    return rowWith(&TAB_HeartenSkill::GroupID, group, &TAB_HeartenSkill::Level, one.skilllv);
}

static const TAB_HeartenRefine& favourRow(const Companion& one) {
    return rowWith(&TAB_HeartenRefine::HeartenID, one.configid, &TAB_HeartenRefine::Lv, one.refinelv);
}

int64_t giftOf(const Companion& one) { return g_tab<TAB_Hearten>(one.configid)->HolySeal; }
int64_t giftsLeft(const Companion& one) { return std::max<int64_t>(dateRow(one).MaxSealNumber - one.sealcount, 0); }

// --- steps -----------------------------------------------------------------------------------------------------------
template <class Row>
static GrowthStep stepOf(const Row& row) {
    if (!row.u_Material.size()) return {.top = true};
    GrowthStep step{{{row.u_Material[0], row.u_Material[1]}}};
    if (const List other = row.u_Consume[0]; other.size()) step.cost.push_back({other[0], other[1]});
    return step;
}

static GrowthStep capped(GrowthStep step, int64_t level, int64_t cap, int64_t top, TextId refusal) {
    step.top = step.top || level >= top;
    if (!step.top && level >= cap) step.refusal = g_getStrById(refusal);
    return step;
}

GrowthStep dateStep(const Companion& one) { return stepOf(dateRow(one)); }

GrowthStep skillStep(const Companion& one) {
    const int64_t top = grownCompanion(one.configid).skilllv;
    return capped(stepOf(skillRow(one)), one.skilllv, dateRow(one).MaxSkillLv, top, 1735 /*技能已达到当前上限*/);
}

GrowthStep favourStep(const Companion& one) {
    const int64_t top = grownCompanion(one.configid).refinelv;
    return capped(stepOf(favourRow(one)), one.refinelv, dateRow(one).MaxRefineLv, top,
                  1734 /*约会等级不足，不能提升好…*/);
}

// --- bonuses ---------------------------------------------------------------------------------------------------------
Bonus growthBonus(const TAB_HeartenLevel& row, int64_t exp) {
    Bonus growth = row.u_GrowUpAttribute.pairs();
    if (row.u_Material.size())
        for (List::Pair& one : growth) one.count = divided(one.count * exp, row.Exp);
    return growth;
}

Bonus dateBonus(const Companion& one) {
    const TAB_HeartenLevel& row = dateRow(one);
    Bonus all = row.u_Attribute.pairs();
    append(all, growthBonus(row, one.exp));
    return all;
}

Bonus giftBonus(const Companion& one, int64_t gifts) {
    Bonus all = g_tab<TAB_Item>(giftOf(one))->u_AttributeID.pairs();
    for (List::Pair& each : all) each.count *= gifts;
    return all;
}

Bonus favourBonus(int64_t configid, int64_t refinelv) {
    Bonus all;
    for (const TAB_HeartenRefine& row : g_tabSrc<TAB_HeartenRefine>())
        if (row.HeartenID == configid && row.Lv <= refinelv && row.u_Attribute.size())
            all.push_back({row.u_Attribute[0], row.u_Attribute[1]});
    return all;
}

Bonus wholeBonus(const Companion& one) {
    if (dateRow(one).id < 0) return {};
    Bonus all = dateBonus(one);
    append(all, favourBonus(one.configid, one.refinelv));
    append(all, giftBonus(one, one.sealcount));
    return all;
}
