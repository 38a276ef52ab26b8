#include "app/activity/ActBase.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/popups.h"

// The daily sign-in. The `progress` of each rule is the day that the player has reached. Today's reward can be claimed
// a second time after a recharge.
class UIWelfareTitleSign : public ActBase {
    bool chargeenough = false;

    void uiInit() override {
        nodes["Button_tips"].onTap([this] { showRules(42 /*每日签到*/); });
        nodes["Text_residuals"].setText(g_getStrById(1679 /*每日0点刷新*/));
        nodes["Image_activity_show"].setPicture(bannerPath(6));
    }

    void drawUI() override {
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_des"].setText(reader->des);
        std::vector<Rule> showrule;
        chargeenough = false;
        for (const Rule& rule : reader->rule)
            if (rule.ruletype == CHARGE_1001 || rule.ruletype == CHARGE_1003)
                chargeenough = reached(rule);
            else
                showrule.push_back(rule);
        nodes["ListView_days"].fill(showrule,
                                    [this](Node& cell, const Rule& day, int index) { drawDay(cell, day, index + 1); });
    }

    void drawDay(Node& cell, const Rule& day, int dayindex) {
        const bool today = day.progress == dayindex, again = today && day.rewardstatus == 1;
        const auto reward = firstOf(day.award);
        Node& slot = cell.role("prize")->setTouchable(true);
        slot.name = Words{"Panel_item_", dayindex}.text;  // the guide looks for this name
        showIcon(slot, itemIcon(reward.configid, reward.count));
        const std::string label = g_getStrById(1093 /*第%s天*/, {conditionOf(day)});
        cell["Text_nowdays"].setText(label);
        cell["Image_nowday"].setVisible(today);
        cell["Text_6"].setText(label).setVisible(!today);
        cell["Image_reclaim"].setVisible(again);
        cell["Image_gets"].setVisible(claimed(day) && !again);
        cell["Panel_effect_get"].clear();
        if (claimable(day)) loopEffect(cell["Panel_effect_get"], ITEM_GLOW).setScale(.78f);
        if (!claimed(day) || again || g_IsInGuide())
            slot.onTap([this, day, dayindex] { rewardItem(day, dayindex); });
        else
            g_showItemTips(slot, reward.configid);
    }

    void rewardItem(const Rule& day, int dayindex) {
        const bool guided = g_IsInGuide();
        if (guided) g_checkLearnTaskEnd(name());
        if (dayindex > day.progress) {
            g_showTipsById(1406 /*尚未达成*/);
            if (!guided) openItem(firstOf(day.award).configid, DlgManager::_tips);
        } else if (dayindex == day.progress && day.rewardstatus == 1 && !chargeenough) {
            confirm(g_getStrById(1095 /*充值后可再次领取，现在前…*/), [] { g_checkActivityOpenJump(RULE_1033); });
        } else {
            claim(day);
        }
    }
};
SCREEN(UIWelfareTitleSign)
