#include "app/activity/ActBase.h"
#include "kit/rewards.h"
#include "kit/tabs.h"

// The first recharge of the day, in two tiers.
class UIActivityFirst : public ActBase {
    Tabs tiers{nodes, [this](int64_t) { drawUI(); }};

    const Rule& ruleOf(int64_t tier) const {
        return orEmpty(size_t(tier) <= reader->rule.size() ? &reader->rule[size_t(tier - 1)] : nullptr);
    }

    void uiInit() override {
        nodes["Button_charge"].onTap([] { g_checkActivityOpenJump(RULE_1033); });
        nodes["Button_get"].onTap([this] { claim(ruleOf(tiers.page())); });
        nodes["Text_get"].setText(g_getStrById(126 /*领取*/));
        nodes["Text_overget"].setText(g_getStrById(846 /*已领取*/));
        tiers.select(1);
    }

    void drawUI() override {
        const Rule& rule = ruleOf(tiers.page());
        const bool done = claimed(rule) || reached(rule);
        nodes["Text_pitch"].setText(done ? "今日充值已达标" : "今日再充值");
        nodes["Panel_missing"].setVisible(!done);
        nodes["BitmapFontLabel_1"].setText(std::max<int64_t>(0, conditionOf(rule) - rule.progress));
        showRewards(nodes["ListView_raword"], awardsOf(rule.award),
                    [taken = claimed(rule)](Node& cell, const item::Award&, int) {
                        cell["Image_reward_good"].setVisible(taken);
                    });
        nodes["Image_overget"].setVisible(claimed(rule));
        nodes["Button_get"].setVisible(claimable(rule));
        nodes["Button_charge"].setVisible(!done);
        for (const int64_t tier : {1, 2})
            tiers.button(tier)
                .setText({"充值", conditionOf(ruleOf(tier)), "元"})
                .setDot(claimable(ruleOf(tier)), -6, -6);
    }
};
SCREEN(UIActivityFirst)
