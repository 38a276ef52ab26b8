#include "app/activity/recharge/month_card.h"

#include "frame/durations.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"

MonthCard::MonthCard(const ActivityRecord& record, bool firstOnly) {
    constexpr int64_t DAYS = 30;
    if (!record.rule.empty()) condition = conditionOf(record.rule[0]);
    for (const Rule& rule : record.rule) {
        if (rule.ruletype == RULE_1033 || rule.ruletype == RULE_1001) {
            progress = rule.progress;
            continue;
        }
        statsDay += rule.ruletype == GIFT_1002 && claimed(rule);
        for (const int64_t target : rule.condition) {
            day += target != 0 && target <= rule.progress;
            if (firstOnly) break;
        }
    }
    const int64_t today = record.rule.size() > 1 ? record.rule[1].progress : DAYS;
    end = g_getAppointTimestamp(59, 59, 23) + (DAYS - today) * DAY;
}

void MonthCardPage::uiInit() {
    nodes["Button_source"].onTap([this] {
        g_closeActivityView();
        g_openDlgWithName("UIRechargeTitle", DlgManager::_ui,
                          {{"selectPage", int(StoreTab::Vip)}, {"aviewbase", aviewbase}}, ABOVE_ALL);
    });
}

void MonthCardPage::drawCard(Node& panel, const ActivityRecord& record, const MonthCard& card) {
    panel["Panel_recharge"].setVisible(!card.active());
    panel.role("bar")->setPercent(std::min(100., percentOf(card.progress, card.condition)));
    panel["Text_now"].setText(g_getStrById(1708 /*当前充值：%s元*/, {card.progress}));
    panel["Text_activate"].setText(g_getStrById(1709 /*累计充值%s元后激活*/, {card.condition}));
    panel["Button_charge"].onTap([] {
        g_closeActivityView();
        g_checkActivityOpenJump(RULE_1033);
    });

    panel["Panel_draw"].setVisible(card.active());
    panel["Text_day"].setText(g_getStrById(1986 /*已领取%s天*/, {card.statsDay}));
    countdown(panel["Text_expire"], card.end);
    const size_t next = size_t(card.statsDay) + 1;
    if (next >= record.rule.size()) {
        panel["Button_draw"].onTap([] { g_showTipsById(846 /*已领取*/); });
        return;
    }
    const activity::MSG_ACTIVITY_ONREWARD_REQ request{
        .gmid = record.gmid, .index = record.rule[next].index, .count = 1};
    panel["Button_draw"].onTap([this, request] { submit(request, [this] { drawUI(); }); });
}
