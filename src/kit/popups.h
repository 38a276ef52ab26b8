#pragma once
#include <vector>

#include "frame/dlg_manager.h"
#include "proto/item.h"

// The popups that many screens open, each with the arguments that it takes. See also g_award and g_showItemNotEnough
// (items.h), g_showItemTips (frame/widgets.h) and `confirm`.

// UIRule: a row of TAB_Rule; the same with a percentage for each paragraph; a text with "|" between its paragraphs.
void g_openRule(int64_t ruleId, DlgManager::Layer = DlgManager::_window);
void g_openRule(int64_t ruleId, const std::vector<int64_t>& percents, DlgManager::Layer = DlgManager::_window);
void g_openRuleText(const std::string& paragraphs, DlgManager::Layer = DlgManager::_window);

// UIGetAway: where an item comes from; with `star` where a hero of that star is missing.
void g_openGetAway(int64_t itemId, int64_t star = 0, DlgManager::Layer = DlgManager::_window);

// UIRewardBox: what a box or a step would give, under `text` or the usual words.
void g_openRewardBox(const std::vector<item::Award>&, const std::string& text = "",
                     DlgManager::Layer = DlgManager::_window);

// UIAddBuy: sells one more use of something that is limited.
struct AddBuy {
    int64_t needMoney = 0;              // the price
    std::string funcDes;                // what it buys
    int64_t buyMaxNum = 0, buyNum = 0;  // uses allowed and bought
    Fn call;                            // after OK, while one is left; a screen gives it through `bound`
};
void g_openAddBuy(const AddBuy&, DlgManager::Layer = DlgManager::_window);
