// A payment takes a while. Meanwhile the player may tap again or leave, or the system may end the client.
#include "cache/RechargeCache.h"
#include "cache/phone_orders.h"
#include "frame/network.h"
#include "kit/offer.h"
#include "on_phone.h"
#include "practice_player.h"

namespace {
struct Payer : OnPhone {
    Payer(Platform on = Platform::Android, const char* build = "qorvm") : OnPhone(on, build) {
        phone.answer(on == Platform::Android ? "payFuc" : "sdkUpdateIAPInfo", {});  // the store's page stays open
        logIn().enterCity();
        web(paymentAddress("NewOrdermo"), "order,sign");
    }

    GiftPack pack(size_t number = 0) {  // one for money, with a limited number of purchases
        for (const GiftPack& one : RechargeCache->giftlist)
            if (one.costtype == RechargeState::MONEY && one.buymax > 0 && !one.viplv && !one.lv && number-- == 0)
                return one;
        return {};
    }

    int pay(const PayArgs& args) {  // returns how many payments this starts
        phone.heard();
        g_payFunc(args);
        advance(.5);
        const std::string heard = phone.heard();
        return int(timesIn(heard, "payFuc") + timesIn(heard, "sdkUpdateIAPInfo"));
    }

    std::string question() {
        UIBase* const asks = g_manager->findMoreAny("UISureAgain");
        return asks ? std::string(asks->root()["Text_tips"].text()) : "";
    }

    void deliver(const PayArgs& args) {  // the store has told the server
        Caller store(world().line());
        store.connect("");
        store.logIn("lantern");
        store.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        store.scene();
        store.ask<recharge::MSG_RECHARGE_BUY_RESP>(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = args.recharId});
    }
};
}  // namespace

TEST(Payments, WhatMayBePaidAlreadyIsAskedAboutBeforeItIsPaidAgain) {
    Payer client;
    const PayArgs first = payArgsOf(client.pack(0)), second = payArgsOf(client.pack(1));
    ASSERT_NE(second.recharId, "");
    EXPECT_EQ(client.pay(first), 1);
    EXPECT_EQ(client.pay(first), 0);
    EXPECT_NE(client.question().find(first.productName), std::string::npos);
    client.tap("Button_Close").advance(.3);
    EXPECT_EQ(client.pay(second), 1) << "another one";
    client.phone.heard();
    EXPECT_EQ(client.pay(first), 0);
    client.tap("Button_Sure").advance(.5);
    EXPECT_EQ(timesIn(client.phone.heard(), "payFuc"), 1u);

    client.toasts();
    EXPECT_EQ(client.pay(second), 0);
    EXPECT_NE(client.question(), "");
    send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = second.recharId});
    client.advance(1);
    EXPECT_EQ(client.toasts(), "“" + second.productName + "”已到账");
    EXPECT_EQ(client.question(), "") << "nobody must pay again for what is here";
    EXPECT_EQ(client.pay(first), 0);
    client.tap("Button_Close").skip(86400).advance(1);
    EXPECT_EQ(client.pay(first), 1) << "no phone takes a day";
}

TEST(Payments, ThePriceGivesWayToTheNewsOfAFreshPayment) {
    Payer client;
    client.skipTo("12:00").open("UIRechargeTitle", {{"selectPage", 1}}).advance(.5);
    const std::string label = "ListView_charge[0]/Text_race", price = client.text(label);
    client.tap("ListView_charge[0]/Button_race").advance(.5);
    EXPECT_EQ(client.text(label), "处理中");
    EXPECT_EQ(client.skip(600).text(label), price) << "few phones tell that the player has cancelled";
}

TEST(Payments, APhoneThatReportsAFailureMayPayAgain) {
    Payer client(Platform::Ios, "kiv");
    const PayArgs pack = payArgsOf(client.pack());
    EXPECT_EQ(client.pay(pack), 1);
    client.says("sdk_Fail");
    EXPECT_EQ(client.pay(pack), 1);
}

