#include "app/adventure/invasion.h"
#include "frame/frame.h"

// The player takes one of the relics at a location, which is the one argument.
class UIChampionSelect : public UIBase {
    const int64_t location = _args[0].toInt();
    const std::vector<int64_t> relics = cellAt(location).skillids;
    int chosen = -1;  // index in `relics`
    bool flying = false;

    void onInit() override {
        nodes["Text_sure"].setText(g_getStrById(73 /*确定*/));
        nodes["Button_sure"].onTap([this] { sure(); });
        drawUI();
    }

    void closeUI() override {
        if (!flying) close();
    }

    void drawUI() override {
        nodes["Button_sure"].setVisible(!flying && (relics.empty() || chosen >= 0));
        nodes["ListView_sys"].fill(relics, [this](Node& cell, int64_t relic, int index) {
            Node& card = cell["Panel_card"].setVisible(!flying || index == chosen);
            drawRelic(card, relic);
            card["Image_bg_select"].setVisible(index == chosen && !marlo());
            card.setAnchor(.5f, .5f).setScale(index == chosen && marlo() ? 1.1f : 1);
            cell.onTap([this, index] { selectItem(index); });
        });
    }

    void selectItem(int index) {
        if (flying) return;
        chosen = index;
        drawUI();
    }

    void sure() {
        InvasionMap* const map = g_manager->find<InvasionMap>("UIChampion");  // null if the battle ended elsewhere
        const Node* const card = chosen >= 0 ? nodes["ListView_sys"].cell(chosen) : nullptr;
        if (!map || !card) return take();
        const Point from = card->centre();
        flying = true;
        nodes["Panel_touch"].run(fadeTo(0, .15));
        nodes["Panel_cards"].run(fadeTo(0, .15));
        drawUI();
        map->lizhi(from, bound([this] { take(); }));
    }

    void take() {
        submit(
            planewar::MSG_PLANEWAR_SELETE_REQ{.selectpos = location, .param = chosen >= 0 ? relics[size_t(chosen)] : 0},
            {.hide = true});
    }
};
SAMPLE(UIChampionSelect, Value::list({sampleLocation(invasion::gt_relics)}))
SCREEN(UIChampionSelect)
