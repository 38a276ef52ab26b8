#include "app/shop/item_shop.h"

#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/amount.h"
#include "kit/goods.h"
#include "tables/common.h"

void buyInItemShop(const shop::Goods& goods, int64_t count) {
    const auto bought = [goods](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) {
        for (const item::Award& line : answer.award) {
            const auto item = g_tab<TAB_Item>(line.configid);
            const std::string_view color = g_tab<TAB_Color>(item->Quality + 1)->s_Color;
            const Words gained{item->s_Name, timesText(line.count)};
            g_showListTips(g_getStrById(1571 /*花费%s%s，获得%s*/, {goods.costid, goods.price, color, gained}));
        }
        g_award(answer.award);
    };
    constexpr int64_t SHOP = ShopState::ITEM_SHOP;
    g_submit(shop::MSG_SHOP_BUY_GOODS_REQ{.configid = SHOP, .position = goods.position, .count = count}, bought,
             {.undo = tellNeededLevel(SHOP, goods.position), .costs = true});
}
