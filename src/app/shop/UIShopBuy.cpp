#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/quantity.h"
#include "proto/activity.h"
#include "proto/chaos.h"
#include "proto/factionwar.h"
#include "tables/global_value.h"
#include "tables/hero.h"

// How many times to buy one offer; `tryBuy` of kit/goods.h opens it. The offer is `itemId` and `num` for `price` of
// `costid`, bought `buy_count` times of `max_buy` (0: no limit). `from` says whom to ask for it:
//     "UIGuildWarShop"                             the guild war's goods `id`
//     "UIActivityShop", "UIActivitySupportShop"    rule `index` of activity `gmid`; `_act_cointNum`: the currency held
//     "UIChaos"                                    challenges of the chaos realm
//     anything else                                the goods at `position` of the shop `shopId`
class UIShopBuy : public UIBase {
    const std::string from = _args["from"].toText(), givenName = _args["s_Name"].toText();
    const int64_t itemId = _args["itemId"].toInt(), num = _args["num"].toInt();
    const int64_t costid = _args["costid"].toInt(), price = _args["price"].toInt();
    const int64_t maxBuy = _args["max_buy"].toInt(), bought = _args["buy_count"].toInt(), left = maxBuy - bought;
    const int64_t shopId = _args["shopId"].toInt(), position = _args["position"].toInt();
    const int64_t id = _args["id"].toInt(), gmid = _args["gmid"].toInt(), index = _args["index"].toInt();
    const Value givenHeld = _args["_act_cointNum"];
    Quantity amount{nodes, [this] { nodes["Text_total_num"].setText(exactText(amount.value() * price)); }};

    void onInit() override {
        drawOffer();
        nodes["Button_Close"].onTap([this] { closeUI(); });
        nodes["Button_Sure"].onTap([this] { buyItem(); });
        on([this](const shop::MSG_SHOP_INIT_RESP&) { closeWhenReplaced(); });
        on([this](const shop::MSG_SHOP_RENOVATE_RESP&) { closeWhenReplaced(); });
        amount.upTo([this] {
            const int64_t most = maxBuy == 0 ? globalValue(MOST_BOUGHT_AT_ONCE) : left;
            return std::max<int64_t>(price > 0 ? std::min(most, givenHeld.toInt(heldOf(costid)) / price) : most, 0);
        });
    }

    void drawOffer() {
        const auto item = g_tab<TAB_Item>(itemId);
        nodes["Text_item_name"].setText(item ? item->s_Name : givenName);
        if (marlo()) nodes["Text_item_name"].setColor(g_getColor(item->Quality + 1));
        IconOf icon{.count = num};
        if (item->ButtonType == BT_HERO) icon.star = g_tab<TAB_Hero>(itemId)->InitialStar;
        showIcon(nodes["Panel_item"], itemIcon(itemId, icon));
        if (from != "UIChaos" || item->ButtonType == BT_HERO) g_showItemTips(nodes["Panel_item"], itemId);
        for (const char* coin : {"Image_coin", "Image_total_coin"})
            nodes[coin].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(costid)->Icon, ".png"});
        nodes["Text_coin_num"].setText(exactText(price));
        nodes["Text_purchase"].setText(limitText(bought, maxBuy)).setVisible(maxBuy != 0);
        nodes["Text_buy_des"].setText(g_getStrById(269 /*购买数量：*/));
        nodes["Text_total"].setText(g_getStrById(268 /*总价：*/));
    }

    void buyItem() {
        const int64_t count = amount.value();
        if (from == "UIGuildWarShop")
            submit(factionwar::MSG_FACTIONWAR_SHOPBUY_REQ{.id = id, .num = count}, {.hide = true, .costs = true});
        else if (from == "UIActivityShop" || from == "UIActivitySupportShop")
            submit(activity::MSG_ACTIVITY_ONREWARD_REQ{.gmid = gmid, .index = index, .count = count},
                   {.hide = true, .costs = true});
        else if (from == "UIChaos")
            submit(chaos::MSG_CHAOS_BUY_COUNT_REQ{.num = count}, {.hide = true, .costs = true});
        else
            buyGoods(count);
    }

    void buyGoods(int64_t count) {
        submit(shop::MSG_SHOP_BUY_GOODS_REQ{.configid = shopId, .position = position, .count = count},
               [this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) {
                   std::vector<item::Award> award;
                   for (const item::Award& line : answer.award)
                       award.push_back({.configid = line.configid, .count = line.count});
                   g_award(award);
                   close();
               },
               {.undo = tellNeededLevel(shopId, position), .alone = true, .costs = true});
    }

    // Closes the popup if a new day has put other goods at this position. It also closes if more pieces are bought than
    // when it opened: then the purchase was made and only its answer was lost, so it must not be repeated.
    void closeWhenReplaced() {
        if (shopId == 0) return;
        const std::vector<shop::Goods>& goods = orEmpty(ShopCache->getShopData(shopId)).goods;
        const bool made = std::any_of(goods.begin(), goods.end(), [this](const shop::Goods& one) {
            return one.position == position && one.buy_count > bought;
        });
        if (made || !ShopCache->sells(shopId, position, itemId, costid, price)) close();
    }
};
SAMPLE(UIShopBuy, {{"shopId", 2},
                   {"position", 1},
                   {"itemId", SUMMON_SCROLL},
                   {"num", 1},
                   {"costid", DIAMONDS},
                   {"price", 50},
                   {"max_buy", 10},
                   {"buy_count", 2}})
SCREEN(UIShopBuy)
