// The dimension summon: crystals, cards and the exchange of heroes.
#include <utility>

#include "cache/hero_exchange.h"
#include "cache/roster.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "proto/prophet.h"
#include "tables/common.h"
#include "tables/hero.h"

namespace practice {
static constexpr int64_t ERR_NO_OTHER_HERO = 3401, ERR_NO_EXCHANGE = 3402;
static constexpr uint64_t CRYSTALS = 4, RARE_IN_100 = 30;

// The hero that `ready_prophet_heroid` would turn into; 0 if no exchange is pending.
static const Kept<int64_t> waiting("hero exchange");

static std::vector<item::Award> summon(Session& session, const std::vector<int64_t>& crystals) {
    Role& role = *session.role;
    std::mt19937_64& random = session.world.random;
    const auto count = int64_t(crystals.size());
    require(int64_t(role.heroes.size()) + count <= role.player.hero_bag_max, ERR_HEROES_FULL);
    Amounts won;
    for (const int64_t id : crystals) {
        const auto crystal = g_tab<TAB_ProphetCrystal>(id);
        const auto prizes = (random() % 100 < RARE_IN_100 ? crystal->u_ShowItem1 : crystal->u_ShowItem2).pairs();
        require(!prizes.empty());
        won.push_back(prizes[random() % prizes.size()]);
    }
    won.push_back({EXCHANGE_COIN, 5 * count});
    won.push_back({HERO_COIN, 100 * count});
    return role.give(won);
}

static void endExchange(Session& session) {
    Role& role = *session.role;
    waiting(session) = 0;
    if (hero::Hero* held = role.hero(std::exchange(role.player.ready_prophet_heroid, 0))) {
        held->lock = 0;
        role.changed(*held);
    }
}

static const Handler byCrystal([](Session& session, const prophet::MSG_PROPHET_CRYSTAL_REQ& request,
                                  prophet::MSG_PROPHET_CRYSTAL_RESP& answer) {
    session.pay({{SUMMON_CRYSTAL, 1}});
    answer.award = summon(session, {request.configid});
});
// Card number n gives n summons, each from a random crystal.
static const Handler byCard([](Session& session, const prophet::MSG_PROPHET_CARDS_REQ& request,
                               prophet::MSG_PROPHET_CARDS_RESP& answer) {
    const auto card = g_tab<TAB_ProphetCards>(request.configid);
    require(card);
    session.pay({{g_tab<TAB_ProphetCards>(1)->u_Demand[0], card->u_Demand[1]}});
    std::vector<int64_t> crystals(size_t(card->id));
    for (int64_t& crystal : crystals) crystal = int64_t(session.world.random() % CRYSTALS) + 1;
    answer.award = summon(session, crystals);
    session.role->did(DimensionSummon, card->id);
});

static const Handler state([](Session& session, const prophet::MSG_PROPHET_INIT_REQ&,
                              prophet::MSG_PROPHET_INIT_RESP& answer) {
    if (const hero::Hero* held = session.role->hero(session.role->player.ready_prophet_heroid))
        answer = {.heroid = waiting(session), .star = held->star, .lv = held->lv};
});
// A new exchange replaces a pending one.
static const Handler offer([](Session& session, const prophet::MSG_PROPHET_EXCHANGE_REQ& request,
                              prophet::MSG_PROPHET_EXCHANGE_RESP& answer) {
    Role& role = *session.role;
    endExchange(session);
    hero::Hero& offered = role.ownHero(request.heroid);
    require(isExchangeable(offered) && exchangeRow(offered));
    require(!offered.lock, ERR_HERO_LOCKED);
    require(!inTower(role, offered.id), ERR_IN_TOWER);
    const auto others = g_tabSrc<TAB_Hero>([&](const TAB_Hero& row) {
        return row.id != offered.configid && row.HeroRace == campOf(offered) && row.InitialStar == offered.star &&
               g_tab<TAB_Item>(row.id)->HeroID == row.id;
    });
    require(!others.empty(), ERR_NO_OTHER_HERO);
    const List cost = exchangeRow(offered)->u_Demand;
    session.pay({{cost[0], cost[1]}});
    answer.heroid = waiting(session) = others[session.world.random() % others.size()]->id;
    role.player.ready_prophet_heroid = offered.id;
    offered.lock = HELD_BY_EXCHANGE;
    role.changed(offered);
});
static const Handler keep([](Session& session, const prophet::MSG_PROPHET_EXCHANGE_SURE_REQ&,
                             prophet::MSG_PROPHET_EXCHANGE_SURE_RESP& answer) {
    Role& role = *session.role;
    require(waiting(session), ERR_NO_EXCHANGE);
    const hero::Hero old = role.ownHero(role.player.ready_prophet_heroid);
    require(isExchangeable(old), ERR_STAR);
    hero::Hero made = makeHero(waiting(session), old.star, old.lv);
    endExchange(session);
    useUp(session, old.id);
    answer.heroid = role.add(std::move(made)).id;
});
static const Handler cancel([](Session& session, const prophet::MSG_PROPHET_EXCHANGE_CANCEL_REQ&,
                               prophet::MSG_PROPHET_EXCHANGE_CANCEL_RESP&) {
    require(waiting(session), ERR_NO_EXCHANGE);
    endExchange(session);
});
}  // namespace practice
