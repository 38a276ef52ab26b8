#include "app/activity/recharge/fund.h"
#include "cache/ActivityCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/rewards.h"

// Opens after a free claim in a fund that the player hasn't bought. It shows the claimed `award`, and what the fund's
// phase `gmid` would have added by now. `goFunc` leads to the purchase.
class UIActivityFundReward : public UIBase {
    const Fund fund{ActivityCache->record(_args["gmid"].toInt())};
    const std::vector<item::Award> award = rewardsOf(_args["award"]);
    const Value goFunc = _args["goFunc"];

    void onInit() override {
        holdEffect(nodes["Panel_effect"], REWARD_TITLE, "animation_1");
        celebrate(_root);
        AudioUtils::playEffect("ui_getgoodsmall");
        showRewards(nodes["ListView_1"], award);
        showRewards(nodes["ListView_2"], fund.fundLine(true));
        nodes["Button_Sure"].onTap([this] {
            goFunc.call();
            close();
        });
        nodes["Button_back"].onTap([this] { closeUI(); });
        nodes["Panel_touch"].onTap([this] { close(); });
    }

    void closeUI() override {
        close();
        g_checkWeakGuideOver(name());
    }
};
SAMPLE(UIActivityFundReward, {{"gmid", 104814}, {"award", Value::list({{{"configid", DIAMONDS}, {"count", 50}}})}})
SCREEN(UIActivityFundReward)
