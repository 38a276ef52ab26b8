#include "app/adventure/invasion.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/cost.h"
#include "kit/goods.h"
#include "kit/icon.h"
#include "kit/items.h"

using namespace planewar;

static std::string shoppingKey() { return Words{g_player.id, "isShopping"}.text; }
static bool isShopping() { return GameUserDefault::getString(shoppingKey()) == "true"; }
static void setShopping(bool inside) { GameUserDefault::setString(shoppingKey(), inside ? "true" : "false"); }

// The merchant at a location, which is the one argument. The player enters the shop, buys, and gives it up to go on.
class UIChampionShop : public UIBase {
    const int64_t location = _args[0].toInt();

    bool reachable() const { return cellAt(location).status == invasion::gs_select; }

    void onInit() override {
        nodes["Text_go"].setText(g_getStrById(2234 /*进入商店*/));
        nodes["Button_go"].onTap([this] { toShop(); });
        nodes["Button_relinquish"].onTap([this] { giveUp(); });
        drawOn<MSG_PLANEWAR_UPDATE_GRID_RESP>();
        drawUI();
    }

    void drawUI() override {
        nodes["Button_go"].setVisible(reachable());
        nodes["Button_relinquish"].setVisible(reachable() && isShopping());
        nodes["ListView_item"].fill(cellAt(location).goods,
                                    [this](Node& cell, const planewar::Goods& goods) { drawGoods(cell, goods); });
    }

    void drawGoods(Node& cell, const planewar::Goods& goods) {
        cell["Text_item_name"].setText(g_tab<TAB_Item>(goods.itemid)->s_Name);
        showIcon(cell["Panel_myhero_item"], itemIcon(goods.itemid, goods.itemnum));
        g_showItemTips(cell["Panel_myhero_item"], {{"configid", goods.itemid}, {"nogetway", true}});
        cell["Image_cost"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(goods.costid)->Icon, ".png"});
        cell["Text_costbuy"].setText(g_getBigNumString(goods.costnum));

        const int64_t hundredths = goods.discount / 100;
        cell["Image_discount"].setVisible(goods.discount > 0 && goods.discount != 10000);
        cell["Text_discount"].setText(
            {hundredths / 10, hundredths % 10 ? Words{".", hundredths % 10} : Words(""), g_getStrById(248 /*折*/)});
        const bool soldOut = goods.limitcount != 0 && goods.buycount >= goods.limitcount;
        cell["Image_soldout"].setVisible(soldOut);
        cell["Button_costbuy"].setVisible(!soldOut).setGrey(!isShopping()).onTap([this, goods] { buyItem(goods); });
    }

    void toShop() {  // the device has to remember it even if the popup has closed
        const auto entered = [redraw = bound([this] { drawUI(); })] {
            setShopping(true);
            redraw();
        };
        const int64_t param = int64_t(cellAt(location).goods.size()) + 1;
        g_submit(MSG_PLANEWAR_SELETE_REQ{.selectpos = location, .param = param}, entered);
    }

    void buyItem(const planewar::Goods& goods) {
        if (!holdsOr(Short::Offer, {{goods.costid, goods.costnum}})) return;
        const shop::Goods offer{
            .num = goods.itemnum, .itemId = goods.itemid, .costid = goods.costid, .price = goods.costnum};
        const auto buy = [this, pos = goods.pos] {
            submit(MSG_PLANEWAR_SELETE_REQ{.selectpos = location, .param = pos},
                   [this](const MSG_PLANEWAR_SELETE_RESP& answer) {
                       drawUI();
                       g_award(answer.award);
                   });
        };
        confirm(purchaseQuestion(offer), buy, {.rich = true});
    }

    void giveUp() {
        g_submit(MSG_PLANEWAR_SELETE_REQ{.selectpos = location, .param = 0}, [] { setShopping(false); });
        close();
    }
};
SAMPLE(UIChampionShop, Value::list({sampleLocation(invasion::gt_shop)}))
SCREEN(UIChampionShop)
