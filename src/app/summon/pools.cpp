#include "app/summon/pools.h"

#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/rich_text.h"
#include "tables/common.h"

RowOf<TAB_WildCatch> poolRow(int64_t pool, bool ten) {
    std::vector<const TAB_WildCatch*> rows;
    for (const TAB_WildCatch& row : g_tabSrc<TAB_WildCatch>()) rows.push_back(&row);
    std::stable_sort(rows.begin(), rows.end(), g_sort_table_min(&TAB_WildCatch::Sort));
    const auto place = size_t(2 * (pool - 1) + ten);
    return g_tab<TAB_WildCatch>(place < rows.size() ? rows[place]->id : -1);
}

int64_t poolItem(int64_t pool) {
    return pool == NormalPool ? SUMMON_SCROLL : pool == SeniorPool ? SENIOR_SCROLL : FRIENDSHIP;
}

List::Pair pullPrice(int64_t pool, bool ten, int64_t leastScrolls) {
    const auto row = poolRow(pool, ten);
    if (pool == SeniorPool && heldOf(poolItem(pool)) < leastScrolls)
        return {DIAMONDS, int64_t(row->u_Instead[1]) * (ten ? 10 : 1)};
    return {poolItem(pool), row->u_ItemId[1]};
}

void drawAgainCost(Node& panel, int64_t pool, bool ten) {
    const auto [item, needed] = pullPrice(pool, ten);
    panel["Image_cost_icon"].setPicture({"res/icon/Item/item_", item, ".png"});
    Node& number = panel["Text_num"];
    follow(
        number, [item = item] { return heldOf(item); },
        [&number, needed = needed](int64_t held) {
            if (held < needed)
                setRich(number, g_getStrById(2184 /*%s/%s*/, {g_getBigNumString(held), needed}));
            else
                number.setText({g_getBigNumString(held), "/", needed});
        });
}

void pullAgain(bool ten) {
    if (SummonHall* hall = g_manager->find<SummonHall>("UICall")) {
        if (ten)
            hall->callTen();
        else
            hall->callOne();
    }
}
