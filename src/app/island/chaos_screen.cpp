#include "app/island/chaos_screen.h"

#include "cache/player.h"
#include "kit/rich_text.h"
#include "proto/recharge.h"

// If the player can't buy an attempt, he is told why.
static bool mayBuy() {
    const Attempts attempts = chaosAttempts();
    const bool full = attempts.left >= chaosAllowance(FREE_CHAOS_ATTEMPTS);
    const TextId refusal = attempts.buyable <= 0 ? 1731 /*购买次数已用完*/
                           : full                ? 1739 /*还有挑战次数，不需要购买*/
                                                 : 0;
    if (refusal) g_showTipsById(refusal);
    return !refusal;
}

void ChaosScreen::onInit() {
    nodes["Button_buy"].onTap([this] { offer(Purchase, nullptr); });
    on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawCounts(); });
    on([this](const recharge::MSG_RECHARGE_GETRECHARGELIST_RESP&) { drawCounts(); });
}

void ChaosScreen::midnightRefresh() {
    send(chaos::MSG_CHAOS_INIT_REQ{});
    drawUI();
}

void ChaosScreen::drawCounts() {
    const Attempts attempts = chaosAttempts();
    nodes["Text_frequency"].setText(g_getStrById(1264 /*%s/%s*/, {attempts.left, chaosAllowance(FREE_CHAOS_ATTEMPTS)}));
    setRich(nodes["Text_cost"], g_getStrById(1540 /*今日还可购买%s次*/, {attempts.buyable}));
    if (Node* sweepAll = nodes.find("Button_fast")) sweepAll->setBright(attempts.left > 0);
}

void ChaosScreen::withAttempt(Purpose purpose, const Fn& act, Fn afterPurchase) {
    if (chaosAttempts().left > 0)
        act();
    else
        offer(purpose, std::move(afterPurchase));
}

void ChaosScreen::offer(Purpose purpose, Fn then) {
    if (!mayBuy()) return;
    const Fn buy = bound([this, then] {
        if (mayBuy() && submit(chaos::MSG_CHAOS_BUY_COUNT_REQ{.num = 1}, {.costs = true}) && then) then();
    });
    g_openDlgWithName("UIChaosTips")
        .setData({{"cost", chaosAttempts().price()}, {"call", buy}, {"kind", int(purpose)}});
}
