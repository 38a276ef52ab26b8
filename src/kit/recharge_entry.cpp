#include "kit/recharge_entry.h"

#include "cache/player.h"
#include "frame/frame.h"

void openRechargeStore(StoreTab tab) {
    const int64_t level = globalValue(10142);
    if (g_player.lv < level) return g_showTipsById(1865, {level});
    g_openDlgWithName("UIRechargeTitle", DlgManager::_ui, {{"selectPage", int(tab)}}, 9999);
}

static void follow(Node& label, const int64_t& balance) {
    label.setText(g_getBigNumString(balance));
    label.every(0, [&label, &balance, shown = balance]() mutable {
        if (std::exchange(shown, balance) != balance) label.setText(g_getBigNumString(balance));
    });
}

void marloCoins(UIBase& screen, Coins coins) {
    if (!marlo()) return;
    Node& nodes = screen.root();
    const bool gold = coins == Coins::DiamondsAndGold;
    if (!nodes.find("Text_coins_num_1"))
        nodes.add(widgetFrom("res/ccs/MarloCoins.csb", "Panel_coins"))["Panel_gold"].setVisible(gold);
    follow(nodes["Text_coins_num_1"], g_player.diamond);
    if (Node* more = nodes.find("Button_coins_add_1"))
        more->onTap([&screen] {
            screen.close();
            openRechargeStore(StoreTab::Gifts);
        });
    if (!gold) return;
    follow(nodes["Text_coins_num_2"], g_player.gold);
    nodes["Button_coins_add_2"].onTap([] { g_openDlgWithName("UIGold"); });
}
