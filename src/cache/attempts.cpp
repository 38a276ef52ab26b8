#include "cache/attempts.h"

#include <algorithm>

#include "tables/player.h"

int64_t Attempts::price(int64_t count) const {
    const auto listed = int64_t(g_tab<TAB_PurchaseTimes>(priceRow)->u_Price.size());
    int64_t sum = 0;
    for (int64_t next = std::max<int64_t>(priceStep, 0); count > 0 && next < listed; next++, count--)
        sum += purchasePrice(priceRow, next);
    return sum + std::max<int64_t>(count, 0) * purchasePrice(priceRow, listed);
}
