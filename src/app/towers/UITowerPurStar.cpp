#include "app/towers/floors.h"
#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "kit/tabs.h"

// The cleared floors of the purgatory tower that lack stars: a tab for those with one, a tab for those with two.
class UITowerPurStar : public UIBase {
    Tabs tabs{nodes, [this](int64_t) {
                  drawUI();
                  nodes["ListView_list"].scrollTo(0);
              }};

    void onInit() override {
        drawOn<tower::MSG_TOWER_PURGATORY_STAR_RESP>();
        tabs.select(1);
    }

    void drawUI() override {
        const int64_t stars = tabs.page();
        const std::vector<int64_t>& floors = stars == 1 ? TowerPurgatoryCache->star1 : TowerPurgatoryCache->star2;
        nodes["Image_no_list"].setVisible(floors.empty());
        nodes["Text_king"].setText(g_getStrById(1933 /*还没有%s星通关的楼层*/, {stars}));
        nodes["ListView_list"].fill(floors, [stars](Node& cell, int64_t layer) {
            cell["Text_one_floor"].setText(g_getStrById(360 /*第%s层*/, {layer}));
            drawStar(cell, 2, stars == 2);
            cell["Button_one_floor"].onTap([=] { openPurgatoryFloor(layer, stars); });
        });
    }
};
SCREEN(UITowerPurStar)
