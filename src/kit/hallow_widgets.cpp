#include "kit/hallow_widgets.h"

#include <algorithm>

#include "frame/frame.h"
#include "tables/attribute.h"

void drawBonuses(Node& list, const Bonuses& now, const Bonuses& next) {
    list.fill(now, [next](Node& cell, const Bonus& one) {
        const auto row = g_tab<TAB_Attribute>(one.id);
        const double coming = bonusTo(next, one.id);
        const auto set = [&cell](const char* role, const Words& words, bool shown = true) {
            if (Node* text = cell.role(role)) text->setText(words).setVisible(shown);
        };
        cell.role("picture")->setPicture({"res/icon/UIAttribute/attribute_", row->Icon, ".png"});
        set("name", row->s_Describe);
        set("value", bonusText(one));
        set("line", {row->s_Describe, "+", bonusText(one)});
        set("next", bonusText({one.id, coming}));
        set("gain", {"+", bonusText({one.id, coming - one.value})}, coming > one.value);
    });
}

Bonuses withThoseOf(Bonuses now, const Bonuses& next) {
    for (const Bonus& coming : next)
        if (std::none_of(now.begin(), now.end(), [&](const Bonus& one) { return one.id == coming.id; }))
            now.push_back({coming.id});
    return now;
}

std::string hallowPicture(const TAB_HallowsRule& rule, bool locked) {
    return Words{"res/icon/Sacristy/sacristy_", locked ? "lock_" : "", rule.Icon, ".png"}.text;
}

std::string campTitle(int64_t camp) {
    return g_getStrById(2059 /*%s阵营*/, {g_getStrById(1792 /*科学*/ + within(camp, 1, 5) - 1)});
}
