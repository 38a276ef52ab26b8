#include "app/bag/bag_widgets.h"
#include "frame/frame.h"

namespace {
// Sells all unworn equipment of the ticked stars and qualities. The bag shows the gold.
class UIBagSellEquip : public UIBase {
    static constexpr int64_t TOP_STAR = 6, TOP_QUALITY = 5;

    void onInit() override {
        nodes["CheckBox_allsell"].onChecked([this](bool all) { tickAll(all); });
        nodes["Button_sell"].onTap([this] { askToSell(); });
    }

    void tickAll(bool on) {
        for (int64_t star = 1; star <= TOP_STAR; star++) nodes[{"CheckBox_star", star}].setChecked(on);
        for (int64_t quality = 0; quality <= TOP_QUALITY; quality++)
            nodes[{"CheckBox_quality", quality}].setChecked(on);
    }

    void askToSell() {
        const auto stars = ticked(nodes, "CheckBox_star", 1, TOP_STAR);
        const auto qualities = ticked(nodes, "CheckBox_quality", 0, TOP_QUALITY);
        item::MSG_ITEM_SELL_REQ sale;
        int64_t gold = 0;
        for (const ItemPtr& piece : unworn(BT_EQUIP)) {
            if (!stars.count(rowOf(piece).Star) || !qualities.count(rowOf(piece).Quality)) continue;
            sale.item_id.push_back(piece->id);
            gold += rowOf(piece).SellPrice * piece->count;
        }
        if (sale.item_id.empty()) return g_showTipsById(747 /*没有可出售的物品*/);
        const auto sell = [this, sale] { submit(sale, [this] { close(); }, {.alone = true}); };
        confirm(g_getStrById(1627 /*所选装备将全部出售，可获…*/, {GOLD, g_getBigNumString(gold)}), sell,
                {.rich = true});
    }
};
}  // namespace
SCREEN(UIBagSellEquip)
