#include "cache/MazeCache.h"
#include "cache/TreasureCache.h"
#include "cache/entry_gate.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/door.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "tables/fight.h"
#include "tables/island.h"

// The island's modes, one below the other.
class UIIsland : public UIBase {
    void onInit() override {
        followGates(_root, [this] { drawUI(); });
    }

    void drawUI() override {
        auto modes = g_tabSrc<TAB_Island>([](const TAB_Island&) { return true; });
        std::stable_sort(modes.begin(), modes.end(), g_sort_table_min(&TAB_Island::Order));
        nodes["ListView_island"].fill(
            modes, [this](Node& row, const TAB_Island* mode, int index) { drawMode(row, *mode, size_t(index)); });
    }

    void drawMode(Node& row, const TAB_Island& mode, size_t index) {
        static const DotQuestion dots[] = {
            [] { return MazeCache->reddotMaze(); }, [] { return MazeCache->reddotReverse(); },
            [] { return MazeCache->reddotChaos(); }, [] { return TreasureCache->reddotTreasureMain(); }};
        const bool open = isEntryOpen(mode);
        row.name = Words{"Panel_island_", index + 1}.text;
        showDoor(row, "Image_island", {"res/icon/UIIsland/ui_island_", mode.IconShow, ".png"}, open);
        row["Text_name"].setText(mode.s_Name);
        row["Text_des"].setText(mode.s_Des);
        row["Text_openlv"].setText(mode.s_Open).setVisible(!open);
        row["Image_noopen"].setVisible(!open);
        row["ListView_item"].fill(std::vector<int64_t>(mode.u_ItemShow.begin(), mode.u_ItemShow.end()),
                                  [](Node& slot, int64_t item) {
                                      showIcon(slot, itemIcon(item));
                                      g_showItemTips(slot, item);
                                  });
        row.onTap([this, &mode, open] {
            if (open)
                enter(mode);
            else
                g_openTips(mode.s_Open);
        });
        if (open && index < std::size(dots))
            addReddot(row, dots[index], {.dx = -17, .dy = -17});
        else
            remReddot(row);
    }

    void enter(const TAB_Island& mode) {
        if (mode.s_OpenUI == "UIMaze") return enterMaze();
        if (mode.s_OpenUI == "UIReverse" && resumeBattle(FIGHT_TYPE_6002, 10)) return;
        g_openDlgWithName(mode.s_OpenUI, DlgManager::_ui);
    }

    void enterMaze() {
        if (resumeBattle(FIGHT_TYPE_9000)) return;
        submit(maze::MSG_MAZE_OPEN_REQ{}, [] {
            if (MazeCache->MazeData.herolist.empty())
                g_openDlgWithName("UIMazeLine");
            else
                g_openDlgWithName("UIMaze", DlgManager::_ui);
        });
    }
};
SCREEN(UIIsland)
