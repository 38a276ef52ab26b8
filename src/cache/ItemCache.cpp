#include "cache/ItemCache.h"

#include <algorithm>

#include "cache/GuildCache.h"
#include "cache/HeroCache.h"
#include "cache/balance.h"
#include "cache/held.h"
#include "cache/player.h"
#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/treasure.h"

Module<ItemState> ItemCache;

ItemState::ItemState() {
    on([this](const item::MSG_ITEM_BAG_RESP& answer) {
        itemInfo.clear();
        _byId.clear();
        _counts.clear();
        put(answer.item);
    });
    on([this](const item::MSG_ITEM_CREATE_RESP& push) { put(push.item); });
    on([this](const item::MSG_ITEM_UPDATE_RESP& push) { put(push.item); });
    on([this](const item::MSG_ITEM_DELETE_RESP& push) { remove(push.itemid); });
}

// Changes known items in place, because screens keep pointers to them.
void ItemState::put(const std::vector<item::Item>& items) {
    for (const item::Item& from : items) {
        ItemPtr& known = _byId[from.id];
        if (known) {
            const int64_t score = from.score ? from.score : known->score;  // updates don't contain it
            _counts[known->configid] -= known->count;
            *known = from;
            known->score = score;
        } else {
            known = std::make_shared<item::Item>(from);
            itemInfo.push_back(known);
        }
        _counts[from.configid] += from.count;
    }
    changed();
}

void ItemState::remove(const std::vector<int64_t>& ids) {
    for (const int64_t id : ids) {
        const auto found = _byId.find(id);
        if (found == _byId.end()) continue;
        _counts[found->second->configid] -= found->second->count;
        itemInfo.erase(std::find(itemInfo.begin(), itemInfo.end(), found->second));
        _byId.erase(found);
    }
    changed();
}

void ItemState::changed() { _freeKnown = false; }

ItemPtr ItemState::getItemInfo(int64_t id) const {
    const auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

ItemPtr ItemState::getItemInfoByConfigid(int64_t configid) const {
    for (const ItemPtr& held : itemInfo)
        if (held->configid == configid) return held;
    return nullptr;
}

static int64_t balance(int64_t type) {
    constexpr int64_t GUILD_ENLIVEN = 8012;
    if (type == GUILD_EXP) return GuildCache->myGuildData.exp;
    if (type == GUILD_ENLIVEN) return GuildCache->myGuildData.enliven;
    const auto held = balanceOf(type);
    return held ? g_player.*held : 0;
}

int64_t ItemState::getItemCount(int64_t configid) const {
    const auto item = g_tab<TAB_Item>(configid);
    if (!item) return 0;
    if (item->ItemType == IT_HERO_ITEM) return HeroCache->getHeroCount(configid);
    if (familyOf(*item) == CURRENCY_FAMILY) return balance(item->ItemType);
    const auto found = _counts.find(configid);
    return found == _counts.end() ? 0 : found->second;
}

int64_t heldOf(int64_t item) {
    constexpr int64_t ACTIVITIES = 80031;  // the first of six currencies
    const auto& money = g_player.active_money;
    if (item >= ACTIVITIES && item < ACTIVITIES + 6)
        return size_t(item - ACTIVITIES) < money.size() ? money[size_t(item - ACTIVITIES)] : 0;
    return ItemCache->getItemCount(item);
}

bool ItemState::checkItemEnough(const List& costs) const {
    for (const List cost : costs) {
        if (cost.size() < 2) return true;
        if (getItemCount(cost[0]) < cost[1]) return false;
    }
    return true;
}

const ItemState::Free& ItemState::free() const {
    if (_freeKnown) return _free;
    _freeKnown = true;
    _free = {};
    std::fill(std::begin(_free.equipScore), std::end(_free.equipScore), -1);
    for (const ItemPtr& held : itemInfo) {
        const auto row = g_tab<TAB_Item>(held->configid);
        if (row->ItemType == IT_SKILL_A) _free.book = true;
        if (row->ItemType == IT_STAND_IN) _free.substitutes.push_back(held);
        if (held->heroid != 0) continue;
        if (const int64_t part = row->ItemType - 4000; row->ButtonType == BT_EQUIP && part >= 1 && part <= 4)
            _free.equipScore[part] = std::max(_free.equipScore[part], g_getEquipScore(held->configid));
        if (row->ButtonType == BT_RUNE) _free.rune = true;
        if (row->ButtonType == BT_TREASURE)
            if (const int64_t place = g_tab<TAB_Treasure>(held->configid)->Position; place >= 1 && place <= 4)
                _free.treasure[place] = true;
    }
    return _free;
}

bool ItemState::reddotEquipCompose(int64_t configid) const {
    const auto made = g_tab<TAB_EquipComp>(configid);
    return made && made->NeedNum > 0 && getItemCount(made->NeeditemId) >= made->NeedNum;
}

bool ItemState::reddotEquipTabs(int64_t buttontype, int64_t itemtype) const {
    for (const TAB_EquipComp& made : g_tabSrc<TAB_EquipComp>()) {
        const auto item = g_tab<TAB_Item>(made.id);
        if (item->ButtonType == buttontype && item->ItemType == itemtype && reddotEquipCompose(made.id)) return true;
    }
    return false;
}

bool ItemState::reddotPieceCompose(int64_t id) const {
    const ItemPtr held = getItemInfo(id);
    const List product = held ? g_tab<TAB_Item>(held->configid)->u_ComposeID : List();
    return product.size() && held->count >= product[1];
}

bool ItemState::reddotPieceMain() const {
    return std::any_of(itemInfo.begin(), itemInfo.end(), [&](const ItemPtr& held) {
        return held->heroid == 0 && g_tab<TAB_Item>(held->configid)->ButtonType == BT_FRAGMENT &&
               reddotPieceCompose(held->id);
    });
}
