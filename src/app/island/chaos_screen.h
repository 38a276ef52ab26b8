#pragma once
#include "cache/chaos.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "proto/chaos.h"

// What the hub of the chaos realms and the floors of one share: the attempts in "Text_frequency" and "Text_cost", and
// their purchase with "Button_buy".
class ChaosScreen : public UIBase {
public:
    enum Purpose { Purchase, Challenge, Sweep };  // what a bought attempt is for

protected:
    void onInit() override;
    void midnightRefresh() override;
    void drawCounts();
    // Runs `act` if an attempt is left. Otherwise offers one, and runs `afterPurchase` once its purchase is sent.
    void withAttempt(Purpose, const Fn& act, Fn afterPurchase);

private:
    void offer(Purpose, Fn then);
};
