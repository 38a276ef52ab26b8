// The lucky wheel. Each mode has eight goods. Rare ones can be won only once until the next refresh.
#include "frame/numbers.h"
#include "practice/calendar.h"
#include "practice/people.h"
#include "practice/rules.h"
#include "practice/rules/vip.h"
#include "proto/turntable.h"
#include "tables/city.h"
#include "tables/global_value.h"

using namespace turntable;

namespace practice {
namespace {
constexpr int64_t POINTS_A_DRAW = 10, FULL_SCORE = 1000, FREE_EVERY = 3 * HOUR;
constexpr int64_t PRAYERS_A_DRAW[] = {10, 60};  // by mode
constexpr int64_t ORDINARY = 1;                 // the mode of the ordinary wheel
constexpr size_t LOG_LINES = 20;

// The possible goods of a slot, and its chance in percent. TAB_Turnbox shows the player these chances.
struct Slot {
    int64_t weight;
    Amounts choices;
    bool rare = false;
};

const std::vector<Slot>& slotsOf(int64_t mode) {
    static const std::vector<Slot> ordinary = {{15, {{GOLD, 5000}, {GOLD, 8000}}},
                                               {10, {{BREAK_STONE, 20}, {BREAK_STONE, 30}}},
                                               {10, {{6011407, 5}, {6024406, 5}}, true},
                                               {20, {{HERO_EXP, 2000}, {HERO_EXP, 3000}}},
                                               {10, {{SUMMON_SCROLL, 1}}},
                                               {15, {{GOLD, 15000}, {GOLD, 20000}}},
                                               {10, {{BREAK_STONE, 50}, {BREAK_STONE, 80}}},
                                               {10, {{SUMMON_SCROLL, 2}, {SUMMON_SCROLL, 3}}}};
    static const std::vector<Slot> high = {{10, {{DIAMONDS, 100}, {DIAMONDS, 150}}},
                                           {15, {{1032, 5}, {1032, 10}}},
                                           {15, {{6022514, 10}, {6022516, 10}}, true},
                                           {10, {{SENIOR_SCROLL, 1}}},
                                           {15, {{SUMMON_CRYSTAL, 1}}},
                                           {10, {{DIAMONDS, 200}, {DIAMONDS, 300}}},
                                           {15, {{6011512, 10}, {6011513, 10}}, true},
                                           {10, {{SENIOR_SCROLL, 2}, {SENIOR_SCROLL, 3}}}};
    return mode == ORDINARY ? ordinary : high;
}

const Kept<std::map<int64_t, turntable::Table>> wheels("wheels");  // by mode

void stock(Session& session, turntable::Table& wheel) {
    wheel.rewardlist.clear();
    for (const Slot& slot : slotsOf(wheel.ttype)) {
        const auto [item, count] = slot.choices[session.role->random() % slot.choices.size()];
        wheel.rewardlist.push_back(
            {.itemid = item, .count = count, .ttype = wheel.ttype, .pos = int64_t(wheel.rewardlist.size()) + 1});
    }
}

turntable::Table& wheelOf(Session& session, int64_t mode) {
    require(mode == 1 || mode == 2);
    turntable::Table& wheel = wheels(session)[mode];
    if (!wheel.ttype) {
        wheel = {.ttype = mode, .refreshcost = 50 * mode};
        stock(session, wheel);
        const auto& others = people(session.serverid);
        for (size_t i = 0; i < std::min<size_t>(4, others.size()); i++) {
            const Reward& won = wheel.rewardlist[i * 2];
            wheel.loglist.push_back({.configid = won.itemid,
                                     .num = won.count,
                                     .name = others[(i * 7 + size_t(mode)) % others.size()].name});
        }
    }
    wheel.free = wheel.refreshtime <= session.now();
    return wheel;
}

Reward& draw(Session& session, turntable::Table& wheel) {
    const auto weightOf = [&](const Reward& goods) {
        return goods.black ? 0 : slotsOf(wheel.ttype)[size_t(goods.pos - 1)].weight;
    };
    int64_t total = 0;
    for (const Reward& goods : wheel.rewardlist) total += weightOf(goods);
    int64_t lot = int64_t(session.role->random() % uint64_t(total));
    for (Reward& goods : wheel.rewardlist)
        if ((lot -= weightOf(goods)) < 0) return goods;
    return wheel.rewardlist.front();
}
}  // namespace

static const Handler wheelInfo([](Session& session, const MSG_TURNTABLE_GETINFO_REQ&,
                                  MSG_TURNTABLE_GETINFO_RESP& answer) {
    for (const int64_t mode : {1, 2}) answer.tablelist.push_back(wheelOf(session, mode));
});
static const Handler spin([](Session& session, const MSG_TURNTABLE_RURN_REQ& request, MSG_TURNTABLE_RURN_RESP& answer) {
    turntable::Table& wheel = wheelOf(session, request.ttype);
    const bool multi = request.count != 1;
    const List terms = g_tab<TAB_Turnbox>(request.ttype)->u_ItemNum[multi];
    require(request.count == terms[0] && (!multi || vipLevel(session) >= globalValue(WHEEL_MULTI_VIP)));
    session.pay({{terms[1], terms[2]}});
    for (int64_t i = 0; i < request.count; i++) {
        Reward& won = draw(session, wheel);
        won.black = slotsOf(wheel.ttype)[size_t(won.pos - 1)].rare;
        answer.pos.push_back(won.pos);
        for (item::Award& award : session.give({{won.itemid, won.count}})) answer.award.push_back(std::move(award));
        wheel.loglist.push_back({.configid = won.itemid, .num = won.count, .name = session.role->player.name});
        if (wheel.loglist.size() > LOG_LINES) wheel.loglist.erase(wheel.loglist.begin());
    }
    for (item::Award& award : session.give({{PRAYERS, PRAYERS_A_DRAW[request.ttype - 1] * request.count}}))
        answer.award.push_back(std::move(award));
    wheel.boxscore += POINTS_A_DRAW * request.count;
    if (request.ttype == ORDINARY) session.role->did(TreasureHunt, request.count);
    answer.ttype = request.ttype;
    answer.table = wheel;
});
static const Handler refresh([](Session& session, const MSG_TURNTABLE_RESET_REQ& request,
                                MSG_TURNTABLE_RESET_RESP& answer) {
    turntable::Table& wheel = wheelOf(session, request.ttype);
    if (wheel.free) {
        wheel.free = 0;
        wheel.refreshtime = session.now() + FREE_EVERY;
    } else {
        session.pay({{DIAMONDS, wheel.refreshcost}});
    }
    stock(session, wheel);
    answer.ttype = request.ttype;
    answer.table = wheel;
});
// After the last box the points start again.
static const Handler openBox([](Session& session, const MSG_TURNTABLE_GETBOXREWARD_REQ& request,
                                MSG_TURNTABLE_GETBOXREWARD_RESP& answer) {
    turntable::Table& wheel = wheelOf(session, request.ttype);
    const auto boxes = g_tab<TAB_Turnbox>(request.ttype)->u_PointReward.pairs();
    const auto [points, drop] = boxes[size_t(counted(request.boxpos, int64_t(boxes.size())) - 1)];
    require(wheel.boxscore >= points && !g_isFinishByIndex(wheel.boxmark, request.boxpos));
    wheel.boxmark |= int64_t(1) << (request.boxpos - 1);
    if (wheel.boxmark == (int64_t(1) << boxes.size()) - 1) {
        wheel.boxmark = 0;
        wheel.boxscore -= FULL_SCORE;
    }
    answer.award = session.giveDrop(drop);
    answer.ttype = request.ttype;
    answer.boxmark = wheel.boxmark;
    answer.score = wheel.boxscore;
});
}  // namespace practice
