#include "app/supreme/tiers.h"
#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/offer.h"
#include "kit/rewards.h"
#include "tables/campaign.h"

// Sells the competition's reward pass.
class UISupremeRewardBuy : public UIBase {
    static constexpr int64_t PLAN = 10, PASS = 5;
    const GiftPack pass = listedPass();

    static GiftPack listedPass() {
        for (const GiftPack& pack : RechargeCache->giftlist)
            if (pack.rechargetype == PASS) return pack;
        return {};
    }

    static std::vector<item::Award> planRewards() {
        std::vector<item::Award> all;
        for (const TAB_StageClear& step : g_tabSrc<TAB_StageClear>()) {
            if (step.Type != PLAN) continue;
            for (const item::Award& reward : rewardsOfPairs(step.u_Reward)) {
                const auto same = [&](const item::Award& other) { return other.configid == reward.configid; };
                if (const auto known = std::find_if(all.begin(), all.end(), same); known != all.end())
                    known->count += reward.count;
                else
                    all.push_back(reward);
            }
        }
        return all;
    }

    void onInit() override {
        showRewards(nodes["ListView_reward_1"], awardsOf(pass.award));
        showRewards(nodes["ListView_reward_2"], planRewards());
        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>();
        drawUI();
    }

    void drawUI() override {
        const Offer offer = offerOf(listedPass());
        const bool bought = offer.soldOut() || offer.bought > pass.buycount;
        drawOffer(nodes["Button_buy"], nodes["Text_qian"], offer);
        nodes["Button_buy"].setVisible(!bought && !offer.missing());
        nodes["Text_missing"].setVisible(offer.missing());
        nodes["Image_after_buy"].setVisible(bought);
    }
};
SCREEN(UISupremeRewardBuy)
