#include "app/island/treasure_war.h"
#include "cache/fight.h"
#include "kit/popups.h"
#include "tables/fight.h"

// The stages of the treasure war, with their stars, boxes and locks.
class UIWar : public UIBase {
    void onInit() override {
        const auto opens = [this](const char* button, const char* screen) {
            nodes[button].onTap([screen] { g_openDlgWithName(screen); });
        };
        opens("Button_rank", "UIWarRank");
        opens("Button_atlas", "UITreasureList");
        opens("Button_shop", "UITreasureShop");
        opens("Button_sacrifice", "UITreasureFete");
        nodes["Button_tips"].onTap([] { g_openRule(WAR_RULE); });
        addReddot(nodes["Button_sacrifice"], [] { return TreasureCache->reddotTreasureBuilding(); },
                  {.dx = -17, .dy = -17});
        drawOn<treasure::MSG_TREASURE_GETBOXREWARD_RESP, treasure::MSG_TREASURE_AUTO_RESP,
               treasure::MSG_TREASURE_BUY_RESP>();
        on([this](const treasure::MSG_TREASURE_INFO_RESP&) { showNewest(); });
        seedLineup(TREASURE_WAR_LINEUP);
        showNewest();
    }

    void showNewest() {
        drawUI();
        nodes["ListView_list"].scrollTo(100);
    }

    void drawUI() override {
        drawWarAttempts(*this);
        nodes["Text_stars"].setText(TreasureCache->tolstar);
        nodes["ListView_list"].fill(stages(), drawStage);
    }

    // Those that the server has listed, then those that are shown in advance.
    static std::vector<int64_t> stages() {
        std::vector<int64_t> all;
        for (const WarStage& listed : TreasureCache->maplist) all.push_back(listed.stage);
        const auto shown = g_tabSrc<TAB_TreasureStagel>([](const TAB_TreasureStagel& row) { return row.Show == 1; });
        while (all.size() < shown.size()) all.push_back(int64_t(all.size()) + 1);
        return all;
    }

    static std::string lockNotice(int64_t stage) {
        return g_getStrById(
            TreasureCache->mapdata(stage) ? 2259 /*累计获得%s星后开启*/ : 2772 /*通关上一章且累计获得%s星…*/,
            {g_tab<TAB_TreasureStagel>(stage)->Progress});
    }

    static void drawStage(Node& cell, int64_t stage) {
        const auto row = g_tab<TAB_TreasureStagel>(stage);
        const bool open = TreasureCache->isStageOpen(stage);
        const int64_t stars = orEmpty(TreasureCache->mapdata(stage)).starnum;
        int64_t allStars = 0;
        for (const TAB_TreasureLevel* level : treasureLevels(stage)) allStars += int64_t(level->u_StarType.size());

        cell["Image_bg"].setPicture({"res/icon/UIWar/war_", row->Banner, ".png"}).setGrey(!open);
        cell["Text_chapter_num"].setText(row->s_Name);
        cell["Text_star_num"].setText(g_getStrById(1218 /*%s/%s*/, {stars, allStars}));
        cell["Image_perfect"].setVisible(stars >= allStars);
        cell["Panel_open"].setVisible(open);
        cell["Image_mask"].setVisible(!open);
        cell["Text_ten_tips"].setText(row->s_Name);
        cell["Text_notice"].setText(lockNotice(stage));
        cell["Button_reward"].setDot(TreasureCache->reddotTreasureReward(stage), -10, -15).onTap([stage] {
            g_openDlgWithName("UIWarReward", DlgManager::_window, {{"stage", stage}});
        });
        cell.onTap([stage] { enter(stage); });
    }

    static void enter(int64_t stage) {
        if (resumeBattle(FIGHT_TYPE_12000, TREASURE_WAR_LINEUP)) return;
        if (TreasureCache->isStageOpen(stage))
            openWarStage(stage);
        else
            g_openTips(lockNotice(stage));
    }
};
SCREEN(UIWar)
