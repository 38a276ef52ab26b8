#pragma once
#include "app/activity/ActBase.h"

// A month card, read from its record: first the rule of the recharge that activates it, then one rule for each day.
struct MonthCard {
    int64_t progress = 0, condition = 98;  // money recharged, and how much activates the card
    int64_t statsDay = 0, day = 0;         // days claimed, days reached
    int64_t end = 0;

    // `day` counts each condition that is reached, or with `firstOnly` just the first one of each rule.
    explicit MonthCard(const ActivityRecord&, bool firstOnly = false);
    bool active() const { return progress != 0 && progress >= condition; }
    bool waiting() const { return day > statsDay; }
};

// What both pages of month cards share.
class MonthCardPage : public ActBase {
protected:
    void uiInit() override;
    // The panel needs "Panel_recharge", shown until the card is active, and "Panel_draw", shown from then on.
    void drawCard(Node& panel, const ActivityRecord&, const MonthCard&);
};
