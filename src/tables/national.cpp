#include "tables/national.h"

static bool holds(const List& range, int64_t number) {
    return int64_t(range[0]) <= number && number <= int64_t(range[1]);
}

int64_t tierOfScore(int64_t score) {
    int64_t tier = 0;
    for (const TAB_NationalArena& row : g_tabSrc<TAB_NationalArena>()) {
        tier = row.id;
        if (holds(row.u_RankLv, score)) break;
    }
    return tier;
}

RowOf<TAB_NationalReward> bandOfPercentage(int64_t percentage) {
    for (const TAB_NationalReward& row : g_tabSrc<TAB_NationalReward>())
        if (holds(row.u_Exceed, percentage)) return g_tab<TAB_NationalReward>(row.id);
    return g_tab<TAB_NationalReward>(0);
}