TEST(Payments, OverASlowLineTheGoodsAreToldOnceTheirCountIsKnown) {
    Payer client;
    PayArgs ware;  // an activity sells it, whose record arrives last
    for (const RechargeProduct& one : RechargeCache->rechargelist)
        if (one.title == "启程礼包") ware = payArgsOf(one);
    EXPECT_EQ(client.pay(ware), 1);
    EXPECT_EQ(client.pay(payArgsOf(RechargeCache->getShopList().at(0))), 1);
    platform = Platform::Desktop;  // the test's account logs in by its password
    client.answersAfter(2).breakLine();
    client.deliver(ware);
    client.advance(20);
    EXPECT_EQ(client.question(), "“启程礼包”已到账");
}

TEST(Payments, OfTwoThatNothingTellsApartNoneIsNamed) {
    Payer client;
    const PayArgs first = payArgsOf(RechargeCache->getShopList().at(0)),
                  second = payArgsOf(RechargeCache->getShopList().at(1));
    EXPECT_EQ(client.pay(first) + client.pay(second), 2);
    client.toasts();
    send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = first.recharId});
    EXPECT_EQ(client.advance(1).toasts(), "你的充值已到账");
}

TEST(Payments, WhatIsSoldOnceIsSoldOutOnceItHasArrived) {
    Payer client;
    client.open("UIActivityLifetime").advance(.5).tap("Button_get").advance(.5);
    ASSERT_EQ(timesIn(client.phone.heard(), "payFuc"), 1u);
    client.toasts();
    client.answersAfter(3);  // and many other activities count the payment, too
    send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = g_sdk_pay_args.recharId});
    for (int second = 0; second < 30 && client.toasts().empty(); second++) client.advance(1);
    EXPECT_FALSE(client.shows("Button_get"));
    EXPECT_TRUE(client.shows("Image_got"));
}

TEST(Payments, APrivilegeCountsOnThePagesThatAreOpen) {
    const std::tuple<const char*, int64_t, const char*> pages[] = {{"UIFastFighting", QUICK_IDLE_PACK, "Text_activate"},
                                                                   {"UIRisks", MORE_DISPATCHES_PACK, "Text_activate_1"},
                                                                   {"UIChaosTips", CHAOS_PACK, "Text_activate"}};
    for (const auto& [screen, pack, label] : pages) {
        Client client;
        client.logInVeteran().enterCity().openSample(screen).advance(.5);
        if (screen == std::string("UIRisks")) client.tap("Button_privilege");
        EXPECT_FALSE(client.shows(label)) << screen;
        for (const GiftPack& one : std::vector(RechargeCache->giftlist))
            if (one.giftid == pack && one.costtype == RechargeState::MONEY)
                send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = one.product});
            else if (one.giftid == pack)
                send(recharge::MSG_RECHARGE_BUY_REQ{.giftid = pack});
        client.advance(.5);
        EXPECT_TRUE(client.shows(label)) << screen;
    }
}

TEST(Payments, WhoWasAwayIsToldWhatHasArrived) {
    Payer client;
    const std::pair<const char*, PayArgs> products[] = {{"a pack", payArgsOf(client.pack())},
                                                        {"diamonds", payArgsOf(RechargeCache->getShopList().at(0))}};
    for (const auto& [what, product] : products) {
        SCOPED_TRACE(what);
        EXPECT_EQ(client.pay(product), 1);
        client.logInAnew().enterCity().advance(1);  // the system has ended the client
        EXPECT_EQ(client.question(), "") << "nothing has come yet";
        EXPECT_EQ(client.pay(product), 0);
        client.tap("Button_Close").advance(.3);
        NetWorkManager::sharedInstance().disconnect();
        client.deliver(product);
        client.logInAnew().enterCity().advance(1);
        EXPECT_EQ(client.question(), "“" + product.productName + "”已到账");
        client.tap("Button_Sure").advance(.3).logInAnew().enterCity().advance(1);
        EXPECT_EQ(client.question(), "") << "once";
    }
}
