// The packs that are offered for a while when a goal of TAB_GiftPop has been reached in play.
#include "practice/rules/limited_packs.h"

#include "cache/purchase.h"
#include "frame/durations.h"
#include "practice/rules.h"
#include "tables/offer.h"

using namespace recharge;

namespace practice {
namespace {
constexpr int64_t FIRST_GIFT = 60000, SUMMONS_A_PACK = 100;
enum Trigger : int64_t { Stars = 1, Stage = 2, Level = 3, Floor = 4, Summons = 6 };  // the column `Type`
enum Update : int64_t { PackBought, PacksAdded };

struct Offered {
    int64_t end = 0, bought = 0;
    KEEP(end, bought)
};

const Kept<std::map<int64_t, Offered>> offered("limited packs");  // by popid; each is offered once

struct Standing {
    std::map<int64_t, int64_t> before;  // progress after the last change, by trigger
};

int64_t standingOf(const Role& role, int64_t trigger) {
    if (trigger == Stage) return role.player.levelid;
    if (trigger == Level) return role.player.lv;
    if (trigger == Floor) return role.player.tower_process;
    if (trigger == Summons) return progressOf(role, SeniorSummon) / SUMMONS_A_PACK;
    int64_t stars = 0;
    for (const hero::Hero& hero : role.heroes) stars = std::max(stars, hero.star);
    return stars;
}

std::vector<int64_t> triggersOf(const Deed& deed) {
    if (deed.goal == Won) return {Stage, Floor};
    if (deed.goal == SeniorSummon) return {Summons};
    if (deed.goal == Paid) return {Stars};
    if (deed.goal == Gained && deed.subject == PLAYER_EXPERIENCE) return {Level};
    return {};
}

// Packs for stages are sold for diamonds, up to twice. All others are sold for money, once.
Gift packOf(const TAB_GiftPop& row, const Offered& offer) {
    const bool forDiamonds = row.Type == Stage;
    const int64_t giftid = FIRST_GIFT + row.id;
    return {.product = practiceProduct + "pack" + std::to_string(giftid),
            .costtype = forDiamonds ? 2 : 1,
            .costnum = forDiamonds ? "680" : "30",
            .giftid = giftid,
            .buycount = offer.bought,
            .buymax = forDiamonds ? 2 : 1,
            .surplustime = offer.end,
            .icon = row.Type,
            .title = std::string(row.s_Title),
            .describe = "限时特惠，错过不再有",
            .currency = "cny",
            .popid = row.id,
            .rechargeproduct = std::to_string(giftid),
            .commodityid = std::to_string(giftid),
            .poptitle = std::string(row.s_Title),
            .award = {forDiamonds ? ObjNum{.objid = SUMMON_SCROLL, .num = 10} : ObjNum{.objid = DIAMONDS, .num = 300},
                      {.objid = SENIOR_SCROLL, .num = 5},
                      {.objid = BREAK_STONE, .num = 500},
                      {.objid = GOLD, .num = 500000}},
            .rechargetype = row.RechargeType};
}

Gift offer(Session& session, const TAB_GiftPop& row) {
    return packOf(row, offered(session)[row.id] = {session.now() + row.KeepTime * HOUR});
}

void offerWhatWasPassed(Session& session, int64_t trigger) {
    auto& before = session.remembered<Standing>().before;
    if (!before.count(trigger)) return;
    const int64_t now = standingOf(*session.role, trigger);
    std::vector<Gift> fresh;
    for (const TAB_GiftPop& row : g_tabSrc<TAB_GiftPop>())
        if (row.Type == trigger && before[trigger] < row.Parameter && row.Parameter <= now &&
            !offered(session).count(row.id))
            fresh.push_back(offer(session, row));
    if (fresh.empty()) return;
    session.pushAfterAnswer(
        MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{.optype = PacksAdded, .rechargetype = LIMITED_PACK, .giftlist = fresh});
}

void noteStanding(Session& session) {
    for (const int64_t trigger : {Stars, Stage, Level, Floor, Summons})
        session.remembered<Standing>().before[trigger] = standingOf(*session.role, trigger);
}
}  // namespace

std::vector<Gift> limitedPacks(Session& session) {
    std::vector<Gift> packs;
    for (const auto& [popid, offer] : offered(session))
        if (const Gift pack = packOf(*g_tab<TAB_GiftPop>(popid), offer);
            session.now() < offer.end && pack.buycount < pack.buymax)
            packs.push_back(pack);
    return packs;
}

void countLimitedPack(Session& session, const Gift& pack) {
    offered(session)[pack.popid].bought++;
    session.push(MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{
        .optype = PackBought, .rechargetype = LIMITED_PACK, .giftid = pack.giftid});
}

static const On changed(Changed, noteStanding);
static const On entered(Tick, [](Session& session) {
    if (session.remembered<Standing>().before.empty()) noteStanding(session);
});
static const OnDeed reached([](Session& session, const Deed& deed) {
    for (const int64_t trigger : triggersOf(deed)) offerWhatWasPassed(session, trigger);
});
static const On veteran(Veteran, [](Session& session) {
    constexpr int64_t THIRTEEN_STARS = 9, STAGE_360 = 18, LEVEL_128 = 25;
    for (const int64_t popid : {THIRTEEN_STARS, STAGE_360, LEVEL_128}) offer(session, *g_tab<TAB_GiftPop>(popid));
});
static const Handler list([](Session& session, const MSG_RECHARGE_LIMITGIFTPACK_REQ&,
                             MSG_RECHARGE_LIMITGIFTPACK_RESP& answer) { answer.giftlist = limitedPacks(session); });
}  // namespace practice
