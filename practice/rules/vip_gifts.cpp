// The VIP gifts: a daily one for owners of the small month card, and a cheap weekly one for each VIP level.
#include "practice/activity.h"
#include "practice/rules/vip.h"
#include "proto/recharge.h"
#include "tables/player.h"

using namespace recharge;

namespace practice {
namespace {
constexpr int64_t DAILY = 0, WEEKLY = 1;

struct VipGifts {
    int64_t takenToday = 0;
    std::set<int64_t> boughtThisWeek;  // levels
    KEEP(takenToday, boughtThisWeek)
};

const Kept<VipGifts> gifts("vip gifts");

Amounts dailyGift(int64_t level) { return {{DIAMONDS, 10 * (level + 1)}, {GOLD, 10000 * (level + 1)}}; }

Amounts weeklyGift(int64_t level) {
    return {{SENIOR_SCROLL, level + 1}, {BREAK_STONE, 100 * (level + 1)}, {HERO_EXP, 20000 * (level + 1)}};
}

VipGift giftOf(int64_t level, bool done, const Amounts& contents) {
    VipGift gift{.vipid = level, .status = done, .giftid = level};
    for (const List::Pair& one : contents) gift.award.push_back({.objid = one.id, .num = one.count});
    return gift;
}
}  // namespace

static const On newDay(NewDay, [](Session& session) { gifts(session).takenToday = 0; });
static const On newWeek(NewWeek, [](Session& session) { gifts(session).boughtThisWeek.clear(); });

static const Handler list([](Session& session, const MSG_RECHARGE_VIPGIFT_REQ&, MSG_RECHARGE_VIPGIFT_RESP& answer) {
    const VipGifts& own = gifts(session);
    answer.vipexp = session.role->player.vipexp;
    for (const TAB_VipPrivilege& row : g_tabSrc<TAB_VipPrivilege>()) {
        answer.vipgiftlist.push_back(giftOf(row.Vip, own.takenToday, dailyGift(row.Vip)));
        answer.weekgiftlist.push_back(giftOf(row.Vip, own.boughtThisWeek.count(row.Vip), weeklyGift(row.Vip)));
    }
});

static const Handler take([](Session& session, const MSG_RECHARGE_GETVIPGIFT_REQ& request,
                             MSG_RECHARGE_GETVIPGIFT_RESP& answer) {
    const int64_t level = request.vipid;
    require(level >= 0 && level <= vipLevel(session), ERR_VIP_LEVEL);
    VipGifts& own = gifts(session);
    if (request.gifttype == DAILY) {
        require(session.now() <= session.role->player.vipcardlow, ERR_NOT_REACHED);
        require(own.takenToday++ == 0, ERR_CLAIMED);
    } else {
        require(request.gifttype == WEEKLY);
        require(own.boughtThisWeek.insert(level).second, ERR_SOLD_OUT);
        const List price = g_tab<TAB_VipPrivilege>(level + 1)->u_WeekGiftsCost;
        session.pay({{price[0], price[1]}});
    }
    answer.gifttype = request.gifttype;
    answer.vipid = level;
    answer.status = 1;
    answer.award = session.give(request.gifttype == DAILY ? dailyGift(level) : weeklyGift(level));
});

static const Handler showBadge([](Session& session, const player::MSG_PLAYER_SHOW_VIP_REQ& request) {
    session.role->player.showvip = request.show == 1;
});
}  // namespace practice
