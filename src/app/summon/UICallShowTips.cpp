#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/summon.h"

// What a crystal of the dimension summon can give. Opened with `_type`, the crystal.
class UICallShowTips : public UIBase {
    static constexpr size_t IN_A_ROW = 4;

    struct Line {  // the title of a section, or a row of its items
        std::string_view title;
        std::vector<List::Pair> items;
    };

    const RowOf<TAB_ProphetCrystal> crystal = g_tab<TAB_ProphetCrystal>(_args["_type"].toInt());

    void onInit() override {
        std::vector<Line> lines;
        addSection(lines, crystal->s_Des1, crystal->u_ShowItem1);
        addSection(lines, crystal->s_Des2, crystal->u_ShowItem2);
        nodes["ListView_hero"].fill(std::move(lines), [this](Node& cell, const Line& line) { drawLine(cell, line); });
    }

    static void addSection(std::vector<Line>& lines, std::string_view title, const List& items) {
        lines.push_back({title, {}});
        size_t count = 0;
        for (const List::Pair& item : items.pairs()) {
            if (count++ % IN_A_ROW == 0) lines.emplace_back();
            lines.back().items.push_back(item);
        }
    }

    void drawLine(Node& cell, const Line& line) {
        cell["Panel_title"].setVisible(line.items.empty());
        cell["Text_title"].setText(line.title);
        Node& row = cell["ListView_1"].setVisible(!line.items.empty());
        row.clear();
        for (const auto& [id, count] : line.items) {
            Node& slot = row.add(nodes["Panel_templates"]["Panel_hero_0"].clone());
            slot.show(itemIcon(id, {.count = count, .star = g_tab<TAB_Item>(id)->Star}));
            g_showItemTips(slot, id);
        }
    }
};
SAMPLE(UICallShowTips, {{"_type", 1}})
SCREEN(UICallShowTips)
