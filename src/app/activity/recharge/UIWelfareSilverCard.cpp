#include "app/activity/recharge/month_card.h"
#include "app/activity/recharge/sale_page.h"
#include "kit/icon.h"

// One month card.
class UIWelfareSilverCard : public MonthCardPage {
    void drawUI() override {
        constexpr size_t SHOWN_RULE = 9;  // a day with the usual reward
        const MonthCard card(*reader);
        drawCard(nodes, *reader, card);
        nodes["Button_draw"].setVisible(card.waiting());
        nodes["Image_received"].setVisible(!card.waiting());
        if (reader->rule.empty()) return;
        const item::Award daily = firstAward(reader->rule[std::min(SHOWN_RULE, reader->rule.size() - 1)].award);
        nodes["Text_dily"].setText(g_getStrById(1705 /*每日可领取钻石%s*/, {daily.count}));
        nodes["Text_continued"].setText(g_getStrById(1706 /*持续领取30天*/));
        showIcon(nodes["Panel_reward"], itemIcon(daily));
        g_showItemTips(nodes["Panel_reward"], daily.configid);
    }
};
SCREEN(UIWelfareSilverCard)
