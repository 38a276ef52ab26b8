#include "cache/CardCache.h"
#include "frame/frame.h"
#include "kit/cards.h"
#include "kit/items.h"
#include "kit/returns_popup.h"
#include "tables/common.h"

namespace {
// Resets the card `data` and returns all that has been spent on it.
class UICardRaiseSell : public ReturnsPopup {
    const TotemCard card = cardOf(_args["data"]);

    void onInit() override {
        Awards returns;
        addReturns(returns, cardSpent(card));
        const auto rank = [](const item::Award& award) {
            const auto item = g_tab<TAB_Item>(award.configid);
            return std::pair(item->Quality, item->Sequence);
        };
        std::stable_sort(returns.begin(), returns.end(), [&](auto& a, auto& b) { return rank(a) > rank(b); });
        showReturns("", returns);
    }

    void giveUp() override {
        submit(totem::MSG_TOTEM_RESOLVE_REQ{.configid = card.configid},
               [this](const totem::MSG_TOTEM_RESOLVE_RESP& answer) {
                   close();
                   g_award(answer.award);
               });
    }
};
}  // namespace
SAMPLE(UICardRaiseSell, {{"data", {{"configid", 1701101}, {"lv", 24}, {"grade", 3}}}})
SCREEN(UICardRaiseSell)
