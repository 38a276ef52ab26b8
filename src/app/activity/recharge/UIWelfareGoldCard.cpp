#include "app/activity/recharge/month_card.h"
#include "kit/rewards.h"

// Both month cards.
class UIWelfareGoldCard : public MonthCardPage {
    static constexpr int64_t SMALL = 1, LARGE = 2;

    void drawUI() override {
        drawPanel(nodes["Panel_main_silver"], SMALL);
        drawPanel(nodes["Panel_main_gold"], LARGE);
    }

    void drawPanel(Node& panel, int64_t picture) {
        const ActivityPtr record = ActivityCache->getGmdataByPicidAndActid(activities::MonthCards, picture);
        panel.setVisible(record != nullptr);
        if (!record) return;
        const MonthCard card(*record, picture == LARGE);
        drawCard(panel, *record, card);
        panel["Button_draw"].setGrey(!card.waiting());
        showRewards(panel["ListView_daily"], awardsOf(orEmpty(record->lastRule(GIFT_1002)).award));
    }
};
SCREEN(UIWelfareGoldCard)
