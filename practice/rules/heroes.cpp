// The roster and the growth of heroes: level, break-through, stars.
#include "practice/rules.h"
#include "tables/local_data.h"

namespace practice {

static const Handler list([](Session& session, const hero::MSG_HERO_BAG_REQ&, hero::MSG_HERO_BAG_RESP& answer) {
    answer.hero = session.role->heroes;
});

static RowOf<TAB_BreakThrough> breakStep(const hero::Hero& hero) {
    return getHeroBreakInfo(g_tab<TAB_Hero>(hero.configid)->BreakID, hero.breaklv);
}
static const Handler levelUp([](Session& session, const hero::MSG_HERO_UP_LV_REQ& request, hero::MSG_HERO_UP_LV_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.hero_id);
    const auto cap = breakStep(hero);
    Amounts cost;
    for (int64_t levels = counted(request.num, 5); levels > 0; levels--, hero.lv++) {
        const auto row = g_tab<TAB_HeroExp>(hero.lv);
        require(row && (!cap || hero.lv < cap->MaxLevel), ERR_LEVEL);
        cost += row->u_Consume.pairs();
        cost += {{8005, row->Exp}};
    }
    session.pay(cost);
    session.role->changed(hero);
});
static const Handler breakThrough([](Session& session, const hero::MSG_HERO_BREAK_REQ& request,
                                     hero::MSG_HERO_BREAK_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.hero_id);
    const auto step = breakStep(hero);
    require(step && hero.lv >= step->MaxLevel, ERR_LEVEL);
    session.pay(step->u_NeedItem.pairs());
    hero.breaklv++;
    session.role->changed(hero);
});
static const Handler lock([](Session& session, const hero::MSG_HERO_LOCK_REQ& request, hero::MSG_HERO_LOCK_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    hero.lock = request.lock != 0;
    session.role->changed(hero);
});
static const Handler starUp([](Session& session, const hero::MSG_HERO_UP_STAR_REQ& request,
                               hero::MSG_HERO_UP_STAR_RESP&) {
    Role& role = *session.role;
    int64_t missing = 0;
    Amounts cost;  // the units of substitute items are items of the bag
    for (const hero::Cost& slot : request.cost)
        for (const hero::CostData& one : slot.costdata) {
            missing--;
            if (one.ctype == 1)
                role.remove(one.id);
            else
                cost += {{role.ownItem(one.id).configid, 1}};
        }
    hero::Hero& hero = role.ownHero(request.hero_id);
    const int64_t track = g_tab<TAB_Hero>(hero.configid)->StarID;
    const auto step = getElevateStarInfo(track, hero.star);
    require(step && getElevateStarInfo(track, hero.star + 1), ERR_LEVEL);
    for (const List& heroes : step->u_Consume1) missing += heroes[2];
    require(missing <= 0, ERR_NO_HERO);
    session.pay(cost += step->u_Consume2.pairs());
    hero.star++;
    role.changed(hero);
});
static const Handler resolve([](Session& session, const hero::MSG_HERO_RESOLVE_REQ& request,
                                hero::MSG_HERO_RESOLVE_RESP& answer) {
    Amounts returned;
    for (int64_t id : request.heroid) {
        const hero::Hero& hero = session.role->ownHero(id);
        require(!hero.lock, ERR_NO_HERO);
        returned += g_tab<TAB_Hero>(hero.configid)->u_Sacrifice.pairs();
        session.role->remove(id);
    }
    answer.award = session.give(returned);
});
}  // namespace practice
