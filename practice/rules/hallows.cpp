// The hallows of the five camps: unlocked with a hero, levelled and advanced with items.
#include "cache/hallows.h"

#include "cache/SacristyCache.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "tables/hero.h"

namespace practice {
using namespace hallow;

static const Kept<std::map<int64_t, Hallow>> hallows("hallows");

static Hallow& unlocked(Session& session, int64_t camp) {
    require(hallows(session).count(camp));
    return hallows(session)[camp];
}

static const OnHeroValues blessed([](Role& role, const hero::Hero& hero, HeroValues& values) {
    const auto own = hallows(role).find(g_tab<TAB_Hero>(hero.configid)->HeroRace);
    if (own == hallows(role).end()) return;
    for (const Bonus& bonus : hallowBonuses(own->second)) values.add(bonus.id, int64_t(bonus.value));
});

static const Handler list([](Session& session, const MSG_HALLOW_LIST_REQ&, MSG_HALLOW_LIST_RESP& answer) {
    for (const auto& [camp, hallow] : hallows(session)) answer.hallow.push_back(hallow);
});
static const Handler unlock([](Session& session, const MSG_HALLOW_OPEN_REQ& request, MSG_HALLOW_OPEN_RESP& answer) {
    require(session.role->player.lv >= SacristyState::OPEN_FROM, ERR_LEVEL);
    require(g_tab<TAB_HallowsRule>(request.configid) && !hallows(session).count(request.configid));
    require(request.heroid.size() == 1, ERR_MATERIAL);
    const hero::Hero& given = session.role->ownHero(request.heroid[0]);
    require(unlocksHallow(given, request.configid), ERR_MATERIAL);
    const Amounts spent = spentOn(given);
    useUp(session, request.heroid[0]);
    answer.award = session.give(spent);
    answer.hallow = hallows(session)[request.configid] = {.configid = request.configid, .lv = 1};
    session.role->rateHeroes();
});
static const Handler levelUp([](Session& session, const MSG_HALLOW_LEVEL_REQ& request, MSG_HALLOW_LEVEL_RESP& answer) {
    Hallow& hallow = unlocked(session, request.configid);
    const auto level = levelRow(hallow);
    require(!level->u_Cost.pairs().empty(), ERR_TOP_LEVEL);
    session.pay(level->u_Cost.pairs());
    hallow.exp += level->StepExp;
    if (hallow.exp >= level->MaxExp) {
        hallow.exp -= level->MaxExp;
        hallow.lv++;
    }
    answer.hallow = hallow;
    session.role->rateHeroes();
});
static const Handler advance([](Session& session, const MSG_HALLOW_ADV_REQ& request, MSG_HALLOW_ADV_RESP& answer) {
    Hallow& hallow = unlocked(session, request.configid);
    const auto step = advanceRow(hallow);
    require(!step->u_Cost.pairs().empty(), ERR_TOP_LEVEL);
    require(hallow.lv >= step->NeedHallLv && session.role->player.lv >= step->NeedLv, ERR_LEVEL);
    session.pay(step->u_Cost.pairs());
    answer.hallow = hallow = advanced(hallow);
    session.role->rateHeroes();
});
static const Handler reset([](Session& session, const MSG_HALLOW_ADV_RESET_REQ& request,
                              MSG_HALLOW_ADV_RESET_RESP& answer) {
    Hallow& hallow = unlocked(session, request.configid);
    require(hallow.advlv || hallow.starlv);
    Amounts refund;
    answer.award = session.give(refund += advanceSpent(hallow));
    hallow.advlv = hallow.starlv = 0;
    answer.hallow = hallow;
    session.role->rateHeroes();
});

static const On veteran(Veteran, [](Session& session) {
    hallows(session)[1] = {.configid = 1, .exp = 10, .lv = 24, .advlv = 1, .starlv = 2};
    hallows(session)[2] = {.configid = 2, .lv = 12, .starlv = 3};
    session.role->rateHeroes();
});
}  // namespace practice
