#include "app/summon/dimension.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/goods.h"
#include "kit/rich_text.h"

// The small shop of the dimension summon. `_type` 1 sells items by camp, 2 gift packs.
class UIShopRetail : public ShopScreen {
    const bool gifts = _args["_type"].toInt() == 2;
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) { changeType(); }};

    void onInit() override {
        nodes["Panel_camps"].setVisible(!gifts);
        nodes["Text_times"].setVisible(gifts);
        nodes["Image_title"]
            .setPicture({"res/icon/UITitle/title_", gifts ? 103 : 75, ".png"})
            .setText(gifts ? "流动商店" : "次元商店");
        drawUI();
    }

    void changeType() {
        drawUI();
        nodes["ListView_shop"].scrollTo(0);
    }

    void drawUI() override {
        using namespace dimension;
        drawHeld(nodes["Image_cost_coin"], nodes["Text_cost_coin"], gifts ? EXCHANGE_COIN : HERO_COIN);
        std::vector<Goods> shown;
        for (const Goods& goods : goodsOf(gifts ? GIFT_SHOP : HERO_SHOP))
            if (camps.camp() == ALL_CAMPS || g_tab<TAB_Item>(goods.itemId)->HeroRace == camps.camp())
                shown.push_back(goods);
        nodes["Image_no_list"].setVisible(shown.empty());
        nodes["ListView_shop"].fill(std::move(shown), [](Node& cell, const Goods& goods) { updateItem(cell, goods); });
    }

    static void updateItem(Node& cell, const Goods& goods) {
        drawGoods(cell, goods);
        g_showItemTips(cell["Panel_item"], goods.itemId);
        cell["Image_off"].setVisible(goods.ishot != 0);
        cell["Text_off"].setText({goods.ishot, g_getStrById(248 /*折*/)});
        setRich(cell["Text_purchase"], purchaseLine(goods));
        cell.onTap([goods] { tryBuy(goods, {Refuse::Money, Refuse::SoldOut}); });
    }

    static std::string purchaseLine(const Goods& goods) {
        static constexpr TextId PERIODS[] = {1042 /*日*/, 1688 /*周*/, 1041 /*月*/};
        const bool periodic = goods.max_buy > 0 && goods.limit >= 1 && goods.limit <= 3;
        if (!periodic || g_player.vipLv < goods.buyvipmin) return limitLine(goods);
        return g_getStrById(2258 /*每%s限购：%s/%s*/,
                            {g_getStrById(PERIODS[goods.limit - 1]), goods.buy_count, goods.max_buy});
    }
};
SAMPLE(UIShopRetail, {{"_type", 1}})
SCREEN(UIShopRetail)
