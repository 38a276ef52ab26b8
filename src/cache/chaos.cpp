#include "cache/chaos.h"

#include <algorithm>

#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "frame/time.h"
#include "tables/player.h"

int64_t packBonus(Privilege privilege) { return g_getVipData(privilege, RechargeState::PRIVILEGE)->u_Configure[0]; }

int64_t chaosAllowance(Privilege privilege, int64_t vip, bool hasPack) {
    return g_getVipCount(privilege, vip) + (hasPack ? packBonus(privilege) : 0);
}

int64_t chaosAllowance(Privilege privilege) {
    return chaosAllowance(privilege, g_player.vipLv, RechargeCache->chaosVip);
}

Attempts chaosAttempts() {
    const int64_t bought = g_player.chaos_buy_count;
    return {g_player.chaos_free_count, chaosAllowance(BOUGHT_CHAOS_ATTEMPTS) - bought, bought, CHAOS_PRICES};
}

bool isRealmOpen(const TAB_ChaosType& realm, int64_t time) {
    const int64_t today = g_FormatUnixTime2Date(time).weekday;
    return std::any_of(realm.u_Day.begin(), realm.u_Day.end(), [today](int64_t day) { return day == today; });
}

std::vector<const TAB_ChaosLevel*> floorsOfRealm(int64_t race) {
    return g_tabSrc<TAB_ChaosLevel>([race](const TAB_ChaosLevel& floor) { return floor.Race == race; });
}
