// The recharge state, and what starts a payment.
#include "cache/RechargeCache.h"
#include "cache/account.h"
#include "cache/phone_orders.h"
#include "cache/player.h"
#include "client.h"
#include "frame/phone.h"
#include "kit/offer.h"
#include "pretend.h"

using namespace recharge;

namespace {
// A phone, with the orders that its bridge is given.
struct Purchase : testing::Test, PhoneLayer {
    Client client;
    std::vector<PayArgs> orders;

    Purchase() {
        platform = Platform::Android;
        phoneLayer = this;
    }

    ~Purchase() override { phoneLayer = nullptr; }

    Value call(const PhoneCall&) override {
        orders.push_back(g_sdk_pay_args);
        orderFrom("127.0.0.1");
        return {};
    }
};

const PayArgs gems{"gems", "宝石", "一袋", 6, "cny", "11", "12"};
}  // namespace

TEST_F(Purchase, EachTapIsOneOrderWithAllItsFields) {
    if (marlo()) GTEST_SKIP() << "there only the button buys";
    client.answer(MSG_RECHARGE_GETRECHARGELIST_RESP{
        .rechargelist = {{.product = "dear", .price = "30", .currency = "cny"},
                         {.product = "cheap",
                          .price = "0.99",
                          .title = "T",
                          .describe = "D",
                          .currency = "usd",
                          .rechargeproduct = "play.cheap",
                          .commodityid = "ios.cheap"},
                         {.product = "unlisted", .price = "0.5", .rechargetype = 1}}});
    client.open("UIRechargeTitle", {{"selectPage", 1}}).advance(.3);
    EXPECT_EQ(client.widget("ListView_charge").cells(), 2);
    EXPECT_EQ(client.text("ListView_charge[0]/Text_race"), "$0.99");
    client.tap("ListView_charge[0]/Button_race").advance(.1).tap("ListView_charge[1]/Image_sack");
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_EQ(orders[1].recharId, "dear");
    const PayArgs& cheap = orders[0];
    EXPECT_EQ(commaRecord({cheap.recharId, cheap.productName, cheap.productDes, priceText(cheap.price), cheap.currency,
                           cheap.rechargeproduct, cheap.commodityid}),
              "cheap,T,D,0.99,usd,play.cheap,ios.cheap");
}

TEST_F(Purchase, NothingThatCannotBeHadStartsOne) {
    const std::pair<Offer, const char*> cases[] = {{{.product = gems, .bought = 2, .limit = 2}, "已售罄"},
                                                   {{.product = gems, .end = g_server_time - 1}, "已结束"},
                                                   {{.product = gems, .vip = 1}, "贵族1可购买"},
                                                   {offerOfCharge(77), "暂时无法购买，请稍后再试"},
                                                   {offerOf(Product{.price = "nan"}), "暂时无法购买，请稍后再试"}};
    for (const auto& [offer, toast] : cases) {
        EXPECT_FALSE(buy(offer));
        EXPECT_EQ(client.toasts(), toast);
    }
    EXPECT_TRUE(orders.empty());
    EXPECT_TRUE(buy({.product = gems, .bought = 1, .limit = 2, .end = g_server_time}));
    EXPECT_EQ(orders.size(), 1u);
}

TEST_F(Purchase, NothingIsOrderedWhilePaymentsAreClosed) {
    g_server_is_closed = true;
    g_payFunc(gems);
    g_server_is_closed = false;
    EXPECT_NE(client.toasts(), "");
    EXPECT_TRUE(orders.empty());
}

TEST_F(Purchase, TheDesktopOrdersNothingFromARealServer) {
    platform = Platform::Desktop;
    g_payFunc(gems);
    EXPECT_FALSE(client.isOpen("UISureAgain") || g_manager->findMoreAny("UISureAgain"));
    EXPECT_NE(client.toasts(), "");
    EXPECT_EQ(client.sent(), "");
    EXPECT_TRUE(orders.empty());
}

TEST_F(Purchase, PacksForDiamondsGoToTheGameServerOnce) {
    const Offer pack = offerOf(GiftPack{.costtype = 2, .costnum = "100", .giftid = 7});
    g_player.diamond = 100;
    buy(pack);
    buy(pack);
    EXPECT_EQ(client.sent(), "MSG_RECHARGE_BUY_REQ giftid: 7");
    buy(offerOf(GiftPack{.costtype = 2, .costnum = "100", .giftid = 8}));
    EXPECT_EQ(client.sent(), "MSG_RECHARGE_BUY_REQ giftid: 8") << "another one needn't wait for the answer";
    EXPECT_TRUE(orders.empty());
}

