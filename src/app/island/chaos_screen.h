#pragma once
#include "cache/chaos.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "proto/chaos.h"

// What the hub of the chaos realms and the floors of one share: the attempts in "Text_frequency" and "Text_cost", and
// their purchase with "Button_buy".
class ChaosScreen : public UIBase {
public:
    enum Purpose { Purchase, Challenge, Sweep };  // of a bought attempt

protected:
    void onInit() override;
    void midnightRefresh() override;
    void drawCounts();
    // Runs `act` where an attempt is left; else offers one, and runs `afterPurchase` once it is asked for.
    void withAttempt(Purpose, const Fn& act, Fn afterPurchase);

private:
    void offer(Purpose, Fn then);
};
