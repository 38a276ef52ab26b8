#include "kit/recharge_entry.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "tables/common.h"
#include "tables/global_value.h"

bool mayRecharge() {
    const int64_t level = globalValue(RECHARGE_LEVEL);
    if (g_player.lv < level) g_showTipsById(1865 /*%s级开启充值*/, {level});
    return g_player.lv >= level;
}

void openRechargeStore(StoreTab tab) {
    if (mayRecharge()) g_openDlgWithName("UIRechargeTitle", DlgManager::_ui, {{"selectPage", int(tab)}}, ABOVE_ALL);
}

void marloCoins(UIBase& screen, Coins coins) {
    if (!marlo()) return;
    Node& nodes = screen.root();
    const bool gold = coins == Coins::DiamondsAndGold;
    if (!nodes.find("Text_coins_num_1"))
        nodes.add(widgetFrom("res/ccs/MarloCoins.csb", "Panel_coins"))["Panel_gold"].setVisible(gold);
    showHeld(nodes["Text_coins_num_1"], DIAMONDS);
    if (Node* more = nodes.find("Button_coins_add_1"))
        more->onTap([&screen] {
            if (!mayRecharge()) return;
            screen.close();
            openRechargeStore(StoreTab::Gifts);
        });
    if (!gold) return;
    showHeld(nodes["Text_coins_num_2"], GOLD);
    nodes["Button_coins_add_2"].onTap([] { g_openDlgWithName("UIGold"); });
}