TEST(RechargeState, FindsWhatRulesSellAndKnowsThePrivileges) {
    Client client;
    client.answer(MSG_RECHARGE_GETRECHARGELIST_RESP{.giftlist = {{.giftid = 22001, .buycount = 1}}});
    EXPECT_TRUE(RechargeCache->fastSpace);
    client.answer(MSG_RECHARGE_GETRECHARGELIST_RESP{
        .rechargelist = {{.product = "package", .price = "6"}, {.product = "product", .activityid = 5}},
        .giftlist = {{.product = "pack", .giftid = 22001, .activityid = 5},
                     {.costnum = "30", .giftid = 22003, .buycount = 1, .activityid = 6}}});
    client.answer(MSG_RECHARGE_GETRECHARGELIST_RESP{.returncode = 1019});
    EXPECT_FALSE(RechargeCache->fastSpace);
    EXPECT_TRUE(RechargeCache->chaosVip);
    EXPECT_EQ(RechargeCache->getRechargeDataByChargeid(5)->recharId, "product");
    EXPECT_EQ(RechargeCache->getRechargeDataByChargeid(6)->price, 30);
    EXPECT_FALSE(RechargeCache->getRechargeDataByChargeid(0));
}

TEST(RechargeState, OrdersLevelPacks) {
    Client client;
    g_player.lv = 20;
    client.answer(MSG_RECHARGE_GETRECHARGELIST_RESP{
        .giftlist = {{.giftid = 1, .buycount = 1, .buymax = 1, .lv = 5},
                     {.giftid = 2, .buymax = 1, .lv = 30},
                     {.giftid = 3, .buymax = 1, .commodityid = "pack", .lv = 10},
                     {.giftid = 4, .buymax = 1, .lv = 20},
                     {.giftid = 5, .buymax = 1, .surplustime = 1, .commodityid = "pack", .lv = 10},
                     {.giftid = 6, .buymax = 1}}});
    std::vector<int64_t> order;
    for (const GiftPack& pack : RechargeCache->getLvPack()) order.push_back(pack.giftid);
    EXPECT_EQ(order, (std::vector<int64_t>{4, 3, 2, 1}));
}

TEST(LimitedPacks, AreCountedUntilTheyAreGone) {
    Client client;
    client.answer(MSG_RECHARGE_LIMITGIFTPACK_RESP{
        .giftlist = {{.giftid = 1, .buymax = 2, .rechargetype = 6}, {.giftid = 2, .buymax = 9, .rechargetype = 32}}});
    client.answer(MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{.rechargetype = 6, .giftid = 1});
    EXPECT_EQ(RechargeCache->getOpenTypeByType(6).at(0).buycount, 1);
    client.answer(MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{.rechargetype = 6, .giftid = 1});
    client.answer(MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{.rechargetype = 32, .giftid = 2});
    EXPECT_TRUE(RechargeCache->openGiftList.empty());
}

TEST(LimitedPacks, PopUpOnceNothingIsInTheWay) {
    Client client;
    Pretended popup("UIActivityLimit"), guide("UIGuildTask");
    const auto push = [&](int64_t type) {
        client.answer(MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{
            .optype = 1, .rechargetype = type, .giftlist = {{.popid = 3}, {.popid = 4}}});
    };
    push(7);
    EXPECT_EQ(popup.opened, 0);  // there is no limited pack
    client.open("UIGuildTask");
    push(6);
    client.advance(2.1);
    g_closeDlgWithName("UIGuildTask");
    g_is_ios_check = true;
    client.advance(2.1);
    g_is_ios_check = false;
    EXPECT_EQ(popup.opened, 0);
    client.advance(1.1);
    EXPECT_EQ(popup.args["popid"].toInt(), 3);
    EXPECT_TRUE(RechargeCache->reddotLimitgift());
    g_closeDlgWithName("UIActivityLimit");
    client.advance(2.1);
    EXPECT_EQ(popup.opened, 1);  // the second pack waits
}
