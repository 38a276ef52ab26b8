#include "app/activity/ActBase.h"
#include "cache/activity_rules.h"
#include "kit/amount.h"
#include "kit/prize.h"
#include "kit/rich_text.h"

// One recharge opens a reward on each of the days that follow.
class UIActivityLottery : public ActBase {
    void drawUI() override {
        const Rule& threshold = orEmpty(reader->lastRule(RULE_1001));
        const int64_t amount = conditionOf(threshold);
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_num"].setText(amount);
        nodes["Text_last_num"].setText(progressText(threshold.progress, amount));
        setRich(nodes["Text_tips"], threshold.describe);

        std::vector<Rule> days;
        for (const Rule& rule : reader->rule)
            if (amount && conditionOf(rule, rechargeSteps::RECHARGE) == amount) days.push_back(rule);
        offerNext(reached(threshold), days);
        nodes["ListView_day"].fill(days, [this](Node& cell, const Rule& day) {
            const auto line = firstOf(day.award);
            cell["Text_day"].setText(g_getStrById(1093 /*第%s天*/, {day.index - 1}));
            drawPrize(cell, {.configid = line.configid, .count = line.count}, prizeState(reached(day), claimed(day)),
                      [this, day] { claim(day); });
        });
    }

    // The button leads to the recharge first. Afterwards it claims the first reward that is ready.
    void offerNext(bool recharged, const std::vector<Rule>& days) {
        const auto ready =
            std::find_if(days.begin(), days.end(), [](const Rule& day) { return reached(day) && !claimed(day); });
        const bool waits = recharged && ready != days.end();
        nodes["Text_go"].setText(waits       ? g_getStrById(126 /*领取*/)
                                 : recharged ? g_getStrById(692 /*已达成*/)
                                             : "前往充值");
        Node& button = nodes["Button_go"].setGrey(recharged && !waits);
        if (waits)
            button.onTap([this, day = *ready] { claim(day); });
        else
            button.onTap([] { g_checkActivityOpenJump(RULE_1033); });
    }
};
SCREEN(UIActivityLottery)
