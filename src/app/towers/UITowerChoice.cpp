#include "app/towers/floors.h"
#include "cache/PlayerCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/tower.h"

// A banner for each tower. It stays open below the towers' screens, which call redrawTowerChoice when they close.
class UITowerChoice : public UIBase {
    static constexpr int64_t CLIMB = 1, PURGATORY = 2;

    void onInit() override { drawUI(); }
    void midnightRefresh() override { drawUI(); }

    void drawUI() override {
        std::vector<int64_t> towers;
        for (const TAB_TowerChoice& tower : g_tabSrc<TAB_TowerChoice>()) towers.push_back(tower.id);
        nodes["ListView_Tran"].fill(towers, [](Node& row, int64_t id) { updateItem(row, id); });
    }

    static void updateItem(Node& row, int64_t id) {
        const auto tower = g_tab<TAB_TowerChoice>(id);
        const bool climb = id == CLIMB, closed = !climb && !TowerPurgatoryCache->isOpen();
        const bool dot = climb ? PlayerCache->reddotMainTower(CLIMB_PLAN) : TowerPurgatoryCache->reddotPurTower();
        row.setDot(dot, -10, -12);
        row["Image_Tran"]
            .setPicture({"res/icon/UITowerChoice/ui_towerchoice_", tower->IconShow, ".png"})
            .setGrey(closed);
        for (Node* tapped : {&row, &row["Image_Tran"]}) tapped->onTap([id] { openTower(id); });
        row["Text_title"].setText(climb ? "无限之塔" : "炼狱之塔");
        row["Image_noopen"].setVisible(closed);
        row["Text_openlv"].setText(tower->s_Open).setVisible(closed);
        row["Text_layer_num"].setText(
            g_getStrById(360 /*第%s层*/, {climb ? g_player.tower_process : TowerPurgatoryCache->curlayer + 1}));
        row["ListView_item"].fillCells(tower->u_ItemShow.size(), [tower, closed](Node& cell, int index) {
            const int64_t item = tower->u_ItemShow[size_t(index)];
            showIcon(cell, itemIcon(item));
            setIconGrey(cell, closed);
            g_showItemTips(cell, item);
        });
    }

    static void openTower(int64_t id) {
        if (id == PURGATORY && !TowerPurgatoryCache->isOpen()) return;
        g_openDlgWithName(g_tab<TAB_TowerChoice>(id)->s_OpenUI, DlgManager::_ui, {{"uifrom", "UITowerChoice"}});
    }
};
SCREEN(UITowerChoice)
