#include "app/shop/item_shop.h"
#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/goods.h"
#include "kit/icon.h"

// The marlo edition's question before a purchase in the item shop. Opened with the shop's type
// `configid`, the `position`, `num` purchases of `count` times `itemId`, and their `price` in `costid`.
class UIShopNewBuy : public UIBase {
    const int64_t configid = _args["configid"].toInt(), position = _args["position"].toInt();
    const int64_t itemId = _args["itemId"].toInt(), count = _args["count"].toInt(), num = _args["num"].toInt(1);
    const int64_t costid = _args["costid"].toInt(), price = _args["price"].toInt();

    void onInit() override {
        const auto item = g_tab<TAB_Item>(itemId);
        nodes["Text_item_name"].setText(item->s_Name).setColor(g_getColor(item->Quality + 1));
        showIcon(nodes["Panel_item"], itemIcon(itemId, {.count = count, .star = item->Star}));
        g_showItemTips(nodes["Panel_item"], {{"configid", itemId}, {"nogetway", true}});
        showHeld(nodes["Text_buy_num"], itemId);
        nodes["Image_coin"].setPicture({"res/icon/Item/item_", costid, ".png"});
        nodes["Text_coin_num"].setText(g_getBigNumString(price));
        nodes["Button_Sure"].onTap([this] {
            buyInItemShop({.costid = costid, .price = price, .position = position}, num);
            close();
        });
        on([this](const shop::MSG_SHOP_INIT_RESP&) { closeWhenReplaced(); });
        on([this](const shop::MSG_SHOP_RENOVATE_RESP&) { closeWhenReplaced(); });
    }

    void closeWhenReplaced() {
        if (!ShopCache->sells(configid, position, itemId, costid, price)) close();
    }
};
SAMPLE(UIShopNewBuy,
       {{"configid", 1}, {"position", 3}, {"itemId", BREAK_STONE}, {"count", 100}, {"costid", DIAMONDS}, {"price", 60}})
SCREEN(UIShopNewBuy)
