#pragma once
#include "app/activity/ActBase.h"

// A month card as its record tells it: first the rule that activates it by recharging, then one for each day.
struct MonthCard {
    int64_t progress = 0, condition = 98;  // recharged, and what activates it
    int64_t statsDay = 0, day = 0;         // days claimed, days reached
    int64_t end = 0;

    // A rule counts a day for each of its conditions that is reached, or with `firstOnly` for the first alone.
    explicit MonthCard(const ActivityRecord&, bool firstOnly = false);
    bool active() const { return progress != 0 && progress >= condition; }
    bool waiting() const { return day > statsDay; }
};

// What both pages of month cards do.
class MonthCardPage : public ActBase {
protected:
    void uiInit() override;
    // Into a panel with "Panel_recharge" for the time before its activation and "Panel_draw" for the time after it.
    void drawCard(Node& panel, const ActivityRecord&, const MonthCard&);
};
