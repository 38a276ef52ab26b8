#include "app/bag/bag_widgets.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "proto/treasure.h"
#include "tables/treasure.h"

namespace {
// Sells all unworn treasures of the ticked stars and grades, once the player has seen what they give back.
class UIBagSellGod : public UIBase {
    static constexpr int64_t TOP_STAR = 4, TOP_GRADE = 3;

    void onInit() override {
        for (int64_t grade = 1; grade <= TOP_GRADE; grade++)
            nodes[{"Text_quality", grade}].setText(g_getStrById(2773 /*凡品*/ + grade - 1));
        nodes["Button_sell"].onTap([this] { askToSell(); });
    }

    void askToSell() {
        const auto stars = ticked(nodes, "CheckBox_star", 1, TOP_STAR);
        const auto grades = ticked(nodes, "CheckBox_quality", 1, TOP_GRADE);
        std::vector<int64_t> ids;
        Items treasures;
        for (const ItemPtr& treasure : unworn(BT_TREASURE)) {
            const auto row = g_tab<TAB_Treasure>(treasure->configid);
            if (!stars.count(row->Star) || !grades.count(row->Grade)) continue;
            ids.push_back(treasure->id);
            treasures.push_back(treasure);
        }
        if (ids.empty()) return g_showTipsById(747 /*没有可出售的物品*/);
        confirmSale(treasures, bound([this, ids] { sell(ids); }));
    }

    void sell(const std::vector<int64_t>& ids) {
        submit(treasure::MSG_TREASURE_SELL_REQ{.itemid = ids},
               [this](const treasure::MSG_TREASURE_SELL_RESP& answer) {
                   g_award(answer.award);
                   close();
               },
               {.alone = true});
    }
};
}  // namespace
SCREEN(UIBagSellGod)
