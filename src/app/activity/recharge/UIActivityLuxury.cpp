#include "app/activity/recharge/sale_page.h"
#include "kit/prize.h"

// The value weekly card: bought once, then one reward a day.
class UIActivityLuxury : public SalePage {
    int64_t daysAhead = 0;  // 1 when a day has ended since the server sent the record
    bool dayEnded = false;

    bool isReached(const Rule& day) const { return day.progress + daysAhead >= conditionOf(day); }

    void backendUpdate() override {
        daysAhead = 0;
        ActBase::backendUpdate();
    }

    void drawUI() override {
        const Rule& purchase = orEmpty(reader->firstRule(RULE_1035));
        const bool bought = claimed(purchase);
        countdown(nodes["Text_time"], reader->endtime, {.text = 1405 /*剩余时间：%s*/});
        nodes["Text_tips"]
            .setText(g_getStrById(3266 /*立即获得钻石%s*/, {firstOf(purchase.award).count}))
            .setVisible(!bought);
        drawOffer(nodes["Button_buy"].setVisible(!bought), nodes["Text_buy"], soldOnce(purchase, bought));

        const std::vector<Rule> days = reader->rulesOf(GIFT_1002);
        const auto next = std::find_if(days.begin(), days.end(),
                                       [this](const Rule& day) { return !claimed(day) && !isReached(day); });
        const int counted = bought ? int(next - days.begin()) : -1;
        nodes["ListView_days"].fill(days, [this, counted](Node& cell, const Rule& day, int index) {
            drawDay(cell, day);
            if (index == counted)
                countdown(cell["Text_day"], g_getAppointTimestamp(59, 59, 23), {.ended = [this] { endDay(); }});
        });
    }

    void drawDay(Node& cell, const Rule& day) {
        constexpr Color READY{0x41, 0xFF, 0x5B}, WHITE{};
        const Prize state = prizeState(isReached(day), claimed(day));
        const item::Award award = firstAward(day.award);
        drawPrize(
            cell, award, state, [this, day] { claim(day); }, 26);
        cell["Text_name"].setText(g_tab<TAB_Item>(award.configid)->s_Name);
        stopCountdown(cell["Text_day"]);
        cell["Text_day"].setText(state == Prize::Ready ? g_getStrById(333 /*点击领取*/) : g_str_i188n(day.describe));
        cell["Text_day"].setColor(state == Prize::Ready ? READY : WHITE);
    }

    void endDay() {
        if (std::exchange(dayEnded, true)) return;
        daysAhead = 1;
        delayFunc([this] { drawUI(); });
    }
};
SCREEN(UIActivityLuxury)
