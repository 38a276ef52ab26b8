// Gift offers and the battle pass.
#include "cache/ItemCache.h"
#include "cache/RechargeCache.h"
#include "centre.h"
#include "kit/dates.h"
#include "kit/main_screens.h"
#include "practice/activity.h"

namespace {
int64_t held(int64_t item) { return ItemCache->getItemCount(item); }

struct Gifts : CentreTest {
    Client& openTab(int64_t outside, ActivityId id) {
        g_closeActivityView();
        const auto category = ActivityState::getActivityDesp(outside, 1);
        tapButton([&] { return barButtonOf(*category); });
        return tapTab(outside, id);
    }

    bool startsPayment(const std::string& button) {
        client.tap(button).advance(.1);
        return g_manager->findMore("UISureAgain", "payment");
    }

    void tapAndSettle(const std::string& widget) {
        client.tap(widget).advance(.4);
        if (g_manager->findMore("UISureAgain", "payment"))
            client.tap("Button_Sure");  // the practice game's stand-in for a payment
        settle();
    }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Editions, Gifts, testing::Values("", "marlo"));

TEST_P(Gifts, ALevelBringsAPackThatIsBoughtOrExpires) {
    const auto levelUp = [this](int64_t level) {
        while (client.role().player.lv < level) client.role().give({{8004, 100}});
        client.advance(1.5);
        g_closeDlgWithName("UILevelUp");
    };
    enter(18);
    EXPECT_FALSE(barButton("UIActivityLimit"));
    levelUp(19);
    ASSERT_TRUE(client.isOpen("UIActivityLimit"));
    EXPECT_EQ(client.text("Text_cost"), "￥30");
    EXPECT_FALSE(client.shows("Button_right"));
    const int64_t scrolls = held(1003);
    tapAndSettle("Button_cost");
    EXPECT_EQ(held(1003), scrolls + 5);
    EXPECT_FALSE(client.isOpen("UIActivityLimit"));
    EXPECT_FALSE(barButton("UIActivityLimit"));

    client.role().player.lv = 47;
    settle();
    levelUp(48);
    EXPECT_TRUE(barButton("UIActivityLimit"));
    client.skip(24 * 3600 + 1).advance(1.1).sent();
    EXPECT_FALSE(barButton("UIActivityLimit"));
    g_closeDlgWithName("UIActivityLimit");
    EXPECT_FALSE(client.open("UIActivityLimit").advance(.2).isOpen("UIActivityLimit"));
}

TEST_P(Gifts, APackForDiamondsStaysChosenAfterItsFirstPurchase) {
    client.logInVeteran().enterCity();
    tapBar("UIActivityLimit").tap("Button_right").advance(.3);
    EXPECT_TRUE(client.shows("Image_cost"));
    const int64_t diamonds = g_player.diamond;
    client.tap("Button_cost").advance(.3);
    EXPECT_EQ(g_player.diamond, diamonds) << "it asks first";
    tapAndSettle("Button_Sure");
    EXPECT_EQ(g_player.diamond, diamonds - 680);
    EXPECT_EQ(client.text("Text_cost"), "680");
    EXPECT_EQ(client.text("Text_number"), "限购：1/2");
}

TEST_P(Gifts, TheQuestionAboutTheNextPackStaysWhenTheLastOneComes) {
    client.logInVeteran().enterCity();
    tapBar("UIActivityLimit").tap("Button_right").advance(.3);
    const int64_t diamonds = g_player.diamond;
    client.answersAfter(2).tap("Button_cost").advance(.5).tap("Button_Sure").advance(.5);
    client.tap("Button_cost").advance(3);
    ASSERT_EQ(g_player.diamond, diamonds - 680);
    g_closeDlgWithName("UIReward");
    client.advance(1).tap("Button_Sure").advance(3);
    EXPECT_EQ(g_player.diamond, diamonds - 2 * 680);
}

TEST_P(Gifts, ThePassGrantsLevelsAndMakesUpForThePremiumOnes) {
    enter(20);
    client.role().give({{1096, 850}});
    did(practice::Summon, 30);
    tapBar("UIActivityWar");
    EXPECT_EQ(client.text("Text_activity_time"), "活动时间：" + periodText(g_server_time, g_server_time + 27 * 86400))
        << "it ends at midnight";
    EXPECT_EQ(client.widget("LoadingBar_medal_value").percent(), 85);
    EXPECT_EQ(client.text("Panel_my/Text_lv"), "5");
    const int64_t gold = g_player.gold, diamonds = g_player.diamond;
    client.tap("Button_mission").tap("ListView_mission_reward[0]/Button_get").advance(.8);
    EXPECT_FALSE(client.isOpen("UIActivityWarUp")) << "it waits for the reward popup";
    EXPECT_TRUE(settle().advance(.4).isOpen("UIActivityWarUp"));
    EXPECT_EQ(client.text("BitmapFontLabel_lv"), "1");
    EXPECT_EQ(g_player.gold, gold + 50000);

    client.tap("Button_sure").tap("Button_reward_show").tap("Button_unlock").advance(.4);
    tapAndSettle("Button_buy");
    client.advance(.4).tap("Button_sure");
    EXPECT_EQ(g_player.diamond, diamonds + 680 + 60);
    EXPECT_FALSE(client.shows("Button_unlock"));
    EXPECT_FALSE(client.shows("Image_buy_lock"));
    client.widget("ListView_reward").scrollTo(100);
    EXPECT_EQ(client.advance(.2).text("Panel_my/Text_lv"), "40");

    client.tap("Button_mission").tap("Button_week");
    tapAndSettle("ListView_mission_reward[0]/Button_get");
    const auto status = [](int64_t index) { return record({1029, 1})->ruleAt(index)->rewardstatus; };
    constexpr int64_t DAILY = 1, WEEKLY = 6;
    client.skip(24 * 3600).advance(2);
    EXPECT_EQ(std::pair(status(DAILY), status(WEEKLY)), std::pair(int64_t(0), int64_t(1)));
    client.skip(6 * 24 * 3600).advance(2);
    EXPECT_EQ(status(WEEKLY), 0);
}

TEST_P(Gifts, FastGrowthGoesStepByStep) {
    if (marlo()) GTEST_SKIP() << "there it is not offered";
    enter(34);
    EXPECT_TRUE(barButton("UIActivityGift")->dot().on);
    tapBar("UIActivityGift").tap("ListView_activity[1]/Button_crossing");
    tapAndSettle("Button_free");
    EXPECT_FALSE(barButton("UIActivityGift")->dot().on);
    const int64_t diamonds = g_player.diamond;
    client.tap("Button_buy").advance(.3);
    EXPECT_EQ(g_player.diamond, diamonds);
    tapAndSettle("Button_Sure");
    EXPECT_EQ(g_player.diamond, diamonds - 100);
    client.toasts();
    EXPECT_EQ(client.tap("ListView_activity[2]/Button_crossing").toasts(), "35级开启");
    EXPECT_EQ(client.text("Text_buy_num"), "300");

    send(recharge::MSG_RECHARGE_BARGAINGIFT_REQ{});
    EXPECT_EQ(settle().widget("ListView_activity").cells(), 4);
    client.tap("UIActivityGift/Panel_touch")
        .world()
        .answer(recharge::MSG_RECHARGE_BARGAINGIFT_RESP{.returncode = 1019});
    EXPECT_FALSE(client.open("UIActivityGift").advance(.2).isOpen("UIActivityGift"));
}

TEST_P(Gifts, ExactlyThePicksArriveAndSurviveALogin) {
    enter(15);
    openTab(2, {1055, 1}).tap("ListView_rally[1]/Button_go").advance(.4);
    for (const char* slot : {"Panel_unfixed_1", "Panel_unfixed_2", "Panel_unfixed_3"})
        client.tap(std::string(slot) + "/Panel_item").tap("ListView_equip[0]");
    tapAndSettle("Button_sure");
    client.logInAnew().enterCity();
    EXPECT_FALSE(ActivityCache->reddotEachGmdata(*record({1055, 1})));
    openTab(2, {1055, 1});
    const int64_t scrolls = held(1002), stones = held(1001), refiners = held(1011);
    tapAndSettle("ListView_rally[0]/Button_get");
    EXPECT_EQ((std::vector{held(1002) - scrolls, held(1001) - stones, held(1011) - refiners}),
              (std::vector<int64_t>{15, 300, 9}));
}

TEST(ChosenPacks, MissingPicksAreEmptyAndPicksAreMatchedWithTheirCount) {
    Client client;
    Rule pack = step(1, RULE_1035, {1, 7}, 0);
    pack.award.push_back({.configid = 1002, .count = 5});
    pack.rewardpool.resize(3, {.award = {{.configid = 1002, .count = 5}, {.configid = 1002, .count = 50}}});
    publish(client, activityOf({1055, 1}, {pack}));
    EXPECT_FALSE(client.open("UIActivityTitlePrivate").shows("Button_get"));
    client.tap("Button_go").advance(.4).sent();
    EXPECT_TRUE(client.shows("ListView_equip[0]/Image_black"));
    EXPECT_FALSE(client.shows("ListView_equip[1]/Image_black"));
    g_manager->cleanAll();

    pack.award.resize(1);
    pack.rewardpool.clear();  // nothing to choose
    publish(client, activityOf({1055, 1}, {pack}));
    EXPECT_TRUE(client.open("UIActivityTitlePrivate").shows("Button_get"));
    EXPECT_FALSE(client.shows("Button_go") || client.shows("Panel_unfixed_1/Button_plus"));
}

TEST_P(Gifts, TheUpgradeAddsTheBetterBoxes) {
    enter(15);
    openTab(2, {1053, 1});
    tapAndSettle("ListView_reward[0]/Button_get");
    EXPECT_EQ(std::pair(held(3101), held(3102)), std::pair(int64_t(1), int64_t(0)));
    EXPECT_EQ(client.text("Text_num"), "1");
    client.tap("Image_gift_2/Button_look").advance(.4);
    EXPECT_TRUE(client.widget("Image_gift").grey());
    client.tap("Button_go").tap("Button_up_gift").advance(.4);
    tapAndSettle("Button_go");
    EXPECT_EQ(held(3102), 1);
    EXPECT_FALSE(client.shows("Button_up_gift"));
    EXPECT_FALSE(client.widget("Image_gift_2/Image_jihuo").grey());
}

TEST_P(Gifts, SkinsAreRecommendedOnceADayAndSold) {
    const auto popsUp = [this] {
        client.logInAnew();
        openMainScreens();
        for (client.advance(.5); !ActivityCache->openlist.empty(); client.advance(.4)) {
            if (client.isOpen("UIRemSkin")) return true;
            g_closeActivityView();
        }
        return false;
    };
    enter(20);
    ASSERT_TRUE(popsUp());
    client.tap("CheckBox_1");
    EXPECT_FALSE(popsUp());
    client.skip(24 * 3600);
    EXPECT_TRUE(popsUp());

    client.logInAnew().enterCity();
    openTab(5, {1042, 2});
    tapAndSettle("Button_buy");
    EXPECT_EQ(held(2023), 1);
    EXPECT_EQ(client.text("Text_hero_name"), "晨羽　已拥有") << "its item is in the bag";
    send(item::MSG_ITEM_SKIN_REQ{.itemid = ItemCache->getItemInfoByConfigid(2023)->id});
    client.advance(.1);
    openTab(5, {1042, 2});
    EXPECT_EQ(client.text("Text_hero_name"), "晨羽　已拥有");
    tapTab(5, {1042, 3}).drag("Panel_bg", -80);
    tapAndSettle("Button_buy");
    EXPECT_EQ(held(2036), 1);
    EXPECT_EQ(client.text("Text_skin_name"), "巡天金甲");
    EXPECT_TRUE(client.widget("Button_buy").grey());
    client.tapFast("Button_right", 2).advance(.5);  // the second one while the page still slides
    EXPECT_EQ(client.text("Text_skin_name"), "舞狮少女");
    EXPECT_FALSE(client.widget("Button_buy").grey());

    client.skip(24 * 3600);
    EXPECT_FALSE(popsUp()) << "the hero has a skin for good";
}

TEST_P(Gifts, RechargeGiftsLeaveTheBarWhenAllAreTaken) {
    enter(15);
    tapBar("UIActivityExtra");
    for (const char* row : {"0", "1", "2"}) tapAndSettle(Words{"ListView_list[", row, "]/Button_buy"}.text);
    EXPECT_EQ(client.text("ListView_list[2]/Text_limit"), "限购：1/2");
    tapAndSettle("ListView_list[2]/Button_buy");
    EXPECT_FALSE(barButton("UIActivityExtra"));
}

TEST_P(Gifts, DailyExchangesReturnAtMidnight) {
    enter(15);
    client.skip(7 * 24 * 3600).logInAnew().enterCity();
    for (const bool special : {true, false}) {
        if (!special && marlo()) continue;  // its summoning hall has no gift button
        const auto open = [&] {
            if (special)
                tapBar("UIActivityLimiteSpecial");
            else
                client.open("UICall").advance(.5).tap("Button_gift");
            client.advance(.4);
        };
        const auto dot = [] { return barButton("UIActivityLimiteSpecial")->dot().on; };
        if (special) EXPECT_TRUE(dot());
        open();
        if (special) EXPECT_FALSE(dot()) << "seen in this login";
        const int64_t diamonds = g_player.diamond;
        for (int i = 0; i < 3; i++) tapAndSettle("ListView_gift[0]/Button_buy");
        EXPECT_EQ(diamonds - g_player.diamond, special ? 200 : 300);
        client.skipTo("00:00").advance(2);
        open();
        EXPECT_EQ(client.text("ListView_gift[0]/Text_limit"), "限购：0/2");
        client.tap("Panel_touch").advance(.3);
    }
}

TEST_P(Gifts, TheHeroReturnSellsBoxesAndLeadsToBothWays) {
    enter(40);
    client.skip(7 * 24 * 3600).logInAnew().enterCity();
    openTab(1, {1039, 1}).tap("Button_box").advance(.4);
    tapAndSettle("ListView_boxs[1]/Button_qian");
    EXPECT_EQ(held(1021), 2);
    EXPECT_EQ(client.text("ListView_boxs[1]/Text_last"), "限购：1/1");
    for (const char* way : {"Button_hero_go", "Button_high_go"}) {
        EXPECT_TRUE(openTab(1, {1039, 1}).tap(way).advance(.4).isOpen("UIBackOff"));
        g_closeDlgWithName("UIBackOff");
        client.advance(.2);
    }
}

TEST_P(Gifts, ListsSellOutAndThenStartNoPayment) {
    enter(15);
    client.role().player.vipexp = 5000;
    settle();
    const std::tuple<int64_t, ActivityId, const char*> pages[] = {
        {1, {1025, 1}, "Button_go"}, {2, {1025, 2}, "Button_go"},  {2, {1025, 3}, "Button_get"},
        {2, {1025, 4}, "Button_go"}, {2, {1025, 40}, "Button_go"}, {1, {1051, 1}, "Button_get"}};
    for (const auto& [outside, id, button] : pages) {
        SCOPED_TRACE(id.picture);
        openTab(outside, id);
        const std::string first = std::string("ListView_rally[0]/") + button;
        const std::string title = client.text("ListView_rally[0]/Text_mission");
        const bool sortsAnew = id.picture == 3 || id.picture == 4;
        for (int row = 0; row < client.widget("ListView_rally").cells(); row++) {
            const std::string next = sortsAnew ? first : Words{"ListView_rally[", row, "]/", button}.text;
            for (int taps = 0; taps < 12 && client.shows(next) && !client.widget(next).grey(); taps++)
                tapAndSettle(next);
            if (!sortsAnew) EXPECT_EQ(client.text("ListView_rally[0]/Text_mission"), title);
        }
        for (const Rule& rule : record(id)->rulesOf(RULE_1035))
            EXPECT_EQ(reached(rule), conditionOf(rule, 7) <= 1) << rule.describe;
        if (client.shows(first)) EXPECT_FALSE(startsPayment(first));
    }
    client.role().player.lv = 25;
    EXPECT_EQ(settle().widget("ListView_rally").cells(), 3);
    client.skip(4 * 24 * 3600).advance(2);
    openTab(1, {1051, 1});
    EXPECT_FALSE(startsPayment("ListView_rally[1]/Button_get")) << "its days are over";
}
