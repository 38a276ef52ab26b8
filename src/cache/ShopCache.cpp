#include "cache/ShopCache.h"

#include <algorithm>

#include "cache/town_dots.h"
#include "frame/numbers.h"
#include "frame/reddot.h"
#include "frame/time.h"
#include "tables/shop.h"

Module<ShopState> ShopCache;
static const TownDot shopDot("Button_shop", [] { return ShopCache->reddotShopFree(); });
static const TownDot mallDot("Button_mall", RedDot::Daily, [] { return ShopCache->reddotFirstLogin(); });

static void sortGoods(shop::Shop& shop) {
    std::stable_sort(shop.goods.begin(), shop.goods.end(), g_sort_table_min(&shop::Goods::position));
}

ShopState::ShopState() {
    on([this](const shop::MSG_SHOP_INIT_RESP& answer) {
        shopAllInfo = answer.shop;
        for (shop::Shop& shop : shopAllInfo) sortGoods(shop);
    });
    on([this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) {
        for (shop::Shop& shop : shopAllInfo)
            for (shop::Goods& goods : shop.goods)
                if (goods.id == answer.goods.id) goods = answer.goods;
    });
    on([this](const shop::MSG_SHOP_RENOVATE_RESP& answer) {
        for (shop::Shop& shop : shopAllInfo) {
            if (shop.id != answer.shop.id) continue;
            const int64_t maxfreecount = shop.maxfreecount;  // only MSG_SHOP_INIT_RESP has it
            shop = answer.shop;
            shop.maxfreecount = maxfreecount;
            sortGoods(shop);
        }
    });
    on([this](const shop::MSG_SHOP_UPDATE_RESP& push) {
        for (shop::Shop& shop : shopAllInfo)
            if (shop.configid == push.configid) {
                shop.freecount = push.freecount;
                shop.nextfreetime = push.nextfreetime;
            }
    });
}

const shop::Shop* ShopState::getShopData(int64_t shopType) const {
    for (const shop::Shop& shop : shopAllInfo)
        if (shop.configid == shopType) return &shop;
    return nullptr;
}

bool ShopState::sells(int64_t shopType, int64_t position, int64_t item, int64_t costid, int64_t price) const {
    for (const shop::Goods& goods : orEmpty(getShopData(shopType)).goods)
        if (goods.position == position)
            return (goods.itemId ? goods.itemId : goods.showid) == item && goods.costid == costid &&
                   goods.price == price;
    return false;
}

const shop::Goods* ShopState::getFastByGoodData(int64_t itemId) const {
    for (const shop::Goods& goods : orEmpty(getShopData(QUICK_BUY_SHOP)).goods)
        if (goods.itemId == itemId) return &goods;
    return nullptr;
}

bool ShopState::reddotShopFree() const {
    const shop::Shop* const shop = getShopData(ITEM_SHOP);
    return shop && shop->freecount == g_tab<TAB_Shop>(ITEM_SHOP)->u_Param[0];
}

bool ShopState::reddotFirstLogin() const { return !RedDot{.screen = "UICity", .widget = "Button_mall"}.seenToday(); }

int64_t secondsToFreeRefresh(const shop::Shop& shop) {
    if (shop.nextfreetime == 0) return 0;
    return std::max<int64_t>(0, shop.nextfreetime + g_tab<TAB_Shop>(shop.configid)->u_Param[1] - g_server_time);
}
