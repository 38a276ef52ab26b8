#include "app/activity/recharge/fund.h"
#include "cache/ActivityCache.h"
#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/offer.h"
#include "kit/rewards.h"

// Sells the phase `gmid` of a growth fund, whose picture is `imgIndex`.
class UIActivityFundBuy : public UIBase {
    const ActivityPtr acData = ActivityCache->record(_args["gmid"].toInt());
    const int64_t imgIndex = _args["imgIndex"].toInt();

    const ActivityRecord& phase() const { return orEmpty(acData.get()); }

    Offer offer() const {
        Offer sold = offerOf(Fund(acData).purchase, saleEnd(phase()));
        sold.limit = 1;
        return sold;
    }

    void onInit() override {
        const Fund fund(acData);
        nodes["Image_fund"].setPicture({"res/icon/UIActivityFund/activityfund_get_", imgIndex, ".png"});
        nodes["text_num"].setText(phase().parameters.empty() ? 0 : phase().parameters[0]);
        showRewards(nodes["ListView_1"], awardsOf(fund.purchase.award));
        showRewards(nodes["ListView_2"], fund.fundLine(false));
        drawOffer(nodes["Button_go"], nodes["Text_15"], offer());
        nodes["Button_go"].onTap([this] { purchase(); });
    }

    void purchase() {
        if (!phaseBeforeIsBought(phase())) return g_showTipsById(3113 /*请先购买上一期基金*/);
        if (!buy(offer())) return;
        RechargeCache->g_isBuyActivityFunc = true;
        close();
    }
};
SAMPLE(UIActivityFundBuy, {{"gmid", 104814}, {"imgIndex", 1}})
SCREEN(UIActivityFundBuy)
