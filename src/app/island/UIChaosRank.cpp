#include "app/island/chaos_screen.h"
#include "kit/bands.h"
#include "kit/most_of_drop.h"
#include "kit/rank_list.h"
#include "kit/sample_ranking.h"
#include "kit/tabs.h"

using chaos::ChaosActor;

// Who has cleared the most floors of the chaos realms (`loglist`), and what the places earn.
class UIChaosRank : public UIBase {
    const std::vector<Ranked> entries = ranked(*_args["loglist"].to<std::vector<ChaosActor>>(), &ChaosActor::layers);
    RankList ranks{nodes, 624 /*未上榜*/, [](int64_t layers) { return g_getStrById(2856 /*通关层数：%s*/, {layers}); }};
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};

    void onInit() override {
        nodes["Text_des_5"].setText(g_getStrById(2855 /*前50名可获得排名奖励*/));
        ranks.look = nullptr;
        ranks.draw(entries);
        tabs.select(1);
    }

    void drawPage(int64_t page) {
        nodes["ListView_list"].setVisible(page == 1);
        nodes["ListView_list_reward"].setVisible(page == 2);
        if (page != 2) return;
        std::vector<Band> bands;
        for (const TAB_ChaosReward& row : g_tabSrc<TAB_ChaosReward>())
            bands.push_back({row.u_Rank[0], row.u_Rank[1], mostOfDrop(row.DropId)});
        drawBands(*this, bands);
    }
};
SAMPLE(UIChaosRank, {{"loglist", sampleRanking(&ChaosActor::playerid, &ChaosActor::headid, &ChaosActor::layers, 60)}})
SCREEN(UIChaosRank)
