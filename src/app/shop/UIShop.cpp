#include "app/shop/item_shop.h"
#include "app/shop/stall.h"
#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/recharge_entry.h"
#include "tables/shop.h"

// The item shop: six slots, each bought once after a question, and refreshes that put other goods there. Free refreshes
// come back on a timer and are spent first.
class UIShop : public ShopScreen {
    static constexpr int64_t SHOP = ShopState::ITEM_SHOP, SLOTS = 6;
    const TAB_Shop& settings = *g_tab<TAB_Shop>(SHOP);

    static const shop::Shop& shop() { return orEmpty(ShopCache->getShopData(SHOP)); }

    void onInit() override {
        _args.ignore(0);  // a shop type, which has no effect
        marloCoins(*this, Coins::DiamondsAndGold);
        addStall(nodes["Image_draw"], "商店");
        nodes["Image_draw"].setVisible(!g_is_ios_check);
        nodes["Panel_heading"].setVisible(g_is_ios_check);
        nodes["Button_refresh"].onTap([this] { updateShop(); });
        nodes["Button_refresh_free"].onTap([this] { updateShop(); });
        addReddot(nodes["Button_refresh_free"], [] { return ShopCache->reddotShopFree(); }, {.dx = -6, .dy = -6});
        on([this](const shop::MSG_SHOP_RENOVATE_RESP&) { unfoldSlots(); });
        on([this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) {
            for (const shop::Goods& goods : shop().goods)
                if (goods.id == answer.goods.id) unfoldSlot(goods.position);
        });
        drawUI();
        unfoldSlots();
    }

    void drawUI() override {
        const shop::Shop& now = shop();
        nodes["Button_refresh_free"].setVisible(now.freecount > 0);
        nodes["Text_refresh_free"].setText(
            {g_getStrById(253 /*免费刷新*/), "(", now.freecount, "/", int64_t(settings.u_Param[0]), ")"});
        nodes["Button_refresh"].setVisible(now.freecount <= 0).setBright(now.reset_count < settings.RenovateLimit);
        nodes["Image_coin"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(settings.CostType)->Icon, ".png"});
        nodes["Text_refresh_cost"].setText(now.reset_cost);
        nodes["Text_refresh_times"].setText({now.reset_count, "/", settings.RenovateLimit});

        std::vector<shop::Goods> slots;
        for (const shop::Goods& goods : now.goods)
            if (goods.position >= 1 && goods.position <= SLOTS) slots.push_back(goods);
        nodes["ListView_shop"].fill(std::move(slots), [this](Node& cell, const shop::Goods& goods) {
            cell.name = Words{"Panel_shop_item_", goods.position}.text;
            drawGoods(cell, goods);
            cell.onTap([this, goods] { buyItems(goods); });
        });
        update();
    }

    void update() override {
        const bool running = settings.RenovateType == FREE_BY_TIMER && shop().nextfreetime != 0;
        nodes["Panel_count_time"].setVisible(running);
        if (running) nodes["Text_count_time"].setText(g_getLeaveTimeH(secondsToFreeRefresh(shop())));
    }

    void unfoldSlots() {
        for (int64_t position = 1; position <= SLOTS; position++) unfoldSlot(position);
    }

    void unfoldSlot(int64_t position) {
        if (Node* slot = nodes.find(Words{"Panel_shop_item_", position}.text)) unfold(*slot);
    }

    void buyItems(const shop::Goods& goods) {
        if (isSoldOut(goods) || isPending<shop::MSG_SHOP_RENOVATE_REQ>()) return;
        if (!holdsOr(Short::Offer, {{goods.costid, goods.price}})) return;
        if (marlo()) {
            g_openDlgWithName("UIShopNewBuy", DlgManager::_window,
                              {{"price", goods.price},
                               {"configid", SHOP},
                               {"costid", goods.costid},
                               {"position", goods.position},
                               {"num", 1},
                               {"itemId", goods.itemId},
                               {"count", goods.num}});
            return;
        }
        const auto order = [this, goods] {
            if (!ShopCache->sells(SHOP, goods.position, goods.itemId, goods.costid, goods.price))
                return g_openTips("商品已刷新，请重新选择");
            buyInItemShop(goods);
            g_checkLearnTaskEnd(name());
        };
        confirm(purchaseQuestion(goods), order, {.rich = true, .fixedPrice = true});
    }

    void updateShop() {
        const bool free = shop().freecount > 0;
        if (!free && shop().reset_count >= settings.RenovateLimit) return g_showTipsById(308 /*刷新次数已用完*/);
        if (!holdsOr(Short::Offer, {{settings.CostType, free ? 0 : shop().reset_cost}})) return;
        submit(shop::MSG_SHOP_RENOVATE_REQ{.configid = SHOP}, {.once = free, .costs = !free});
    }
};
SCREEN(UIShop)
