#include "app/island/chaos_screen.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rich_text.h"

// Offers one more attempt at the chaos realms, and points to the privilege pack. setData takes its `cost`, its `kind`
// (a ChaosScreen::Purpose) and the `call` that buys it.
class UIChaosTips : public UIBase {
    void onInit() override {
        nodes["Text_tips"].setText(g_getStrById(1290 /*特权礼包：每日免费次数+%s…*/,
                                                {packBonus(FREE_CHAOS_ATTEMPTS), packBonus(BOUGHT_CHAOS_ATTEMPTS)}));
        nodes["Button_go"].onTap([this] {
            close();
            openRechargeStore(StoreTab::Privileges);
        });
        nodes["Button_Close"].onTap([this] { close(); });
        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>();
        drawUI();
    }

    void drawUI() override {
        nodes["Text_activate"].setVisible(RechargeCache->chaosVip);
        nodes["Button_go"].setVisible(!RechargeCache->chaosVip);
    }

    void setData(const Value& offer) override {
        const int64_t cost = offer["cost"].toInt(chaosAttempts().price()), kind = offer["kind"].toInt();
        const TextId text = kind == ChaosScreen::Challenge ? 2113 /*次数不足，是否花费%s%s购买…*/
                            : kind == ChaosScreen::Sweep   ? 2112 /*次数不足，是否花费%s%s购买…*/
                                                           : 1289 /*是否花费%s%s购买1次挑战？*/;
        setQuestion(nodes["Text_des"], g_getStrById(text, {Attempts::CURRENCY, cost}));
        nodes["Button_Sure"].onTap([this, cost, buy = offer["call"]] {
            if (g_player.diamond < cost) return g_openGetAway(Attempts::CURRENCY);
            close();
            buy.call();
        });
    }
};
SAMPLE(UIChaosTips, {{"cost", 50}, {"kind", 1}})
SCREEN(UIChaosTips)
