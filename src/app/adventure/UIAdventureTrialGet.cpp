#include "app/adventure/trial.h"
#include "cache/TrialCache.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "tables/campaign.h"
#include "tables/local_data.h"

// Claims the next first-clear step of the plan `tid`.
class UIAdventureTrialGet : public UIBase {
    const int64_t tid = _args["tid"].toInt();

    void onInit() override {
        _args.ignore("rewardindex");
        drawUI();
    }

    void drawUI() override {
        const auto step = getStageClearData(tid, trialPlan(tid - PLANS_BEFORE).rewardindex + 1);
        showRewards(nodes["ListView_reward"], stepRewards(step->u_Reward));
        nodes["Text_get_level"].setText(step ? g_getStrById(603 /*通关%s关可领取*/, {step->Param})
                                             : g_getStrById(2214 /*已全部通关*/));
        nodes["Button_Sure"].setVisible(bool(step)).onTap([this] { claimNextStep(*this, tid, [this] { close(); }); });
    }
};
SAMPLE(UIAdventureTrialGet, {{"tid", 3}})
SCREEN(UIAdventureTrialGet)
