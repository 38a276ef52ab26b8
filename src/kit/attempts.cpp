#include "kit/attempts.h"

#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/items.h"

static bool affords(const Attempts& attempts, const Buying& how) {
    if (heldOf(Attempts::CURRENCY) >= attempts.price()) return true;
    if (how.shortText)
        g_showTipsById(how.shortText, {g_tab<TAB_Item>(Attempts::CURRENCY)->s_Name});
    else
        g_showItemNotEnough(Attempts::CURRENCY);
    return false;
}

void offerAttempt(UIBase& screen, const Attempts& attempts, const std::string& offer, TextId noneLeft, Fn buy,
                  Buying how) {
    if (attempts.buyable <= 0) return g_showTipsById(noneLeft);
    if (!affords(attempts, how)) return;
    const auto agreed = [asker = ScreenRef(screen), buy = std::move(buy)] {
        if (asker) buy();
    };
    g_confirm(offer, agreed, {.rich = true});
}

void withAttempt(UIBase& screen, const Attempts& attempts, const std::string& offer, TextId noneLeft, Fn buy, Fn act,
                 Buying how) {
    if (attempts.left > 0) return act();
    const auto buyAndAct = [buy, act, how] {
        buy();
        if (!how.waits) act();
    };
    offerAttempt(screen, attempts, offer, noneLeft, buyAndAct, how);
}
