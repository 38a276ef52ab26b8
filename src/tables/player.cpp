#include "tables/player.h"

#include <algorithm>

RowOf<TAB_Vip> g_getVipData(int64_t VIPType, int64_t param) {
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (row.VIPType == VIPType && row.param == param) return RowOf<TAB_Vip>(&row);
    return g_tab<TAB_Vip>(-1);
}

int64_t g_getVipCount(int64_t VIPType, int64_t vip) {
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (row.VIPType == VIPType && row.param == vip && row.Type != 2) return row.u_Configure[0];  // 2: bought extras
    return 0;
}

int64_t allowanceOf(FixedAllowance row) { return g_tab<TAB_Vip>(row)->u_Configure[0]; }

int64_t purchasePrice(int64_t kind, int64_t purchasesMade) {
    const List prices = g_tab<TAB_PurchaseTimes>(kind)->u_Price;
    if (!prices.size()) return 0;
    return prices[std::min(size_t(std::max<int64_t>(purchasesMade, 0)), prices.size() - 1)];
}

int64_t g_getPlayerVipLevel(int64_t vipexp) {
    int64_t level = 0;
    for (const TAB_VipPrivilege& row : g_tabSrc<TAB_VipPrivilege>())
        if (row.VipExp <= vipexp) level = row.Vip;
    return level;
}
