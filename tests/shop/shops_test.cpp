#include "cache/ShopCache.h"
#include "frame/pending_request.h"
#include "kit/goods.h"
#include "shopper.h"

static const shop::Shop& shopOf(int64_t type) { return orEmpty(ShopCache->getShopData(type)); }

static shop::MSG_SHOP_INIT_RESP selling(int64_t type, const shop::Goods& goods) {
    return {.shop = {{.id = type, .configid = type, .goods = {goods}}}};
}

static const shop::Goods stones{
    .id = 1, .num = 10, .itemId = 1001, .costid = 8002, .price = 50, .discount = 10000, .position = 1};

TEST(ItemShop, SellsEachSlotOnceAndRefreshes) {
    Shopper client;
    client.open("UIShop").advance(.4);
    const shop::Goods first = shopOf(1).goods.at(0);
    Gain money(first.costid), wares(first.itemId), diamonds(8002);
    client.tap("Panel_shop_item_1/Text_cost_num").advance(.3).tap("Button_Sure").advance(.1);
    EXPECT_TRUE(client.isOpen("UIReward"));
    EXPECT_NE(client.toasts().find("花费"), std::string::npos);
    EXPECT_EQ(money(), -first.price);
    EXPECT_EQ(wares(), first.num);
    EXPECT_TRUE(client.settle().shows("Panel_shop_item_1/Image_soldout"));
    EXPECT_FALSE(client.tap("Panel_shop_item_1/Text_cost_num").isOpen("UISureAgain"));

    diamonds();
    EXPECT_TRUE(client.widget("Button_refresh_free").dot().on);
    EXPECT_EQ(client.press("Button_refresh_free").text("Text_refresh_free"), "免费刷新(2/3)");
    EXPECT_FALSE(client.widget("Button_refresh_free").dot().on);
    EXPECT_FALSE(client.shows("Panel_shop_item_1/Image_soldout"));
    client.advance(.3);
    for (int free = 0; free < 2; free++) client.tap("Button_refresh_free").advance(.7);
    EXPECT_EQ(diamonds(), 0);
    EXPECT_EQ(client.text("Text_refresh_cost"), "20");
    client.toasts();
    EXPECT_EQ(client.press("Button_refresh").toasts(), "这次需要20钻石");
    EXPECT_EQ(client.press("Button_refresh").text("Text_refresh_times"), "1/10");
    EXPECT_EQ(diamonds(), -20);
    client.advance(.3).tapFast("Button_refresh", 2).advance(.5);
    EXPECT_EQ(diamonds(), -20);

    client.skip(7200).advance(1.1);
    EXPECT_EQ(client.text("Text_refresh_free"), "免费刷新(1/3)");
    client.logInAnew();
    EXPECT_EQ(shopOf(1).freecount, 1);
}

TEST(ItemShop, OrdersNothingThatTheNewDayHasReplaced) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        g_player.diamond = 100;
        client.answer(selling(1, stones)).open("UIShop").advance(.4);
        client.tap("Panel_shop_item_1/Text_cost_num").advance(.3).tap("Button_Sure");  // no limit: not sold out
        EXPECT_EQ(client.sent(), "MSG_SHOP_BUY_GOODS_REQ configid: 1 position: 1 count: 1");
        client.answer(shop::MSG_SHOP_BUY_GOODS_RESP{.goods = stones}).advance(.4);
        if (!marlo()) {  // another purchase doesn't count as the one that he has cancelled
            client.tap("Panel_shop_item_1/Text_cost_num").advance(.3).tap("Button_Close").toasts();
            client.answer(shop::MSG_SHOP_BUY_GOODS_RESP{.goods = {.id = 99}, .award = {{.configid = 1007}}});
            EXPECT_EQ(client.toasts(), "");
        }

        shop::Goods other = stones;
        other.itemId = 1002;
        client.tap("Panel_shop_item_1/Text_cost_num").answer(selling(1, other)).advance(.3);
        if (!marlo()) client.tap("Button_Sure");
        EXPECT_FALSE(client.isOpen("UIShopNewBuy"));
        EXPECT_EQ(client.sent(), "");
        EXPECT_EQ(client.text("Panel_shop_item_1/Text_item_name"), "初级召唤券");
    }
}

TEST(ItemShop, AsksAboutTheNextSlotWhileAnotherPurchaseIsOnItsWay) {
    const std::pair<const char*, const char*> questions[] = {{"", "UISureAgain"}, {"marlo", "UIShopNewBuy"}};
    for (const auto& [edition, question] : questions) {
        SCOPED_TRACE(question);
        Shopper client(edition);
        client.answersAfter(3).open("UIShop").advance(.5);
        const std::string ok = question + std::string("/Button_Sure");
        client.tap("Panel_shop_item_1/Text_cost_num").advance(.5).tap(ok).advance(.5);
        client.tap("Panel_shop_item_2/Text_cost_num").advance(4);
        EXPECT_TRUE(client.shows("Panel_shop_item_1/Image_soldout"));
        g_closeDlgWithName("UIReward");
        ASSERT_TRUE(client.isOpen(question)) << "its price is the same";
        client.tap(ok).advance(4);
        EXPECT_TRUE(client.shows("Panel_shop_item_2/Image_soldout"));
    }
}

