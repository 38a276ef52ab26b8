#include "app/bag/bag_widgets.h"

#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/icon.h"

void drawShards(Node& cell, const ItemPtr& shards) {
    const int64_t needed = rowOf(shards).u_ComposeID[1];
    showIcon(cell["Panel_heroitem"], itemIcon(shards->configid));
    follow(
        cell["Text_heroshards_num"], [shards] { return shards->count; },
        [&cell, needed](int64_t count) {
            const std::string held = g_getBigNumString(count);
            cell["Text_heroshards_num"].setText(needed ? Words{held, "/", needed} : Words(held));
            cell["LoadingBar_num"].setPercent(std::min(percentOf(count, needed), 100.));
        });
}

std::set<int64_t> ticked(Node& around, const char* prefix, int64_t first, int64_t last) {
    std::set<int64_t> numbers;
    for (int64_t number = first; number <= last; number++)
        if (around[{prefix, number}].checked()) numbers.insert(number);
    return numbers;
}
