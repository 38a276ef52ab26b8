#include "app/bag/bag_widgets.h"
#include "cache/ItemCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/choice.h"
#include "kit/detail_popup.h"
#include "kit/quantity.h"

namespace {
// Picks a stack of shards and how many of it to resolve. `selectRaceTypeHero` is the camp that it shows first.
class UIBagSellHero : public UIBase {
    const int64_t firstCamp = within(_args["selectRaceTypeHero"].toInt(ALL_CAMPS), 1, ALL_CAMPS);
    static constexpr int64_t FIRST = -1;  // the camp's first stack, chosen when the list is drawn
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) {
                        stack.choose(FIRST);
                        drawUI();
                        nodes["ListView_herochip"].scrollTo(0);
                    }};
    Quantity amount{nodes, nullptr};
    Choice stack{[this] {
                     drawChosen();
                     amount.set(1);
                 },
                 true};

    void onInit() override {
        nodes["Button_resolve"].onTap([this] { resolve(); });
        drawOn<item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP>();
        on([this](const item::MSG_ITEM_RESOLVE_RESP&) { amount.set(1); });
        camps.mark(firstCamp);
        stack.choose(FIRST);
        drawUI();
    }

    void drawUI() override {
        const Items all = unworn(BT_FRAGMENT);
        Items shown;
        for (const ItemPtr& shards : all)
            if (camps.camp() == ALL_CAMPS || rowOf(shards).HeroRace == camps.camp()) shown.push_back(shards);
        sortItems(shown, [](const ItemPtr& shards) { return ItemOrder{composable(shards), -rowOf(shards).Sequence}; });

        nodes["Image_no_hero"].setVisible(shown.empty()).setText(all.empty() ? "还没有英雄碎片" : "没有这个阵营的碎片");
        const auto isChosen = [this](const ItemPtr& shards) { return shards->id == stack.value(); };
        const bool other = stack.value() && std::none_of(shown.begin(), shown.end(), isChosen);
        if (other) stack.choose(shown.empty() ? FIRST : shown.front()->id);
        nodes["ListView_herochip"].setVisible(!shown.empty()).fill(shown, [this](Node& cell, const ItemPtr& shards) {
            drawShards(cell, shards);
            stack.add(cell, shards->id);
        });
        drawChosen();
        if (other) amount.set(1);
    }

    ItemPtr chosen() const { return ItemCache->getItemInfo(stack.value()); }

    void drawChosen() {
        const ItemPtr shards = chosen();
        amount.upTo([shards] { return shards ? shards->count : 0; });
        nodes["Text_chosen"].setText(shards ? std::string(rowOf(shards).s_Name) : g_getStrById(746 /*请先选择碎片*/));
    }

    void resolve() {
        const ItemPtr shards = chosen();
        if (!shards) return g_showTipsById(746 /*请先选择碎片*/);
        if (rowOf(shards).u_Decompose.pairs().empty()) return g_openTips("这种碎片不能分解");
        g_openDlgWithName("UITipsResolve", DlgManager::_border, {{"num", amount.value()}, {"data", bagEntry(shards)}});
    }
};
}  // namespace
SCREEN(UIBagSellHero)
