#include "app/activity/recharge/sale_page.h"
#include "cache/player.h"
#include "kit/icon.h"

// The level fund: bought once, then two rewards at each of its levels.
class UIWelfareFund : public SalePage {
    std::optional<bool> isBought;  // as last drawn

    void uiInit() override {
        nodes["Image_title"].setPicture(bannerPath(7));
        nodes["Button_back"].setVisible(marlo() && aviewbase).onTap(g_closeActivityView);
    }

    void drawUI() override {
        const Rule& purchase = orEmpty(reader->lastRule(RULE_1035));
        const bool bought = reached(purchase);
        if (bought && isBought == false) g_showTipsById(2158 /*购买成功，奖励已可领取*/);
        if (!reader->rule.empty()) isBought = bought;
        drawOffer(nodes["Button_charge"], nodes["Text_charge"], soldOnce(purchase, bought));

        std::vector<Rule> steps = reader->rulesOf(LEVEL_4004);
        std::sort(steps.begin(), steps.end(), [](const Rule& one, const Rule& other) {
            return std::pair(claimed(one), one.index) < std::pair(claimed(other), other.index);
        });
        nodes["ListView_list"].fill(std::move(steps), [this, bought](Node& cell, const Rule& step) {
            drawRewards(cell, step);
            drawState(cell, step, bought);
        });
    }

    static void drawRewards(Node& cell, const Rule& step) {
        std::vector<item::Award> awards = awardsOf(step.award);
        cell["Panel_second"].setVisible(awards.size() > 1);
        awards.resize(2);
        showIcon(cell["Image_dia"], itemIcon(awards[0].configid));
        g_showItemTips(cell["Image_dia"], awards[0].configid);
        cell["Text_num"].setText(g_getBigNumString(awards[0].count));
        showIcon(cell["Image_mond"], itemIcon(awards[1].configid));
        g_showItemTips(cell["Image_mond"], awards[1].configid);
        cell["Text_amo"].setText(g_getBigNumString(awards[1].count));
    }

    void drawState(Node& cell, const Rule& step, bool bought) {
        constexpr Color AHEAD{108, 104, 103}, REACHED{119, 38, 17};
        const bool ready = bought ? reached(step) : g_player.lv >= conditionOf(step), taken = bought && claimed(step);
        cell["Text_lv"].setText(g_str_i188n(step.describe));
        if (marlo()) {
            cell["Text_lv"].setColor(ready || bought ? REACHED : AHEAD);
            cell["Image_lv_light_bg"].setVisible(ready || bought);
        }
        cell["Image_got"].setVisible(taken);
        cell["Image_not"].setVisible(bought && !taken && !ready);
        cell["Text_yes"].setText(g_getStrById(taken ? 846 /*已领取*/ : ready ? 126 /*领取*/ : 1958 /*未达成*/));
        cell["Button_yes"].setVisible(!bought || (ready && !taken)).setGrey(!ready).onTap([this, step, bought] {
            if (bought)
                claim(step);
            else
                g_showListTips(g_getStrById(1864 /*请先购买基金*/));
        });
    }
};
SCREEN(UIWelfareFund)
