#pragma once
#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "client.h"
#include "kit/cost.h"
#include "practice/role.h"

// A player of level 30 with money to spend, in the city.
struct Shopper : Client {
    explicit Shopper(const char* edition = "") : Client(edition) {
        logIn();
        role().player.lv = 30;
        role().give({{8002, 9000}, {8001, 980000}});  // 10,000 and a million in all
        advance(0).enterCity();
        settle();
    }

    Shopper& settle() {  // the answers have come, and the popups are closed
        advance(.4);
        for (const char* popup : {"UIReward", "UIVipLevelUp", "UIPlayerLevelUp", "UIOpenSystem", "UITipsList"})
            while (isOpen(popup)) g_closeDlgWithName(popup);
        advance(.1);
        return *this;
    }

    Shopper& press(std::string_view widget) {
        tap(widget);
        return settle();
    }

    Shopper& pay(std::string_view widget) {  // with the desktop's stand-in
        tap(widget).advance(.3);
        EXPECT_NE(text("Text_tips").find("不会支付任何费用"), std::string::npos);
        return press("Button_Sure");
    }

    Shopper& openStore(int page) {
        g_openDlgWithName("UIRechargeTitle", DlgManager::_ui, {{"selectPage", page}}, 9999);
        return settle();
    }

    Shopper& recharge(int package) {  // 1 is the cheapest
        openStore(1).pay(Words{"ListView_charge[", package - 1, "]/Button_race"}.text);
        g_closeDlgWithName("UIRechargeTitle");
        return *this;
    }

    Shopper& openWelfare(int64_t activityid, int64_t picture = 1) {
        g_closeActivityView();
        g_openDlgWithName("UIWelfareTitle", DlgManager::_ui,
                          {{"guide", true}, {"activityid", activityid}, {"picture", picture}}, 9999);
        return settle();
    }

    Shopper& skipDays(int days) {
        skip(days * int64_t(86400)).advance(2);
        return settle();
    }
};

// How many of an item the player has gained since the object was made, or since the last call.
class Gain {
    const int64_t item;
    int64_t held = heldOf(item);

public:
    explicit Gain(int64_t item) : item(item) {}

    int64_t operator()() {
        const int64_t before = std::exchange(held, heldOf(item));
        return held - before;
    }
};
