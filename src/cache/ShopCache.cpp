#include "cache/ShopCache.h"

Module<ShopState> ShopCache;

ShopState::ShopState() {
    on([this](const shop::MSG_SHOP_INIT_RESP& answer) { shops = answer.shop; });
}
const shop::Goods* ShopState::getFastByGoodData(int64_t itemId) const {
    for (const shop::Shop& shop : shops)
        if (shop.configid == 7)
            for (const shop::Goods& good : shop.goods)
                if (good.itemId == itemId) return &good;
    return nullptr;
}
