#pragma once
#include "frame/ui_base.h"
#include "proto/item.h"
#include "tables/table.h"

using Awards = std::vector<item::Award>;
void addReturns(Awards&, const std::vector<List::Pair>&, int64_t times = 1);  // equal items add up, in their order

// Shows what comes back when something is given up. Roles of the layout: "returns" (a list for showRewards), "text"
// (rich), "none" (shown without returns) and "ok"; res/ccs/UIResearchSure.xml is one to copy. The backdrop only closes.
class ReturnsPopup : public UIBase {
protected:
    void showReturns(const std::string& text, Awards);  // OK does nothing before this
    virtual void giveUp() = 0;                          // OK: tests the price and sends; the popup stays open
};
