// The gold harvest: three tiers, renewed at 0:00, 9:00 and 19:00.
#include "frame/time.h"
#include "practice/activity.h"
#include "tables/offer.h"
#include "tables/player.h"

namespace practice {
namespace {
struct Harvest {
    int64_t since = 0;                 // time of the renewal since which `taken` counts
    std::map<int64_t, int64_t> taken;  // by tier
    KEEP(since, taken)
};

const Kept<Harvest> harvest("gold");

int64_t& takenOf(Session& session, int64_t tier) {
    const Date now = g_FormatUnixTime2Date(session.now());
    const int hour = now.hour >= 19 ? 19 : now.hour >= 9 ? 9 : 0;
    const int64_t renewal = g_getAppointTimestamp(0, 0, hour, now.day, now.month, now.year);
    if (harvest(session).since != renewal) harvest(session) = {renewal};
    return harvest(session).taken[tier];
}

// Rises with the level, and by 5% for each VIP level.
int64_t goldOf(const Session& session, const TAB_Gold& tier) {
    const player::Player& player = session.role->player;
    return tier.Profit * (100 + 10 * player.lv) * (20 + g_getPlayerVipLevel(player.vipexp)) / 20;
}

const Handler state([](Session& session, const activity::MSG_ACTIVITY_GOLD_REQ&,
                       activity::MSG_ACTIVITY_GOLD_RESP& answer) {
    for (const TAB_Gold& tier : g_tabSrc<TAB_Gold>())
        answer.list.push_back(
            {.id = tier.id, .count = tier.Time - takenOf(session, tier.id), .goldnum = goldOf(session, tier)});
});
const Handler take([](Session& session, const activity::MSG_ACTIVITY_GETGOLD_REQ& request,
                      activity::MSG_ACTIVITY_GETGOLD_RESP& answer) {
    const auto tier = g_tab<TAB_Gold>(request.id);
    require(tier);
    answer.id = tier->id;
    answer.count = tier->Time - ++takenOf(session, tier->id);
    require(answer.count >= 0, ERR_SOLD_OUT);
    if (tier->u_Consume.size()) session.pay({{tier->u_Consume[0], tier->u_Consume[1]}});
    answer.award = session.give({{GOLD, goldOf(session, *tier)}});
    session.role->did(HARVEST_GOLD);
});
}  // namespace
}  // namespace practice
