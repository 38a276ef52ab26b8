#include "app/treasures/treasure_tabs.h"
#include "cache/treasures.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/rich_text.h"
#include "tables/shop.h"

// Twelve shops, one for each kind of treasure.
class UITreasureShop : public ShopScreen {
    int tab = 0;

    void drawUI() override {
        std::vector<std::string> kinds;
        for (int64_t kind = 1; kind <= TREASURE_KINDS; kind++) kinds.push_back(suitName(kind));
        drawTreasureTabs(nodes, kinds, tab, [this](int index) {
            tab = index;
            drawUI();
        });
        const int64_t currency = g_tab<TAB_Shop>(FIRST_TREASURE_SHOP + tab)->u_DisplayCost[0];
        setRich(nodes["Text_tips"], g_getStrById(2483 /*每种套装各有一家商店，商…*/));
        drawHeld(nodes["Image_currency"], nodes["Text_deposit"], currency);
        nodes["Button_add"].onTap([currency] { g_showItemNotEnough(currency); });
        nodes["ListView_commodity"].fill(goodsOf(FIRST_TREASURE_SHOP + tab), drawCell);
    }

    static void drawCell(Node& cell, const Goods& goods) {
        drawGoods(cell, goods);
        cell.onTap([goods] { tryBuy(goods, {Refuse::Money, Refuse::SoldOut}); });
        if (goods.showid) {
            cell["Panel_commodity"].onTap([id = goods.showid] { openTreasureDetail(id); });
        } else if (g_tab<TAB_Treasure>(goods.itemId)) {
            g_showItemTips(cell["Panel_commodity"], {{"configid", goods.itemId}, {"uiFrom", "no"}});
            cell["Text_name"].setText(treasureName(goods.itemId));
        }
    }
};
SCREEN(UITreasureShop)
