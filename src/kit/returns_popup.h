#pragma once
#include "frame/ui_base.h"
#include "proto/item.h"
#include "tables/table.h"

using Awards = std::vector<item::Award>;
void addReturns(Awards&, const std::vector<List::Pair>&, int64_t times = 1);  // adds items; equal ones are summed up

// Base class for popups that ask before something is given up, and show what the player gets back. Roles of the layout:
// "returns" (a list for showRewards), "text" (rich), "none" (shown if nothing comes back) and "ok". Copy
// res/ccs/UIResearchSure.xml. A tap beside the popup only closes it.
class ReturnsPopup : public UIBase {
protected:
    void showReturns(const std::string& text, Awards);  // call it first: until then OK does nothing
    virtual void giveUp() = 0;  // called by OK: checks the price and sends; the popup stays open
};