TEST(ItemShop, AsksAboutNothingThatIsJustBeingReplaced) {
    const std::pair<const char*, const char*> questions[] = {{"", "UISureAgain"}, {"marlo", "UIShopNewBuy"}};
    for (const auto& [edition, question] : questions) {
        SCOPED_TRACE(question);
        Shopper client(edition);
        client.answersAfter(3).open("UIShop").advance(.5);
        client.tap("Button_refresh_free").advance(1).tap("Panel_shop_item_2/Text_cost_num").advance(.5);
        EXPECT_FALSE(client.isOpen(question)) << "he would get whatever comes to lie there";
        client.advance(3).tap("Panel_shop_item_2/Text_cost_num").advance(.5);
        EXPECT_TRUE(client.isOpen(question));
    }
}

TEST(Mall, SellsWithinLimitsThatTheNextDayRenews) {
    Shopper client;
    Gain diamonds(8002), scrolls(1002);
    client.open("UIShopCentre").advance(.4).tap("ListView_shop[0]/Text_cost_num").advance(.3);
    client.tap("Button_add").tap("Button_add");
    EXPECT_EQ(client.text("Text_total_num"), "150");
    client.press("Button_Sure");
    EXPECT_EQ(diamonds(), -150);
    EXPECT_EQ(scrolls(), 3);
    EXPECT_EQ(client.text("ListView_shop[0]/Text_purchase"), "每日限购：3/10");

    client.tap("ListView_shop[0]/Text_cost_num").advance(.3).tap("Button_max");
    client.press("Button_Sure").toasts();
    EXPECT_EQ(scrolls(), 7);
    EXPECT_EQ(client.tap("ListView_shop[0]/Text_cost_num").toasts(), "已售罄");
    EXPECT_EQ(client.skipDays(1).text("ListView_shop[0]/Text_purchase"), "每日限购：0/10");
}

TEST(Mall, ResetsRefreshesAndRefusesTheGuildShop) {
    Shopper client;
    Gain diamonds(8002);
    client.open("UIShopCentre", Value::list({3, 3})).advance(.4);
    EXPECT_NE(client.toasts().find("暂无公会"), std::string::npos);
    EXPECT_FALSE(client.widget("Image_btn_1").bright());
    EXPECT_EQ(client.tap("Image_btn_3").toasts(), "暂无公会");
    EXPECT_EQ(client.press("Image_btn_4").widget("ListView_shop").cells(), int(shopOf(7).goods.size()));

    client.press("Button_type_2").advance(.5);
    client.press("Button_reset");
    EXPECT_EQ(diamonds(), 0) << "nothing was bought";
    client.tap("ListView_shop[0]/Text_cost_num").advance(.3);
    client.press("Button_Sure");
    diamonds();
    client.press("Button_reset");
    EXPECT_EQ(diamonds(), -100);
    EXPECT_FALSE(client.press("Button_type_4").shows("Text_refresh_free_time"));  // no free refresh has been used yet
    client.press("Button_refresh_free");
    EXPECT_EQ(client.text("Text_refresh_free"), "免费刷新(2/3)");
    EXPECT_EQ(client.text("Text_refresh_free_time").substr(0, 1), "0");
    EXPECT_GT(secondsToFreeRefresh(shopOf(9)), 14000);
    EXPECT_EQ(client.press("Button_type_5").widget("ListView_shop").cells(), int(shopOf(10).goods.size()));
}

TEST(Mall, AClosedTabLooksClosedAndSaysWhyAboveTheGoods) {
    Client client;
    client.logIn().enterCity().open("UIShopCentre").advance(.5);
    EXPECT_TRUE(client.widget("Button_type_5").grey());
    EXPECT_FALSE(client.widget("Button_type_1").grey());
    client.tap("Button_type_5").advance(.4);
    const Node& line = client.widget("UITipsList/Text_des");
    EXPECT_GT(line.toStage({0, 0}).y, client.widget("Button_type_1").centre().y);
    EXPECT_NE(client.toasts().find("级开启"), std::string::npos);
    client.role().player.lv = 30;
    client.advance(.1);
    EXPECT_FALSE(client.widget("Button_type_5").grey());
}

TEST(Mall, ItsDotGoesWithATapOnTheBuildingForOneDay) {
    Shopper client;
    Node& building = g_manager->find("UICity")->root()["Button_mall"];
    EXPECT_TRUE(building.dot().on);
    PushManager::tapped(building);
    EXPECT_FALSE(ShopCache->reddotFirstLogin());
    client.skipDays(1);
    EXPECT_TRUE(ShopCache->reddotFirstLogin());
}

