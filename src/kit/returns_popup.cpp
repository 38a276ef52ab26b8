#include "kit/returns_popup.h"

#include <algorithm>

#include "frame/dlg_manager.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"

void addReturns(Awards& all, const std::vector<List::Pair>& more, int64_t times) {
    for (const List::Pair& one : more) {
        const auto same = [&](const item::Award& award) { return award.configid == one.id; };
        if (const auto known = std::find_if(all.begin(), all.end(), same); known != all.end())
            known->count += one.count * times;
        else if (one.count * times > 0)
            all.push_back({.configid = one.id, .count = one.count * times});
    }
}

void ReturnsPopup::showReturns(const std::string& text, Awards returns) {
    if (Node* label = nodes.role("text")) setQuestion(*label, text);
    if (Node* none = nodes.role("none")) none->setVisible(returns.empty());
    if (Node* ok = nodes.role("ok")) ok->onTap([this] { giveUp(); });
    if (Node* list = nodes.role("returns")) showRewards(list->setVisible(!returns.empty()), returns);
}
