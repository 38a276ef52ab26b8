// What a hero learns: skills from books, and the steps and skills of its aid project.
#include <utility>

#include "cache/aid.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "tables/global_value.h"

namespace practice {

static constexpr int64_t ERR_KNOWN_SKILL = 2306;

static const OnHeroValues learned([](Role&, const hero::Hero& hero, HeroValues& values) {
    for (const int64_t skill : hero.learn_skill) values.power += skillPower(skill);
    if (hero.starid <= 0) return;
    const AidChain chain(hero);
    for (int64_t growth = LIFE_GROWTH; growth <= SPEED_GROWTH; growth++)
        values.add(LIFE + growth - LIFE_GROWTH, chain.added(growth, chain.growth(growth, hero.starid)));
    for (const TAB_AidProject* crown : chain.crowns) values.power += skillPower(chain.chosenSkill(*crown));
});

// --- books ---
static const TAB_LearnSkill* lesson(int64_t book, int64_t level) {
    for (const TAB_LearnSkill& row : g_tabSrc<TAB_LearnSkill>())
        if (row.ItemId == book && row.Lv == level) return &row;
    return nullptr;
}

static const TAB_LearnSkill& lessonOf(int64_t skill) {  // the empty row if there is none
    for (const TAB_LearnSkill& row : g_tabSrc<TAB_LearnSkill>())
        if (row.SkillId == skill) return row;
    return *g_tab<TAB_LearnSkill>(-1);
}

Amounts essenceOf(const hero::Hero& hero) {
    Amounts essence;
    for (const int64_t skill : hero.learn_skill) essence += lessonOf(skill).u_Forget.pairs();
    return essence;
}

static int64_t& openSlot(hero::Hero& hero, int64_t index) {
    const List talents = g_tab<TAB_Hero>(hero.configid)->u_Talent;
    const size_t slot = size_t(counted(index, int64_t(talents.size()))) - 1;
    require(hero.star >= talents[slot][1], ERR_STAR);
    hero.learn_skill.resize(talents.size());
    return hero.learn_skill[slot];
}

static const Handler learn([](Session& session, const hero::MSG_HERO_LEARN_SKILL_REQ& request,
                              hero::MSG_HERO_LEARN_SKILL_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    const TAB_LearnSkill* const first = lesson(session.role->ownItem(request.itemid).configid, 1);
    int64_t& slot = openSlot(hero, request.index);
    require(first && slot == 0);
    for (const int64_t known : hero.learn_skill) require(lessonOf(known).ItemId != first->ItemId, ERR_KNOWN_SKILL);
    session.pay(first->u_NeedItem.pairs());
    slot = first->SkillId;
    session.role->changed(hero);
});
static const Handler raise([](Session& session, const hero::MSG_HERO_LEARN_UP_REQ& request,
                              hero::MSG_HERO_LEARN_UP_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    int64_t& slot = openSlot(hero, request.index);
    const TAB_LearnSkill* const next = lesson(lessonOf(slot).ItemId, lessonOf(slot).Lv + 1);
    require(next, ERR_TOP_LEVEL);
    session.pay(next->u_NeedItem.pairs());
    slot = next->SkillId;
    session.role->changed(hero);
});
static const Handler forget([](Session& session, const hero::MSG_HERO_LEARN_FORGET_REQ& request,
                               hero::MSG_HERO_LEARN_FORGET_RESP& answer) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    const TAB_LearnSkill& known = lessonOf(std::exchange(openSlot(hero, request.index), 0));
    require(known.id >= 0);
    session.pay(known.u_Cost.pairs());
    answer.award = session.give(known.u_Forget.pairs());
    session.role->changed(hero);
});

// --- the aid project ---
static const Handler aid([](Session& session, const hero::MSG_HERO_AID_REQ& request, hero::MSG_HERO_AID_RESP& answer) {
    Role& role = *session.role;
    require(role.ownHero(request.hero_id).star >= globalValue(AID_STAR), ERR_STAR);
    const TAB_AidProject& step = AidChain(role.ownHero(request.hero_id)).next();
    require(step.id >= 0, ERR_TOP_LEVEL);
    session.pay(step.u_Consume2.pairs());
    answer.award = payMaterials(session, request.hero_id, materialsOf(step.u_Consume1), request.cost);
    hero::Hero& hero = role.ownHero(request.hero_id);
    hero.aid_skill_index.resize(size_t(++hero.starid));
    role.changed(hero);
});
static const Handler chooseSkill([](Session& session, const hero::MSG_HERO_AID_SLEECT_SKILL_REQ& request,
                                    hero::MSG_HERO_AID_SLEECT_SKILL_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.hero_id);
    const int64_t step = counted(request.star_id, hero.starid);
    hero.aid_skill_index.resize(size_t(hero.starid));
    hero.aid_skill_index[size_t(step) - 1] =
        counted(request.skill_index, int64_t(AidChain(hero).step(step).u_Skill.size()));
    session.role->changed(hero);
});
}  // namespace practice
