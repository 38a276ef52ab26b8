// The cards that heroes wear. The role gets a card with the first item of its type.
#include "cache/CardCache.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace practice {
using namespace totem;

static const Kept<std::map<int64_t, Totem>> deck("totems");

static Totem& ownCard(Session& session, int64_t configid) {
    require(deck(session).count(configid), ERR_NO_ITEM);
    return deck(session)[configid];
}

static Totem withWearerRated(Session& session, const Totem& card) {
    if (card.heroid) session.role->changed(session.role->ownHero(card.heroid));
    return card;
}

static const OnNewItem gained([](Role& role, item::Item& item) {
    if (const int64_t type = g_tab<TAB_Item>(item.configid)->TotemID)
        deck(role).try_emplace(type, Totem{.configid = type, .lv = 1, .grade = 1});
});
static const OnHeroGone freed([](Role& role, const hero::Hero& hero) {
    if (deck(role).count(hero.totemid)) deck(role)[hero.totemid].heroid = 0;
});
static const OnHeroValues worn([](Role& role, const hero::Hero& hero, HeroValues& values) {
    if (!hero.totemid || !deck(role).count(hero.totemid)) return;
    const Totem& card = deck(role)[hero.totemid];
    for (int64_t back = 0; back < card.lv; back++) values.add(cardLevel(card, -back)->u_Attitude);
    for (int64_t back = 0; back < card.grade; back++) values.add(cardGrade(card, -back)->u_Attitude);
});

static const Handler list([](Session& session, const MSG_TOTEM_LIST_REQ&, MSG_TOTEM_LIST_RESP& answer) {
    for (const auto& [type, card] : deck(session)) answer.totem.push_back(card);
});

static Totem raise(Session& session, int64_t configid, bool byGrade) {
    Totem& card = ownCard(session, configid);
    require(!cardStep(card).top, ERR_TOP_LEVEL);
    require(mustGradeUp(card) == byGrade);
    session.pay(cardStep(card).cost);
    (byGrade ? card.grade : card.lv)++;
    return withWearerRated(session, card);
}

static const Handler levelUp([](Session& session, const MSG_TOTEM_LEVEL_REQ& request, MSG_TOTEM_LEVEL_RESP& answer) {
    answer.totem = raise(session, request.configid, false);
});
static const Handler gradeUp([](Session& session, const MSG_TOTEM_GRADE_REQ& request, MSG_TOTEM_GRADE_RESP& answer) {
    answer.totem = raise(session, request.configid, true);
});
static const Handler reset([](Session& session, const MSG_TOTEM_RESOLVE_REQ& request, MSG_TOTEM_RESOLVE_RESP& answer) {
    Totem& card = ownCard(session, request.configid);
    Amounts refund;
    answer.award = session.give(refund += cardSpent(card));
    card.lv = card.grade = 1;
    answer.totem = withWearerRated(session, card);
});

static const Handler putOn([](Session& session, const MSG_TOTEM_ATTACHE_REQ& request, MSG_TOTEM_ATTACHE_RESP& answer) {
    Totem& card = ownCard(session, request.configid);
    hero::Hero& hero = session.role->ownHero(request.heroid);
    require(session.role->player.levelid >= globalValue(CARD_STAGE), ERR_STAGE_CLOSED);
    require(hero.star >= globalValue(CARD_STAR), ERR_STAR);
    require(!card.heroid && !hero.totemid);
    card.heroid = hero.id;
    hero.totemid = card.configid;
    answer.totem = withWearerRated(session, card);
});
static const Handler takeOff([](Session& session, const MSG_TOTEM_DETTACH_REQ& request,
                                MSG_TOTEM_DETTACH_RESP& answer) {
    Totem& card = ownCard(session, request.configid);
    hero::Hero& hero = session.role->ownHero(request.heroid);
    require(card.heroid == hero.id);
    card.heroid = hero.totemid = 0;
    session.role->changed(hero);
    answer.totem = card;
});
}  // namespace practice
