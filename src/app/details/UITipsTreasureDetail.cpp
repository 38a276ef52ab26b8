#include "frame/frame.h"
#include "kit/detail_popup.h"
#include "kit/rich_text.h"

// A group of treasures among the prizes. Opened with `configid`, the item that stands for them.
class UITipsTreasureDetail : public DetailPopup {
    const TAB_Item& row = *g_tab<TAB_Item>(_args["configid"].toInt());

    void onInit() override {
        itemHeader(row.id);
        std::vector<std::string> lines;
        for (const TextId text : row.u_DesId) lines.push_back(g_getStrById(text));
        if (lines.empty()) lines.emplace_back(row.s_Describe);
        nodes["ListView_1"].fill(
            lines, [](Node& cell, const std::string& line) { setRich(cell["Text_item_num_have"], line); });
        action("Button_treasure", [this] { leaveFor("UITreasureList", DlgManager::_border); });
    }
};
SAMPLE(UITipsTreasureDetail, {{"configid", 100001}})
SCREEN(UITipsTreasureDetail)
