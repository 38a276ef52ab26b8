// The roster and the growth of heroes: level, break-through, stars, and how to undo them.
#include "practice/rules/heroes.h"

#include "cache/hero_growth.h"
#include "practice/rules.h"
#include "practice/rules/vip.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/skill.h"

namespace practice {

static constexpr int64_t RESETS_A_DAY = 5, ROOM_PRICE_STEP = 10, TOP_ROOM_PRICE = 200;
static constexpr int64_t ERR_NO_RESETS = 2305;
static const Kept<int64_t> resets("hero resets");
static const On refill(NewDay, [](Session& session) { resets(session) = 0; });

int64_t skillPower(int64_t skillId) {
    const auto skill = g_tab<TAB_Skill>(skillId);
    return skill->FightAdd ? skill->FightAdd : 100 * skill->Quality * skill->Level;
}

void useUp(Session& session, int64_t heroid) {
    require(!session.role->ownHero(heroid).lock, ERR_HERO_LOCKED);
    require(!inTower(*session.role, heroid), ERR_IN_TOWER);
    session.role->remove(heroid);
}

std::vector<item::Award> payMaterials(Session& session, int64_t raisedId, const std::vector<Material>& needs,
                                      const std::vector<hero::Cost>& given) {
    constexpr int64_t OWNED_HERO = 1;  // value of `ctype`; any other is a substitute from the bag
    Role& role = *session.role;
    Amounts spent;
    const int64_t kind = role.ownHero(raisedId).configid;
    require(given.size() == needs.size(), ERR_MATERIAL);
    for (size_t i = 0; i < needs.size(); i++) {
        require(int64_t(given[i].costdata.size()) == needs[i].count, ERR_MATERIAL);
        for (const hero::CostData& one : given[i].costdata)
            if (one.ctype == OWNED_HERO) {
                require(one.id != raisedId && needs[i].fits(role.ownHero(one.id), kind), ERR_MATERIAL);
                spent += spentOn(role.ownHero(one.id));
                useUp(session, one.id);
            } else {
                const int64_t substitute = role.ownItem(one.id).configid;
                require(needs[i].fits(*g_tab<TAB_Item>(substitute), kind), ERR_MATERIAL);
                session.pay({{substitute, 1}});
            }
    }
    return session.give(spent);
}

// A hero that can grow. The level of heroes in the resonance tower isn't their own.
static hero::Hero& growing(Session& session, int64_t heroid) {
    require(!inTower(*session.role, heroid), ERR_IN_TOWER);
    return session.role->ownHero(heroid);
}

static const On rateAnew(NewDay, [](Session& session) { session.role->rateHeroes(); });  // by changed tables and rules

// --- the roster ---
static const Handler list([](Session& session, const hero::MSG_HERO_BAG_REQ&, hero::MSG_HERO_BAG_RESP& answer) {
    answer.hero = session.role->heroes;
});
static const Handler morePlaces([](Session& session, const hero::MSG_HERO_BUY_GRID_REQ&,
                                   hero::MSG_HERO_BUY_GRID_RESP&) {
    player::Player& player = session.role->player;
    require(player.hero_bag_max < globalValue(HERO_BAG_EXTENSIONS) * globalValue(HERO_BAG_STEP) +
                                      globalValue(HERO_BAG_START) + vipAllowance(session, HERO_BAG_ROOM),
            ERR_EXTENSIONS);
    session.pay({{DIAMONDS, player.hero_bag_cost}});
    player.hero_bag_max += globalValue(HERO_BAG_STEP);
    player.hero_bag_cost = std::min(player.hero_bag_cost + ROOM_PRICE_STEP, TOP_ROOM_PRICE);
});
static const Handler lock([](Session& session, const hero::MSG_HERO_LOCK_REQ& request, hero::MSG_HERO_LOCK_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    require(hero.lock <= 1, ERR_HERO_LOCKED);  // 2: in an exchange
    hero.lock = request.lock != 0;
    session.role->changed(hero);
});

// --- growth ---
static Amounts levelsCost(int64_t from, int64_t levels) {
    const LevelCost cost = heroLevelCost(from, levels);
    return {{HERO_EXP, cost.exp}, {GOLD, cost.gold}};
}

static const Handler levelUp([](Session& session, const hero::MSG_HERO_UP_LV_REQ& request, hero::MSG_HERO_UP_LV_RESP&) {
    constexpr int64_t MOST_LEVELS = 5;  // in one request
    hero::Hero& hero = growing(session, request.hero_id);
    require(hero.lv + counted(request.num, MOST_LEVELS) <= levelCaps(hero).level(), ERR_TOP_LEVEL);
    session.pay(levelsCost(hero.lv, request.num));
    hero.lv += request.num;
    session.role->changed(hero);
});

static const Handler previewBreak([](Session& session, const hero::MSG_HERO_PREBREAK_REQ& request,
                                     hero::MSG_HERO_PREBREAK_RESP& answer) {
    hero::Hero after = session.role->ownHero(request.heroid);
    if (breakStep(after, 1)) after.breaklv++;
    HeroValues values;
    OnHeroValues::run(*session.role, after, values);
    rateHero(after, values);
    for (int64_t id = LIFE; id <= SPEED; id++) answer.attribute.push_back({.id = id, .value = attributeOf(after, id)});
});
static const Handler breakThrough([](Session& session, const hero::MSG_HERO_BREAK_REQ& request,
                                     hero::MSG_HERO_BREAK_RESP&) {
    hero::Hero& hero = growing(session, request.hero_id);
    require(hero.lv >= breakStep(hero)->MaxLevel, ERR_LEVEL);
    require(breakStep(hero, 1) && hero.breaklv < starStep(hero)->MaxBreakLv, ERR_STAR);
    session.pay(breakStep(hero)->u_NeedItem.pairs());
    hero.breaklv++;
    unlockSkills(hero);
    session.role->changed(hero);
});

static const Handler starUp([](Session& session, const hero::MSG_HERO_UP_STAR_REQ& request,
                               hero::MSG_HERO_UP_STAR_RESP& answer) {
    Role& role = *session.role;
    const auto step = starStep(role.ownHero(request.hero_id)), next = starStep(role.ownHero(request.hero_id), 1);
    require(step && next, ERR_TOP_LEVEL);
    for (const List::Pair& gate : step->u_NeedStar.pairs()) {
        const auto high = [&](const hero::Hero& one) { return one.star >= gate.id; };
        require(std::count_if(role.heroes.begin(), role.heroes.end(), high) >= gate.count, ERR_STAR);
    }
    session.pay(step->u_Consume2.pairs());
    answer.award = payMaterials(session, request.hero_id, materialsOf(step->u_Consume1), request.cost);
    hero::Hero& hero = role.ownHero(request.hero_id);
    hero.star++;
    for (size_t i = 0; i < hero.fixed_skill.size(); i++)  // adds only the stars' part, because souls add levels, too
        hero.fixed_skill[i].lv += std::max<int64_t>(next->u_Unlock[i][1] - step->u_Unlock[i][1], 0);
    role.changed(hero);
});

// --- undoing growth ---
static const Handler resolve([](Session& session, const hero::MSG_HERO_RESOLVE_REQ& request,
                                hero::MSG_HERO_RESOLVE_RESP& answer) {
    Amounts returned;
    for (const int64_t id : request.heroid) {
        const hero::Hero& hero = session.role->ownHero(id);
        require(hero.star <= LAST_RESOLVED_STAR, ERR_STAR);
        returned += starStep(hero)->u_Sacrifice.pairs();
        returned += spentOn(hero);
        useUp(session, id);
    }
    answer.award = session.give(returned);
});

static Amounts growthCost(const hero::Hero& hero) {  // of its levels and break-throughs
    Amounts spent;
    if (hero.lv > 1) spent += levelsCost(1, hero.lv - 1);
    for (int64_t back = 1; back <= hero.breaklv; back++) spent += breakStep(hero, -back)->u_NeedItem.pairs();
    return spent;
}

Amounts spentOn(const hero::Hero& hero) {
    Amounts spent = growthCost(hero);
    return spent += essenceOf(hero);
}

static const Handler previewReset([](Session& session, const hero::MSG_HERO_RESET_PREVIEW_REQ& request,
                                     hero::MSG_HERO_RESET_PREVIEW_RESP& answer) {
    for (const List::Pair& one : growthCost(growing(session, request.heroid))) {
        answer.itemid.push_back(one.id);
        answer.itemnum.push_back(one.count);
    }
    answer.count = resets(session);
    answer.maxcount = RESETS_A_DAY;
});
static const Handler reset([](Session& session, const hero::MSG_HERO_RESET_REQ& request,
                              hero::MSG_HERO_RESET_RESP& answer) {
    hero::Hero& hero = growing(session, request.heroid);
    require(hero.lv > 1, ERR_LEVEL);
    require(resets(session)++ < RESETS_A_DAY, ERR_NO_RESETS);
    for (const TAB_HeroReborn& row : g_tabSrc<TAB_HeroReborn>())
        if (hero.lv >= row.u_Level[0] && hero.lv <= row.u_Level[1]) session.pay({{row.u_Cost[0], row.u_Cost[1]}});
    answer.heroid = hero.id;
    answer.award = session.give(growthCost(hero));
    hero.lv = 1;
    hero.breaklv = 0;
    unlockSkills(hero);
    freeClosedRunes(*session.role, hero);
    session.role->changed(hero);
});
}  // namespace practice
