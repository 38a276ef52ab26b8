// Runes: composing, which gives smelt points, refining and recasting.
#include <utility>

#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/skill.h"
#include "tables/source.h"

namespace practice {

static constexpr int64_t SMELT_REWARD = 1401104, POINTS_A_RUNE = 20;
static constexpr int64_t COUNTED_FROM = 4, TOP_QUALITY = 5, REFINE_STEPS = 3;

static int64_t refinedRune() { return globalValue(REFINED_RUNE); }
static int64_t qualityOf(const item::Item& rune) { return g_tab<TAB_Item>(rune.configid)->Quality; }
static bool isRune(const item::Item& item) { return g_tab<TAB_Item>(item.configid)->ButtonType == BT_RUNE; }

static item::Item& ownRune(Session& session, int64_t id) {
    item::Item& rune = session.role->ownItem(id);
    require(isRune(rune), ERR_GOODS);
    return rune;
}

static void runeChanged(Role& role, item::Item& rune) {
    rune.score = runeScore(rune);
    role.changed(rune);
    if (hero::Hero* wearer = rune.heroid ? role.hero(rune.heroid) : nullptr) role.changed(*wearer);
}

static void raiseSkills(std::vector<int64_t>& skills) {
    for (int64_t& id : skills)
        if (const auto skill = g_tab<TAB_Skill>(id)) id = skillAtLevel(skill->GroupID, skill->Level + 1)->id;
}

static const OnNewItem noteRefinable([](Role& role, item::Item& item) {
    if (isRune(item) && qualityOf(item) >= TOP_QUALITY) role.player.runeacquired = 1;
});
static const On veteran(Veteran, [](Session& session) {
    session.give({{1401111, 10}});
    session.role->player.smelt = 640;
    session.role->player.recast_count = {0, 0, 0, 12, 7};
});

// --- composing ---
// If composing fails, the role gets back one rune, and essence for the others.
static const Handler compose([](Session& session, const item::MSG_ITEM_COMPOSE_RUNE_REQ& request,
                                item::MSG_ITEM_COMPOSE_RUNE_RESP& answer) {
    Role& role = *session.role;
    const auto recipes = g_tabSrc<TAB_RuneComp>();
    const TAB_RuneComp& recipe = recipes[size_t(counted(request.configid, int64_t(recipes.size())) - 1)];
    require(role.player.lv >= recipe.NeedLv, ERR_LEVEL);
    require(int64_t(request.itemid.size()) == recipe.NeedNum);
    for (const int64_t id : request.itemid) {
        item::Item& rune = role.ownItem(id);
        require(rune.configid == recipe.Itemid && !rune.heroid && role.take(rune, 1), ERR_GOODS);
    }
    session.pay(recipe.u_Consume.pairs());
    role.player.smelt += POINTS_A_RUNE * recipe.NeedNum;
    const bool succeeded = int64_t(role.random() % 10000) < recipe.Probability;
    const Amounts leftovers{{recipe.Itemid, 1}, {RUNE_ESSENCE, 100 * (recipe.NeedNum - 1)}};
    answer.succ = succeeded;
    answer.award = session.give(succeeded ? recipe.u_Success.pairs() : leftovers);
});
static const Handler smelt([](Session& session, const item::MSG_ITEM_SMELT_REQ&, item::MSG_ITEM_SMELT_RESP& answer) {
    int64_t& points = session.role->player.smelt;
    points -= globalValue(SMELTING_BAR);
    require(points >= 0, ERR_GOODS);
    answer.award = session.give({{SMELT_REWARD, 1}});
});

// --- refining ---
static bool hasAttribute(const item::Item& rune, int64_t id) {
    return std::any_of(rune.prop.begin(), rune.prop.end(), [id](const item::Prop& prop) { return prop.id == id; });
}

// The first refining step raises the flat attributes, the second adds an attribute, the third raises the skills.
static void applyStep(item::Item& rune, int64_t step, std::mt19937_64& luck) {
    static constexpr int64_t ADDED[] = {10, 11, 12, 106};
    if (step == 1)
        for (item::Prop& prop : rune.prop)
            for (const List::Pair& raised : g_tab<TAB_RuneRefine>(1)->u_Attribute.pairs())
                if (raised.id == prop.id) prop.value = raised.count;
    if (const int64_t added = ADDED[luck() % std::size(ADDED)]; step == 2 && !hasAttribute(rune, added))
        rune.prop.push_back({.id = added, .value = 500});
    if (step == REFINE_STEPS) raiseSkills(rune.skill);
}

static const Handler refine([](Session& session, const item::MSG_ITEM_REFINE_REQ& request,
                               item::MSG_ITEM_REFINE_RESP& answer) {
    Role& role = *session.role;
    require(role.player.lv >= g_tab<TAB_Source>(source::RuneRefining)->NeedPlayerLv, ERR_LEVEL);
    const item::Item before = ownRune(session, request.itemid);
    const auto step = g_tab<TAB_RuneRefine>(before.refinelv + 1);
    require(step && qualityOf(before) == TOP_QUALITY && before.configid != refinedRune(), ERR_GOODS);
    session.pay(step->u_Cost.pairs());

    item::Item& rune = role.ownItem(request.itemid);
    applyStep(rune, ++rune.refinelv, role.random);
    if (rune.refinelv == REFINE_STEPS) {
        rune.configid = refinedRune();
        rune.refinelv = 0;
    }
    rune.ready_prop.clear();
    rune.ready_skill.clear();  // this recast result belonged to the old rune
    runeChanged(role, rune);
    answer.old_data = before;
    answer.curr_data = rune;
});

// --- recasting ---
enum RecastMode : int64_t { NormalRecast = 1, LuckyRecast, RecastWithChoice };

static item::Item rollAnew(item::Item rune, std::mt19937_64& luck) {  // applies the refining steps again
    rollGear(rune, luck);
    const int64_t steps = rune.configid == refinedRune() ? REFINE_STEPS : rune.refinelv;
    for (int64_t step = 1; step <= steps; step++) applyStep(rune, step, luck);
    return rune;
}

// Puts the chosen skill into the rune. A choice beyond the offered ones raises a drawn skill to its highest level.
static void putChosenSkill(std::vector<int64_t>& skills, List offered, int64_t choice) {
    const int64_t chosen = offered[size_t(choice - 1)];
    const auto sameGroup = [&](int64_t id) {
        return g_tab<TAB_Skill>(id)->GroupID == g_tab<TAB_Skill>(chosen)->GroupID;
    };
    require(!skills.empty());
    const auto rolled = std::find_if(skills.begin(), skills.end(), sameGroup);
    int64_t& replaced = rolled == skills.end() ? skills.front() : *rolled;
    replaced = chosen ? chosen : skillAtLevel(g_tab<TAB_Skill>(replaced)->GroupID, INT64_MAX)->id;
}

static void countRecast(player::Player& player, int64_t quality, int64_t needed, bool choosing) {
    if (quality < COUNTED_FROM) return require(!choosing);
    player.recast_count.resize(std::max(player.recast_count.size(), size_t(quality)));
    int64_t& count = player.recast_count[size_t(quality - 1)];
    require(choosing == (count >= needed));
    count = choosing ? 0 : count + 1;
}

static const Handler recast([](Session& session, const item::MSG_ITEM_RUNE_RECAST_REQ& request,
                               item::MSG_ITEM_RUNE_RECAST_RESP&) {
    Role& role = *session.role;
    const int64_t mode = counted(request.recast, RecastWithChoice),
                  quality = qualityOf(ownRune(session, request.itemid));
    const auto rule = g_tab<TAB_RuneRecast>(quality);
    require(rule && (mode != LuckyRecast || quality >= TOP_QUALITY));
    session.pay((mode == LuckyRecast ? rule->u_Luck : rule->u_Normal).pairs());
    countRecast(role.player, quality, rule->NeedTime, mode == RecastWithChoice);

    item::Item& rune = role.ownItem(request.itemid);
    item::Item roll = rollAnew(rune, role.random);
    if (mode == LuckyRecast) raiseSkills(roll.skill);
    if (mode == RecastWithChoice) putChosenSkill(roll.skill, rule->u_Chose1, counted(request.chose, 4));
    rune.ready_prop = roll.prop;
    rune.ready_skill = roll.skill;
    role.changed(rune);
});
static const Handler keep([](Session& session, const item::MSG_ITEM_RUNE_REPLACE_REQ& request,
                             item::MSG_ITEM_RUNE_REPLACE_RESP&) {
    item::Item& rune = ownRune(session, request.itemid);
    require(!rune.ready_prop.empty());
    rune.prop = std::exchange(rune.ready_prop, {});
    rune.skill = std::exchange(rune.ready_skill, {});
    runeChanged(*session.role, rune);
});
}  // namespace practice
