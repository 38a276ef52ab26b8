#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "kit/goods.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/shop.h"

// The two shops of the purgatory tower, whose goods are unlocked by its stars.
class UITowerPurShop : public ShopScreen {
    Tabs tabs{nodes, [this](int64_t) { drawUI(); }};

    void onInit() override { tabs.select(2); }

    void drawUI() override {
        std::vector<Goods> all = goodsOf(tabs.page() == 1 ? PURGATORY_STARS_SHOP : PURGATORY_SHOP);
        nodes["Text_6"].setText({g_getStrById(2055 /*累计星数：*/), TowerPurgatoryCache->allStar});
        nodes["Panel_deposit"].setVisible(!all.empty());
        if (!all.empty()) drawHeld(nodes["Image_deposit"], nodes["Text_deposit"], all.front().costid);
        nodes["ListView_commodity"].fill(std::move(all), [](Node& cell, const Goods& goods) { drawCell(cell, goods); });
    }

    static bool isLocked(const Goods& goods) { return TowerPurgatoryCache->allStar < goods.buystarmin; }

    static Words priceText(int64_t price) {
        constexpr int64_t MYRIAD = 10'000, HUNDRED_MILLION = 100'000'000;
        if (price < MYRIAD) return g_getBigNumString(price);
        if (price < 10 * MYRIAD) return price;
        if (price < HUNDRED_MILLION) return {(price + MYRIAD / 2) / MYRIAD, g_getStrById(1577 /*万*/)};
        return {(price + HUNDRED_MILLION / 2) / HUNDRED_MILLION, g_getStrById(1578 /*亿*/)};
    }

    static void drawCell(Node& cell, const Goods& goods) {
        drawGoods(cell, goods);
        cell["Text_race"].setText(priceText(goods.price));
        cell["Image_discount"].setVisible(goods.ishot != 0);
        cell["Text_discount"].setText({goods.ishot, g_getStrById(248 /*折*/)});
        cell["Image_locked"].setVisible(isLocked(goods));
        setRich(cell["Text_lock"],
                isLocked(goods) ? g_getStrById(1935 /*累计%s星后开启*/, {goods.buystarmin}) : limitLine(goods));
        cell.onTap([goods] {
            if (isLocked(goods)) return g_showTipsById(1935 /*累计%s星后开启*/, {goods.buystarmin});
            tryBuy(goods);
        });
    }
};
SCREEN(UITowerPurShop)
