#include "cache/bag.h"

#include <algorithm>

#include "cache/ItemCache.h"

Items itemsWhere(const std::function<bool(const ItemPtr&)>& wanted) {
    Items found;
    std::copy_if(ItemCache->itemInfo.begin(), ItemCache->itemInfo.end(), std::back_inserter(found), wanted);
    return found;
}

Items unworn(int64_t buttonType) {
    return itemsWhere([=](const ItemPtr& item) { return item->heroid == 0 && rowOf(item).ButtonType == buttonType; });
}

Items itemsById(const std::vector<int64_t>& ids) {
    Items found;
    for (const int64_t id : ids)
        if (ItemPtr item = ItemCache->getItemInfo(id)) found.push_back(std::move(item));
    return found;
}

std::vector<int64_t> idsOf(const Items& items) {
    std::vector<int64_t> ids;
    for (const ItemPtr& item : items) ids.push_back(item->id);
    return ids;
}

void sortItems(Items& items, const std::function<ItemOrder(const ItemPtr&)>& keys) {
    std::vector<std::tuple<ItemOrder, int64_t, ItemPtr>> keyed;
    for (const ItemPtr& item : items) keyed.emplace_back(keys(item), item->id, item);
    std::sort(keyed.begin(), keyed.end());
    for (size_t i = 0; i < items.size(); i++) items[i] = std::get<ItemPtr>(keyed[i]);
}

ItemOrder bestRuneFirst(const ItemPtr& rune) { return {-rowOf(rune).Quality, -rune->refinelv, -rune->score}; }
bool composable(const ItemPtr& shards) { return ItemCache->reddotPieceCompose(shards->id); }

int64_t goldOf(const std::vector<item::ItemCount>& cost) {
    int64_t gold = 0;
    for (const item::ItemCount& line : cost)
        if (line.itemid == GOLD) gold = line.count;
    return gold;
}

std::vector<item::Award> awardsOf(const std::vector<item::ItemCount>& lines) {
    std::vector<item::Award> awards;
    for (const item::ItemCount& line : lines) awards.push_back({.configid = line.itemid, .count = line.count});
    return awards;
}

ItemPtr sampleItem(int64_t configid) {
    const ItemPtr held = ItemCache->getItemInfoByConfigid(configid);
    return held ? held : std::make_shared<item::Item>(item::Item{.configid = configid, .count = 1});
}
