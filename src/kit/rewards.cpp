#include "kit/rewards.h"

#include <algorithm>

#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/drop.h"

// Equipment, fragments and heroes show the stars that they come with.
static bool hasStars(const TAB_Item& item) {
    return item.ButtonType == BT_EQUIP || item.ButtonType == BT_FRAGMENT || item.ItemType == IT_STAND_IN ||
           item.ItemType == IT_HERO_ITEM;
}

void showRewards(Node& list, std::vector<item::Award> rewards, MarkReward mark) {
    for (item::Award& award : rewards)
        if (const auto item = g_tab<TAB_Item>(award.configid); award.star <= 0 && hasStars(*item))
            award.star = item->Star;
    list.fill(std::move(rewards), [mark = std::move(mark)](Node& cell, const item::Award& award, int index) {
        const auto item = g_tab<TAB_Item>(award.configid);
        Node* const slot = cell.find("Panel_item");
        (slot ? *slot : cell).clear();
        if (Node* name = cell.find("Text_name")) name->setText(item->s_Name);  // no colour: the frame shows the quality
        cell.onTap(nullptr);
        if (!item) return;
        if (slot && slot->arrangement().width > 0 && slot->arrangement().width < 120)
            showIcon(*slot, itemIcon(award));
        else
            (slot ? *slot : cell).add(itemIcon(award));
        g_showItemTips(cell, award.configid);
        if (mark) mark(cell, award, index);
    });
}

std::vector<item::Award> rewardsOf(const Value& args) {
    const Value& list = args.has("award") ? args["award"] : args;
    if (list.is(Value::Kind::Object)) return *list.to<std::vector<item::Award>>();
    std::vector<item::Award> rewards;
    for (const Value& entry : list.items())
        rewards.push_back({.id = entry["id"].toInt(),
                           .configid = entry["configid"].toInt(),
                           .count = entry["count"].toInt(),
                           .star = entry["star"].toInt(-1),
                           .lv = entry["lv"].toInt()});
    return rewards;
}

std::vector<item::Award> summed(const std::vector<item::Award>& rewards) {
    std::vector<item::Award> sums;
    for (const item::Award& award : rewards) {
        const auto same =
            std::find_if(sums.begin(), sums.end(), [&](auto& sum) { return sum.configid == award.configid; });
        if (same == sums.end() || hasStars(*g_tab<TAB_Item>(award.configid)))
            sums.push_back(award);
        else
            same->count += award.count;
    }
    return sums;
}

std::vector<item::Award> dropRewards(int64_t dropId) {
    std::vector<item::Award> rewards;
    for (const List::Pair& one : g_getRewardByDropId(dropId))
        rewards.push_back({.configid = one.id, .count = one.count});
    return rewards;
}
