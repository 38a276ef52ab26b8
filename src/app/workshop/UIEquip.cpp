#include "app/workshop/workshop_pages.h"
#include "cache/PlayerCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "tables/common.h"
#include "tables/treasure.h"

namespace {
// The workshop. Opened with the list {page}, or on its first.
class UIEquip : public Workshop {
    enum : int64_t { Equipment = 1, Runes, Treasures };
    const int64_t firstPage = within(_args[0].toInt(Equipment), Equipment, Treasures);
    Node& blocker = nodes["Panel_busy"];
    Tabs tabs{tabBar(), [this](int64_t) { openPage(); }, [this](int64_t) { return !blocker.visible(); }};
    EquipPage equipment{*this};
    RunePage runes{*this};
    SynthesisPage synthesis{*this};

    Node& tabBar() {  // removes the other bar: guides find the buttons by their names
        const bool three = treasuresOpen(g_player.lv, g_player.worldLv);
        nodes[three ? "Panel_two" : "Panel_three"].remove();
        return nodes[three ? "Panel_three" : "Panel_two"];
    }

    void onInit() override {
        nodes["Button_account"].onTap([] { g_openRule(7 /*工坊说明*/); });
        if (marlo()) {
            nodes["Button_coins_add_1"].onTap([] { g_openDlgWithName("UIGold"); });
        }
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) {
            drawGold();
            if (tabs.page() == Runes) runes.draw();  // draws the new smelt points
        });
        drawGold();
        tabs.select(firstPage);
        addReddot(tabs.button(Runes), [] { return PlayerCache->reddotEquipMelting(); }, {.dx = -12, .dy = -8});
    }

    void onExit() override {
        synthesis.showMade();
        g_closeDlgWithName("UIWeakGuide");
    }

    void openPage() {
        g_checkWeakGuideOver(name());
        nodes["Panel_equip"].setVisible(tabs.page() == Equipment);
        nodes["Panel_runes"].setVisible(tabs.page() == Runes);
        nodes["Panel_treasure"].setVisible(tabs.page() == Treasures);
        if (tabs.page() == Equipment) equipment.open();
        if (tabs.page() == Runes) runes.draw();
        if (tabs.page() == Treasures) synthesis.reset();
    }

    void drawUI() override {
        if (tabs.page() == Equipment) equipment.draw();
        if (tabs.page() == Runes) runes.draw();
        if (tabs.page() == Treasures) synthesis.draw();
        drawGold();
    }

    void drawGold() {
        if (marlo()) showHeld(nodes["Text_coins_num_1"], GOLD);
    }

    void DrawRunes(const Items& chosen) override { runes.take(chosen); }
    void setNum() override { drawUI(); }
    void setEquipPanel() override { equipment.listRecipes(); }
    void setBusy(bool busy) override { blocker.setVisible(busy); }
};
}  // namespace
SCREEN(UIEquip)