TEST(Goods, TellTheirLimit) {
    Client client;
    const std::pair<shop::Goods, const char*> cases[] = {
        {{.max_buy = 0, .limit = 1}, ""},
        {{.max_buy = 3, .limitshow = 0}, ""},
        {{.buy_count = 1, .max_buy = 3, .limitshow = 1}, "限购：1/3"},
        {{.buy_count = 1, .max_buy = 3, .limit = 2}, "每周限购：1/3"},
        {{.buy_count = 1, .max_buy = 3, .limit = 3}, "每月限购：1/3"},
        {{.buy_count = 1, .max_buy = 3, .limit = 4}, "活动限购：1/3"},
        {{.buy_count = 3, .max_buy = 3, .limit = 1, .buyvipmin = 2}, "贵族2可购买"}};
    for (const auto& [goods, line] : cases) EXPECT_EQ(limitLine(goods), line);
}

TEST(ShopBuy, CountsUpToMoneyAndLimit) {
    const struct {
        int64_t diamonds, limit, bought;
        const char* most;
    } cases[] = {{100000, 0, 0, "99"}, {500, 5, 3, "2"}, {170, 0, 0, "3"}, {500, 5, 5, "0"}, {49, 0, 0, "0"}};

    for (const auto& one : cases) {
        Client client;
        g_player.diamond = one.diamonds;
        client.open(
            "UIShopBuy",
            {{"itemId", 1001}, {"costid", 8002}, {"price", 50}, {"max_buy", one.limit}, {"buy_count", one.bought}});
        client.advance(.3).drag("Button_slippage", 400);
        EXPECT_EQ(client.tap("Button_add").text("Text_buy_num"), one.most);
    }
}

TEST(ShopBuy, ARefusalSaysWhichLevelTheGoodsNeed) {
    Client client;
    client.logIn().role().give({{8002, 100000}});
    client.enterCity().open("UIShopCentre").advance(.5);
    const std::vector<shop::Goods>& goods = ShopCache->getShopData(2)->goods;
    const auto later = std::find_if(goods.begin(), goods.end(), [](auto& one) { return one.buylvmin > g_player.lv; });
    ASSERT_NE(later, goods.end());
    const auto cell = Words{"ListView_shop[", later - goods.begin(), "]"}.text;
    client.widget("ListView_shop").showRow(int(later - goods.begin()));
    client.advance(.1).tap(cell).advance(.3).toasts();
    client.tap("UIShopBuy/Button_Sure").advance(.1);
    EXPECT_NE(client.toasts().find(std::to_string(later->buylvmin) + "级开启"), std::string::npos);
}

TEST(ShopBuy, NobodyBuysAgainWhatALostLineHasHiddenFromHim) {
    for (const bool taken : {true, false}) {
        Shopper client;
        client.open("UIShopCentre").advance(.4).tap("ListView_shop[0]").advance(.4).answersAfter(1);
        if (!taken) client.breakLine();
        client.tap("UIShopBuy/Button_Sure");
        if (taken) client.breakLine();
        client.advance(15);
        EXPECT_EQ(client.isOpen("UIShopBuy"), !taken);
        EXPECT_NE(client.toasts().find("请确认刚才的操作是否成功"), std::string::npos);
    }
}

TEST(ShopBuy, AsksWhomItsOpenerNamesOnce) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "MSG_SHOP_BUY_GOODS_REQ configid: 2 position: 3 count: 2"},
        {"UIGuildWarShop", "MSG_FACTIONWAR_SHOPBUY_REQ id: 4 num: 2"},
        {"UIActivityShop", "MSG_ACTIVITY_ONREWARD_REQ gmid: 5 index: 6 count: 2"},
        {"UIActivitySupportShop", "MSG_ACTIVITY_ONREWARD_REQ gmid: 5 index: 6 count: 2"},
        {"UIChaos", "MSG_CHAOS_BUY_COUNT_REQ num: 2"}};
    for (const auto& [from, request] : cases) {
        Client client;
        const Value offer{{"itemId", 1001}, {"costid", 8002}, {"price", 50}, {"_act_cointNum", 100},
                          {"shopId", 2},    {"position", 3},  {"id", 4},     {"gmid", 5},
                          {"index", 6}};
        client.open("UIShopBuy", offer.with("from", from)).advance(.3).tap("Button_max").tap("Button_Sure");
        EXPECT_EQ(client.shows("UIShopBuy/Button_Sure"), !*from);
        if (!*from) client.tap("Button_Sure");
        EXPECT_EQ(client.sent(), request);
        PendingRequest::lineLost();
        EXPECT_EQ(client.advance(.1).isOpen("UIShopBuy"), !*from) << "a hidden popup must not stay";
    }
}
