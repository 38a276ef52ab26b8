// The return building. It turns heroes with many stars into copies, into fewer stars, or into another kind of hero.
#include "cache/hero_return.h"

#include "cache/hero_growth.h"
#include "practice/activity.h"
#include "practice/rules/heroes.h"

namespace practice {

static hero::Hero fallenBack(hero::Hero hero) {
    const auto before = starStep(hero);
    hero.star = returnRow(hero)->ReturnStar;
    hero.lv = std::min(hero.lv, FALLBACK_LEVEL);
    hero.breaklv = std::min(hero.breaklv, starStep(hero)->MaxBreakLv);
    for (size_t i = 0; i < hero.fixed_skill.size(); i++)  // only the stars' part, because souls add levels, too
        hero.fixed_skill[i].lv -= std::max<int64_t>(before->u_Unlock[i][1] - starStep(hero)->u_Unlock[i][1], 0);
    unlockSkills(hero);
    return hero;
}

// What a return gives. The preview and the return itself both use this.
struct Returns {
    int64_t copies = 0;
    Amounts items;
};

static Returns returnsOf(const hero::Hero& hero) {
    const auto row = returnRow(hero);
    require(row, ERR_STAR);
    Amounts growth = spentOn(hero);
    if (canGo(WayBack::Fallback, hero))
        for (const List::Pair& kept : spentOn(fallenBack(hero)))
            for (List::Pair& spent : growth)
                if (spent.id == kept.id) spent.count -= kept.count;
    Returns returns{row->SelfNum, row->u_ItemReturn.pairs()};
    for (const List::Pair& spent : growth)
        if (spent.count > 0) returns.items += {spent};
    return returns;
}

static bool takeFreeRun(Session& session, WayBack way) {
    const auto activity = runningActivity(session, activities::HeroReturn);
    if (!activity) return false;
    ActivityRecord record = activity->record();
    const Rule* const rule = freeRunRule(record.rule, way);
    if (rule) activity->step(rule->index).progress++;
    return freeRunsLeft(rule) > 0;
}

static const Handler preview([](Session& session, const hero::MSG_HERO_BEREBORN_PREVIEW_REQ& request,
                                hero::MSG_HERO_BEREBORN_PREVIEW_RESP& answer) {
    const hero::Hero& hero = session.role->ownHero(request.heroid);
    const auto list = [&answer](int64_t id, int64_t count, int64_t star) {
        answer.itemid.push_back(id);
        answer.itemnum.push_back(count);
        answer.itemstar.push_back(star);
    };
    const Returns returns = returnsOf(hero);
    if (returns.copies) list(hero.configid, returns.copies, MATERIAL_STAR);
    for (const List::Pair& one : returns.items) list(one.id, one.count, 0);
});
static const Handler goBack([](Session& session, const hero::MSG_HERO_BEREBORN_REQ& request,
                               hero::MSG_HERO_BEREBORN_RESP& answer) {
    Role& role = *session.role;
    const hero::Hero hero = role.ownHero(request.heroid);
    const Returns returns = returnsOf(hero);
    const WayBack way = canGo(WayBack::Return, hero) ? WayBack::Return : WayBack::Fallback;
    const List price = returnRow(hero)->u_Cost;
    if (!takeFreeRun(session, way)) session.pay({{price[0], price[1]}});
    if (way == WayBack::Return) {
        useUp(session, hero.id);
    } else {
        require(!hero.lock, ERR_HERO_LOCKED);
        require(!inTower(role, hero.id), ERR_IN_TOWER);
        role.changed(role.ownHero(hero.id) = fallenBack(hero));
    }
    answer.award = session.give(returns.items);
    for (int64_t copy = 0; copy < returns.copies; copy++) role.add(makeHero(hero.configid, MATERIAL_STAR));
    if (returns.copies)
        answer.award.insert(answer.award.begin(),
                            {.configid = hero.configid, .count = returns.copies, .star = MATERIAL_STAR});
});

static const Handler convert([](Session& session, const hero::MSG_HERO_CHANGE_REQ& request,
                                hero::MSG_HERO_CHANGE_RESP& answer) {
    Role& role = *session.role;
    const hero::Hero target = role.ownHero(request.heroid);
    const auto row = conversionRow(target);
    require(row, ERR_STAR);
    require(target.lock <= 1, ERR_HERO_LOCKED);  // 2: in an exchange
    require(!inTower(role, target.id), ERR_IN_TOWER);
    require(!request.changeid.empty() && int64_t(request.changeid.size()) == row->HeroNumber, ERR_MATERIAL);
    session.pay({{row->u_Cost[0], row->u_Cost[1]}});
    const int64_t kind = role.ownHero(request.changeid[0]).configid;
    Amounts refund;
    for (const int64_t id : request.changeid) {
        const hero::Hero& material = role.ownHero(id);
        require(material.configid == kind && convertsTo(target, material), ERR_MATERIAL);
        refund += spentOn(material);
        useUp(session, id);
    }
    answer.award = session.give(refund);

    hero::Hero& hero = role.ownHero(target.id);
    hero.configid = kind;
    require(starStep(hero), ERR_MATERIAL);
    hero.fixed_skill.resize(g_tab<TAB_Hero>(kind)->u_SkillID.size(), {.unlock = 1, .lv = 1});
    unlockSkills(hero);
    OnNewHero::run(role, hero);
    role.changed(hero);
});
}  // namespace practice
