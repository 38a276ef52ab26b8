#pragma once
#include <array>
#include <functional>

#include "cache/owned.h"
#include "tables/common.h"

// The bag as screens list it. The lists are copies: the order of ItemCache stays as it is.
using Items = std::vector<ItemPtr>;

inline const TAB_Item& rowOf(const ItemPtr& item) { return *g_tab<TAB_Item>(item->configid); }
Items itemsWhere(const std::function<bool(const ItemPtr&)>& wanted);
Items unworn(int64_t buttonType);
Items itemsById(const std::vector<int64_t>& ids);  // leaves out ids that aren't in the bag
std::vector<int64_t> idsOf(const Items&);

// Sorts by the keys in turn, smaller ones first. Equal items are sorted by id, so that lists keep their order.
using ItemOrder = std::array<int64_t, 4>;
void sortItems(Items&, const std::function<ItemOrder(const ItemPtr&)>& keys);
ItemOrder bestRuneFirst(const ItemPtr&);
bool composable(const ItemPtr& shards);

int64_t goldOf(const std::vector<item::ItemCount>& cost);  // the last amount of gold in the list, or 0
std::vector<item::Award> awardsOf(const std::vector<item::ItemCount>&);
ItemPtr sampleItem(int64_t configid);  // for SAMPLE: one from the bag, or else a blank one
