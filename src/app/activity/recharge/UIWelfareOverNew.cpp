#include "app/activity/recharge/calendar_fund.h"
#include "app/activity/recharge/sale_page.h"
#include "frame/durations.h"
#include "kit/icon.h"
#include "kit/prize.h"
#include "kit/rich_text.h"

// The fund whose calendar begins anew every 30 days from the activity's start.
class UIWelfareOverNew : public SalePage {
    static constexpr int64_t CYCLE = 30;
    static constexpr size_t BEST_DAY = 10;

    int64_t firstMidnight() const {
        const Date start = g_FormatUnixTime2Date(reader->starttime);
        return reader->starttime - (start.hour * HOUR + start.minute * MINUTE + start.second);
    }

    int64_t daysBegun() const { return std::max<int64_t>(1, (g_server_time - firstMidnight() + DAY - 1) / DAY); }
    int64_t cycleDay() const { return (daysBegun() - 1) % CYCLE + 1; }
    int64_t cycleEnd() const { return firstMidnight() + (daysBegun() - cycleDay() + CYCLE) * DAY; }

    void drawUI() override {
        const Rule& purchase = orEmpty(reader->lastRule(RULE_1035));
        const bool bought = purchase.progress != 0;
        const std::vector<Rule> days = reader->rulesOf(GIFT_1002);
        nodes["Image_character"].setVisible(reader->inside == 1);
        nodes["Image_title"].setVisible(reader->inside != 1);
        drawNotices();
        drawBestReward(days.size() < BEST_DAY ? 0 : firstOf(days[BEST_DAY - 1].award).configid);

        drawCalendarFundOffer(nodes, soldOnce(purchase, bought));
        nodes["Image_tip"].setVisible(!bought);
        nodes["Text_buy_des"].setText(g_getStrById(bought ? 2160 /*领取进度*/ : 2159 /*购买倒计时*/));
        nodes["Image_5"].setVisible(bought);
        nodes["Text_buy_num"].setText({days.empty() ? 0 : days.front().progress, "/", days.size()});
        nodes["Image_5_0"].setVisible(!bought);
        countdown(nodes["Text_buy_num_5"], cycleEnd());
        nodes["ListView_1"].fill(days,
                                 [this](Node& cell, const Rule& day, int index) { drawDay(cell, day, index + 1); });
    }

    void drawNotices() {
        const std::string both = g_str_i188n(reader->des);
        std::vector<std::string_view> parts = splitText(both, "|");
        parts.resize(2);
        setRich(nodes["Text_20"], parts[0]);
        setRich(nodes["Text_20_0"], parts[1]);
    }

    void drawBestReward(int64_t item) {
        Node& slot = nodes["Panel_best_reward"].setVisible(item != 0);
        showIcon(slot, itemIcon(item));
        g_showItemTips(slot, item);
    }

    void drawDay(Node& cell, const Rule& day, int64_t number) {
        const bool begun = number <= cycleDay() && !claimed(day);
        drawPrize(cell, firstAward(day.award), prizeState(number <= day.progress, claimed(day)),
                  [this, day] { claim(day, 0); });
        cell["Text_day"].setText(g_getStrById(1093 /*第%s天*/, {number})).setVisible(!begun);
        cell["Image_get_bg"].setVisible(begun);
        cell["Image_frame"].setVisible(number % 5 == 0);
        cell["Image_4"].setVisible(number % 5 != 0);
    }
};
SCREEN(UIWelfareOverNew)
