#include "app/treasures/treasure_tabs.h"
#include "cache/bag.h"
#include "cache/treasures.h"
#include "kit/attributes.h"
#include "kit/icon.h"

// What the treasure `tredata` can be exchanged for, by position. `callBack` gets the config id of the chosen one.
class UITreasureChoose : public UIBase {
    using Rows = std::vector<const TAB_Treasure*>;
    const TAB_Treasure& source = *g_tab<TAB_Treasure>(_args["tredata"].to<item::Item>()->configid);
    const Value callBack = _args["callBack"];
    std::map<int64_t, Rows> candidates;

    void onInit() override {
        const auto rank = [](const TAB_Treasure* row) {
            return std::pair(row->Type, g_tab<TAB_Item>(row->id)->Quality);
        };
        Rows all = g_tabSrc<TAB_Treasure>([this](const TAB_Treasure& row) { return canBecome(source, row); });
        std::stable_sort(all.begin(), all.end(), [rank](auto* one, auto* other) { return rank(one) > rank(other); });
        for (const TAB_Treasure* row : all) candidates[row->Position].push_back(row);
        changeTreasure(0);
    }

    void changeTreasure(int tab) {
        std::vector<std::string> captions;
        for (const auto& [position, rows] : candidates) captions.push_back(g_getStrById(2642 /*灯座*/ + position - 1));
        drawTreasureTabs(nodes, captions, tab, [this](int index) { changeTreasure(index); });
        nodes["ListView_commodity"].fill(candidates.empty() ? Rows() : std::next(candidates.begin(), tab)->second,
                                         [this](Node& cell, const TAB_Treasure* row) { drawCandidate(cell, *row); });
    }

    void drawCandidate(Node& cell, const TAB_Treasure& row) {
        showIcon(cell["Panel_treasure_item"], itemIcon(row.id));
        g_showItemTips(cell["Panel_treasure_item"], row.id);
        cell["Text_qualityS"].setText(treasureName(row.id)).setColor(g_getColor(g_tab<TAB_Item>(row.id)->Quality + 1));
        drawAttributes(cell["ListView_base"], {{row.u_BaseAtt[0], row.u_BaseAtt[1]}});
        cell["Button_choose"].onTap([this, id = row.id] {
            callBack.call(id);
            close();
        });
    }
};
SAMPLE(UITreasureChoose, {{"tredata", sampleItem(101331)}})
SCREEN(UITreasureChoose)
