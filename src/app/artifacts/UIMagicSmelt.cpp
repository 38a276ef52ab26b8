#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "proto/artifact.h"
#include "tables/artifact.h"
#include "tables/common.h"

namespace {
// Smelts a whole stack of spare skin items into the currency of skins.
class UIMagicSmelt : public UIBase {
    const TAB_ArtifactSmelt* picked = nullptr;
    int64_t count = 0;  // held when it was picked

    void onInit() override {
        nodes["Button_fast_get"].onTap([this] { pick(); });
        nodes["Button_fast_to"].onTap([this] { smelt(); });
        drawUI();
    }

    void drawUI() override {
        const int64_t currency = g_tab<TAB_ArtifactSmelt>(1)->u_Target[0];
        nodes["Image_money"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(currency)->Icon, ".png"});
        g_showItemTips(nodes["Image_money"], currency);
        showHeld(nodes["Text_cost_num"], currency);
        nodes["Button_fast_to"].setGrey(!picked);
        for (const char* slot : {"Panel_magic_now", "Panel_magic_next"}) nodes[slot].setVisible(picked);
        if (!picked) return;
        drawItem(nodes["Panel_magic_now"], picked->SmeltID, count);
        drawItem(nodes["Panel_magic_next"], picked->u_Target[0], count * picked->u_Target[1]);
    }

    static void drawItem(Node& slot, int64_t item, int64_t number) {
        slot.show(itemIcon(item, number));
        g_showItemTips(slot, item);
    }

    void pick() {
        const auto held = g_tabSrc<TAB_ArtifactSmelt>([](auto& row) { return heldOf(row.SmeltID) > 0; });
        if (held.empty()) return g_showTipsById(2082 /*没有可熔炼的道具*/);
        picked = held.back();
        count = heldOf(picked->SmeltID);
        drawUI();
    }

    void smelt() {
        if (!picked) return g_openTips("请先放入要熔炼的道具");
        submit(artifact::MSG_ARTIFACT_SKIN_SMELT_REQ{.itemid = picked->SmeltID, .itemcount = count},
               [this](const artifact::MSG_ARTIFACT_SKIN_SMELT_RESP& answer) {
                   g_award(answer.award);
                   picked = nullptr;
                   drawUI();
                   send(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{});
               },
               {.alone = true});
    }
};
}  // namespace
SCREEN(UIMagicSmelt)
