#include "app/activity/ActBase.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "kit/effect.h"

// Three eggs: one each for Saturday, Sunday and Monday. The `rewardstatus` of a rule is 1 for an opened egg, and 2 for
// a missed one.
class UIActivityWork : public ActBase {
    void drawUI() override {
        const Date today = g_FormatUnixTime2Date(g_server_time);
        const int toSaturday = today.weekday > 1 ? 6 - today.weekday : -2;
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_time"].setText(
            g_getStrById(1327 /*活动时间：*/) +
            g_getStrById(2030 /*%s 至 %s*/, {dateAfter(today, toSaturday), dateAfter(today, toSaturday + 2)}));
        for (size_t i = 0; i < 3; i++) {
            const bool given = i < reader->rule.size();
            nodes[{"Panel_egg_", i + 1}].setVisible(given);
            if (given) drawEgg(reader->rule[i], i + 1);
        }
    }

    static std::string dateAfter(const Date& from, int days) {
        return dayText(g_getAppointTimestamp(0, 0, 12 + 24 * days, from.day, from.month, from.year));
    }

    void drawEgg(const Rule& rule, size_t slot) {
        constexpr int64_t WOBBLE = 118, MISSED = 2;
        static constexpr const char* EGGS[] = {"Image_blue_egg", "Image_violet_egg", "Image_orange_egg"};
        Node &nest = nodes[{"Panel_effect_", slot}], &effect = nodes[{"Panel_effect_get_", slot}];
        effect.clear();
        if (claimable(rule)) loopEffect(effect, WOBBLE, Words{"animation", slot}.text);
        const bool missed = rule.rewardstatus == MISSED;
        nest[EGGS[slot - 1]].setVisible(!claimable(rule)).setGrey(missed);
        nest["Image_ready"].setVisible(claimable(rule));
        nest["Image_overdue"].setVisible(claimed(rule));
        nest["Image_overdue"].setPicture({"ui_activitywork_", missed ? 5 : 7, ".png"});
        nest.onTap(claimed(rule) ? Fn() : [this, rule] { claim(rule); });
        const auto line = [&](size_t place) {
            if (place >= rule.award.size()) return Words("");
            return Words{g_tab<TAB_Item>(rule.award[place].configid)->s_Name, timesText(rule.award[place].count)};
        };
        nodes[{"Text_diamond_", slot}].setText(line(0));
        nodes[{"Text_explore_", slot}].setText(line(1));
    }
};
SCREEN(UIActivityWork)
