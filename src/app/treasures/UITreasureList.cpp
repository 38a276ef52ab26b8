#include "app/treasures/treasure_tabs.h"
#include "cache/treasures.h"
#include "kit/icon.h"

// The catalogue: all treasures of the top grade, by their stars.
class UITreasureList : public UIBase {
    static constexpr int64_t TOP_GRADE = 3, STARS = 4;

    void onInit() override { showStar(1); }

    void showStar(int star) {
        std::vector<std::string> captions;
        for (int64_t each = 1; each <= STARS; each++) captions.push_back(g_getStrById(2726 /*一星*/ + each - 1));
        drawTreasureTabs(nodes, captions, star - 1, [this](int index) { showStar(index + 1); });
        const auto listed = [star](const TAB_Treasure& row) { return row.Grade == TOP_GRADE && row.Star == star; };
        nodes["ListView_commodity"].fill(g_tabSrc<TAB_Treasure>(listed), [](Node& cell, const TAB_Treasure* row) {
            showIcon(cell["Panel_commodity"], itemIcon(row->id));
            g_setBaoWuName(cell["Text_name"], row->id);
            cell["Image_diamond"].setPicture(suitPicture(row->Type));
            cell["Text_race"].setText({suitName(row->Type), g_getStrById(2776 /*套装*/)});
            g_showItemTips(cell, row->id);
        });
    }
};
SCREEN(UITreasureList)
