#include "cache/TreasureCache.h"
#include "cache/entry_gate.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "platform/paint/canvas.h"
#include "tables/treasure.h"

// The hub of the treasures: an entry for each row of TAB_SecretTreasure.
class UITreasure : public UIBase {
    void onInit() override {
        followGates(_root, [this] { drawUI(); });
    }

    void drawUI() override {
        const auto rows = g_tabSrc<TAB_SecretTreasure>([](const TAB_SecretTreasure&) { return true; });
        nodes["ListView_activity"].fill(rows, [this](Node& cell, const TAB_SecretTreasure* row, int index) {
            cell.name = Words{"Panel_activity_", index + 1}.text;  // the guide points at it
            cell.onTap([row] { openUI(*row); });
            drawEntry(cell, *row);
            if (index == 0 && isEntryOpen(*row))
                addReddot(cell, [] { return TreasureCache->reddotTreasureBuilding(); }, {.dx = -17, .dy = -17});
            else
                remReddot(cell);
        });
    }

    static void drawEntry(Node& cell, const TAB_SecretTreasure& row) {
        const bool open = isEntryOpen(row);
        const Words picture{"ui_treasure_", row.IconShow, ".png"};
        cell["Image_activity"].setPicture(picture).setGrey(!open);
        const bool lettered = pictureOf(picture.text).fromFile;  // an art pack's picture contains the title
        cell["Text_act_name"].setText(titleOf(row.s_OpenUI)).setVisible(!lettered);
        cell["Text_act_describe"].setText(row.s_Des).setVisible(open);
        cell["Text_openlv"].setText(row.s_Open);
        cell["Image_noopen"].setVisible(!open);
    }

    static std::string_view titleOf(std::string_view screen) {
        if (screen == "UITreasureFete") return "宝灯祈愿";
        if (screen == "UIWar") return "宝具之战";
        if (screen == "UITreasureShop") return "宝具商店";
        return screen == "UITreasureList" ? "宝具图鉴" : "";
    }

    static void openUI(const TAB_SecretTreasure& row) {
        if (!isEntryOpen(row)) return g_openTips(row.s_Open);
        const bool page = row.s_OpenUI == "UIWar";  // a page, which opens below the main bars
        g_openDlgWithName(row.s_OpenUI, page ? DlgManager::_ui : DlgManager::_window);
    }
};
SCREEN(UITreasure)
