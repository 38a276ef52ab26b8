#include "app/adventure/trial.h"
#include "cache/TrialCache.h"
#include "frame/frame.h"
#include "kit/tabs.h"

// The ranking `rankdata` (shared Rankers) of the track `ctype`, and what its places earn.
class UIAdventureTrialRank : public UIBase {
    const int64_t ctype = _args["ctype"].toInt(1);
    const std::shared_ptr<Rankers> rankdata = _args["rankdata"].to<Rankers>();
    RankList ranks{nodes["Panel_rank_show"], 624 /*未上榜*/,
                   [](int64_t level) { return g_getStrById(614 /*第%s关*/, {level}); },
                   [](int64_t power) { return power ? g_getStrById(715 /*战力：*/) + std::to_string(power) : ""; }};
    Tabs tabs{nodes, [this](int64_t page) {
                  nodes["Panel_rank_show"].setVisible(page == 1);
                  nodes["Panel_reward_show"].setVisible(page == 2);
              }};

    void onInit() override {
        ranks.unrankedValue = TrialCache->getTypchapterData(ctype).maxchapterid;  // shown for a player who isn't listed
        drawBands(*this, trialBands(ctype));
        tabs.select(1);
        drawUI();
    }

    void drawUI() override { ranks.draw(trialRanks(*rankdata)); }
};
SAMPLE(UIAdventureTrialRank,
       {{"ctype", 1},
        {"rankdata",
         std::make_shared<Rankers>(Rankers{{.id = 1001, .name = "晨羽", .param = 212, .lv = 140, .power = 912000},
                                           {.id = 1002, .name = "晚钟", .param = 187, .lv = 131, .power = 804500}})}})
SCREEN(UIAdventureTrialRank)
