// The six pulls of the summoning hall, and its points box.
#include "tables/summon.h"

#include "practice/rules.h"
#include "practice/rules/feats.h"
#include "practice/rules/vip.h"
#include "proto/chat.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace practice {

struct Pool {
    int chances[5];   // for heroes of one to five stars, in percent
    int64_t points;   // summon points for each pull
    int64_t way = 0;  // see the feat HeroSummoned
};

static constexpr Pool NORMAL = {{35, 35, 22, 7, 1}, 1, 1}, SENIOR = {{0, 0, 40, 50, 10}, 10},
                      FRIENDLY = {{45, 35, 16, 3, 1}, 0, 2}, SURE = {{0, 0, 0, 0, 100}, 0};

// Prices without scrolls. The rows of TAB_WildCatch have the time between two free pulls.
static constexpr int64_t ONE_IN_DIAMONDS = 220, EACH_OF_TEN_IN_DIAMONDS = 200, ONE_IN_FRIENDSHIP = 100,
                         SURE_IN_POINTS = 1000;
static constexpr int64_t NORMAL_ROW = 1, SENIOR_ROW = 5;

static int64_t drawHero(const Pool& pool, std::mt19937_64& random) {
    int star = 1;
    for (int luck = int(random() % 100); luck >= pool.chances[star - 1]; star++) luck -= pool.chances[star - 1];
    const auto heroes = g_tabSrc<TAB_Item>(
        [&](const TAB_Item& item) { return item.ItemType == IT_HERO_ITEM && item.HeroID && item.Star == star; });
    return heroes.empty() ? SUMMON_SCROLL : heroes[random() % heroes.size()]->id;
}

template <class Answer>
static void pull(Session& session, const Pool& pool, int64_t count, const Amounts& cost, Answer& answer) {
    Role& role = *session.role;
    require(int64_t(role.heroes.size()) + count <= role.player.hero_bag_max, ERR_HEROES_FULL);
    session.pay(cost);
    Amounts drawn;
    bool promised = &pool == &SENIOR && count == 10;  // ten senior pulls give at least one hero of five stars
    for (int64_t i = 0; i < count; i++) {
        drawn.push_back({drawHero(promised && i == 9 ? SURE : pool, session.world.random), 1});
        promised &= g_tab<TAB_Item>(drawn.back().id)->Star < 5;
    }
    answer.award = role.give(drawn);
    for (const List::Pair& hero : drawn)
        if (pool.way) role.did(HeroSummoned, 1, pool.way * 10 + g_tab<TAB_Item>(hero.id)->Star);
    for (const List::Pair& hero : drawn)
        if (g_tab<TAB_Item>(hero.id)->Star == 5)  // all players see it in the marquee
            session.world.push(chat::MSG_CHAT_RACE_LAMP_RESP{
                .content = role.player.name + "=" + std::to_string(hero.id), .configid = 1});
    role.give({{SUMMON_POINTS, pool.points * count}});
}

// A single pull is free after a certain time.
template <class Answer>
static void pullOne(Session& session, const Pool& pool, int64_t row, int64_t player::Player::*last, const Amounts& cost,
                    Answer& answer) {
    player::Player& player = session.role->player;
    const int64_t now = session.world.now();
    const bool free = now >= player.*last + g_tab<TAB_WildCatch>(row)->FreeGive;
    pull(session, pool, 1, free ? Amounts() : cost, answer);
    if (free) player.*last = now;
}

static const Handler one([](Session& session, const hero::MSG_HERO_NORMAL_CATCH_REQ&,
                            hero::MSG_HERO_NORMAL_CATCH_RESP& answer) {
    pullOne(session, NORMAL, NORMAL_ROW, &player::Player::normal_free_time, {{SUMMON_SCROLL, 1}}, answer);
});
static const Handler ten([](Session& session, const hero::MSG_HERO_NORMAL_CONTINUITY_REQ&,
                            hero::MSG_HERO_NORMAL_CONTINUITY_RESP& answer) {
    pull(session, NORMAL, 10, {{SUMMON_SCROLL, 10}}, answer);
});
static const Handler seniorOne([](Session& session, const hero::MSG_HERO_SENIOR_CATCH_REQ&,
                                  hero::MSG_HERO_SENIOR_CATCH_RESP& answer) {
    const bool scroll = session.role->held(SENIOR_SCROLL);
    pullOne(session, SENIOR, SENIOR_ROW, &player::Player::senior_free_time,
            scroll ? Amounts{{SENIOR_SCROLL, 1}} : Amounts{{DIAMONDS, ONE_IN_DIAMONDS}}, answer);
});
static const Handler seniorTen([](Session& session, const hero::MSG_HERO_CONTINUITY_CATCH_REQ&,
                                  hero::MSG_HERO_CONTINUITY_CATCH_RESP& answer) {
    const int64_t held = std::min<int64_t>(session.role->held(SENIOR_SCROLL), 10), scrolls = held < 2 ? 0 : held;
    pull(session, SENIOR, 10, {{SENIOR_SCROLL, scrolls}, {DIAMONDS, (10 - scrolls) * EACH_OF_TEN_IN_DIAMONDS}}, answer);
});
static const Handler friendOne([](Session& session, const hero::MSG_HERO_FRIEND_SINGLE_REQ&,
                                  hero::MSG_HERO_FRIEND_SINGLE_RESP& answer) {
    pull(session, FRIENDLY, 1, {{FRIENDSHIP, ONE_IN_FRIENDSHIP}}, answer);
});
static const Handler friendTen([](Session& session, const hero::MSG_HERO_FRIEND_CONTINUITY_REQ&,
                                  hero::MSG_HERO_FRIEND_CONTINUITY_RESP& answer) {
    pull(session, FRIENDLY, 10, {{FRIENDSHIP, 10 * ONE_IN_FRIENDSHIP}}, answer);
});
static const Handler pointsBox([](Session& session, const hero::MSG_HERO_ACCRUED_CATCH_REQ&,
                                  hero::MSG_HERO_ACCRUED_CATCH_RESP& answer) {
    require(vipLevel(session) >= globalValue(SUMMON_BOX_VIP), ERR_VIP_LEVEL);
    pull(session, SURE, 1, {{SUMMON_POINTS, SURE_IN_POINTS}}, answer);
});
}  // namespace practice
