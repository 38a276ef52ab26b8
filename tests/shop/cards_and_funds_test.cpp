#include "app/activity/bar_entries.h"
#include "app/activity/recharge/fund.h"
#include "app/activity/recharge/month_card.h"
#include "cache/RechargeCache.h"
#include "cache/TopCompetitionCache.h"
#include "practice/rules.h"
#include "shopper.h"

TEST(FirstRecharge, OpensItsStepsDayByDay) {
    Shopper client;
    client.open("UIActivityFirstBig");
    EXPECT_FALSE(client.settle().shows("ListView_list[0]/Button_one_hundred"));
    ASSERT_TRUE(client.press("Button_go_recharge").isOpen("UIRechargeTitle"));
    client.press("Button_recharge").pay("ListView_charge[1]/Button_race").press("Button_back");

    Gain sword(1400112), scrolls(1003);
    client.open("UIActivityFirstBig");
    client.settle().press("ListView_list[0]/Button_one_hundred");
    EXPECT_EQ(sword(), 1);
    EXPECT_TRUE(client.shows("ListView_list[0]/Image_one_hundred") && client.shows("Text_recharge_over"));
    EXPECT_EQ(client.text("ListView_list[1]/Text_one_hundred"), "第2天可领");
    EXPECT_EQ(client.press("Button_hundred").text("Text_recharge"), "累计充值：12元");

    g_closeActivityView();
    client.open("UIActivityFirst");
    EXPECT_TRUE(client.settle().press("Button_get").shows("Image_overget"));
    EXPECT_EQ(scrolls(), 1);
    EXPECT_FALSE(client.shows("BitmapFontLabel_1")) << "nothing is left to recharge";
    EXPECT_EQ(client.press("Button_sixty_eight").text("BitmapFontLabel_1"), "56");

    client.skipDays(1).open("UIActivityFirst");
    EXPECT_EQ(client.settle().text("BitmapFontLabel_1"), "12");
    client.open("UIActivityFirstBig");
    EXPECT_TRUE(client.settle().shows("ListView_list[1]/Button_one_hundred"));
}

TEST(FirstRecharge, ShowsItsHeroesInTheHandbook) {
    Shopper client;
    client.open("UIActivityFirstBig");
    client.settle().press("Image_name_2/Button_look");
    EXPECT_EQ(client.text("UIHandbook/Text_heroname"), client.text("UIActivityFirstBig/Text_name_2"));
}

TEST(MonthCard, CountsItsDays) {
    Client client;
    ActivityRecord record;
    record.rule = {{.ruletype = 1033, .condition = {0}}, {.ruletype = 1002, .condition = {5, 7}, .progress = 7}};
    EXPECT_FALSE(MonthCard(record).active());
    EXPECT_EQ(MonthCard(record).day, 2);
    EXPECT_EQ(MonthCard(record, true).day, 1);
    record.rule[1].progress = 1;
    EXPECT_EQ(MonthCard(record).end, g_getAppointTimestamp(59, 59, 23) + 29 * 86400);
}

TEST(MonthCard, GivesForThirtyDaysAfterARecharge) {
    Shopper client;
    client.recharge(3).openWelfare(1009, 2);
    EXPECT_TRUE(client.shows("Panel_main_gold/Button_charge"));
    EXPECT_EQ(client.text("Panel_main_gold/Text_now"), "当前充值：30元");
    Gain diamonds(8002);
    EXPECT_EQ(client.press("Panel_main_silver/Button_draw").text("Panel_main_silver/Text_day"), "已领取1天");
    EXPECT_EQ(diamonds(), 100);
    EXPECT_TRUE(client.openWelfare(1009, 1).shows("Image_received"));

    client.skipDays(1).logInAnew();
    EXPECT_EQ(client.openWelfare(1009, 1).press("Button_draw").text("Text_day"), "已领取2天");
    EXPECT_EQ(diamonds(), 100);
    client.skipDays(28);
    EXPECT_TRUE(hasSmallMonthCard());
    EXPECT_TRUE(client.skipDays(1).openWelfare(1009, 1).shows("Button_charge"));
    EXPECT_FALSE(hasSmallMonthCard());
}

TEST(Cards, TheLifetimeCardStoresARewardADay) {
    Shopper client;
    Gain gold(8001), scrolls(1003);
    client.openWelfare(1052).press("Button_gift");
    EXPECT_EQ(gold(), 20000);
    EXPECT_TRUE(client.pay("Button_get").shows("Image_got"));
    EXPECT_EQ(client.skipDays(3).openWelfare(1052).text("Text_num"), "4");
    EXPECT_TRUE(client.press("Button_item").shows("Panel_bubble_text_1"));
    EXPECT_EQ(scrolls(), 4);
}

TEST(Cards, TheValueCardOpensItsDaysAndWeekCardsSellOut) {
    Shopper client;
    Gain diamonds(8002);
    EXPECT_EQ(client.openWelfare(1047).text("ListView_days[0]/Text_day"), "第1天");
    EXPECT_EQ(client.pay("Button_buy").text("ListView_days[0]/Text_day"), "点击领取");
    EXPECT_NE(client.text("ListView_days[1]/Text_day").find(':'), std::string::npos);
    client.press("ListView_days[0]");
    EXPECT_EQ(diamonds(), 300 + 200);

    client.openWelfare(1046).pay("ListView_cards[1]/Button_buy");
    EXPECT_EQ(client.text("ListView_cards[1]/Text_cost_num"), "限购：1/2");
    client.pay("ListView_cards[1]/Button_buy").toasts();
    EXPECT_EQ(client.tap("ListView_cards[1]/Button_buy").toasts(), "已售罄");
    EXPECT_EQ(diamonds(), 600);
}

TEST(LevelFund, IsBoughtOnlyByItsOwnPurchase) {
    Shopper client;
    client.openWelfare(1010).recharge(1).toasts();
    EXPECT_EQ(client.tap("ListView_list[0]/Button_yes").toasts(), "请先购买基金");
    EXPECT_NE(client.pay("Button_charge").toasts().find(g_getStrById(2158 /*购买成功，奖励已可领取*/)),
              std::string::npos);
    Gain diamonds(8002);
    EXPECT_EQ(client.press("ListView_list[0]/Button_yes").text("ListView_list[0]/Text_lv"), "20级");
    EXPECT_EQ(diamonds(), 300);
    EXPECT_TRUE(client.shows("ListView_list[2]/Image_not"));
}

static void clearStages(Shopper& client, int64_t stages) {
    client.role().player.levelid = stages;
    client.settle();
}

TEST(GrowthFund, AdvertisesItsPaidLineAndSellsIt) {
    Shopper client;
    clearStages(client, 6);
    Gain gold(8001), diamonds(8002);
    client.openWelfare(1048, 14).toasts();
    EXPECT_FALSE(client.shows("Panel_list_select"));
    EXPECT_EQ(client.tap("Button_get_3").toasts(), g_getStrById(3071 /*通关的关卡不足*/));
    client.tap("Button_get_1").advance(.4);
    EXPECT_FALSE(client.isOpen("UIReward"));
    EXPECT_EQ(gold(), 20000);
    ASSERT_TRUE(client.isOpen("UIActivityFundReward"));
    const Fund fund(ActivityCache->getGmdataByPicidAndActid(1048, 14));
    EXPECT_EQ(fund.fundLine(true).at(0).count, 400);
    EXPECT_EQ(fund.fundLine(false).at(0).count, 2000);

    EXPECT_EQ(client.press("Button_Sure").text("Text_15"), "￥30");
    client.pay("UIActivityFundBuy/Button_go");
    EXPECT_EQ(diamonds(), 300);
    EXPECT_TRUE(client.press("Button_get_1").shows("ListView_reward[0]/Image_got"));
    EXPECT_EQ(diamonds(), 200);
    EXPECT_TRUE(client.tap("Button_get_2").advance(.4).isOpen("UIReward"));
}

TEST(GrowthFund, ShowsTheRewardsOfTwoQuickClaims) {
    Shopper client;
    clearStages(client, 6);
    client.openWelfare(1048, 14).answersAfter(1).tap("Button_get_1").tap("Button_get_2").advance(3);
    EXPECT_TRUE(client.isOpen("UIActivityFundReward"));
    EXPECT_TRUE(client.isOpen("UIReward"));
}

TEST(GrowthFund, ItsPhasesOpenAndAreBoughtInOrder) {
    Shopper client;
    clearStages(client, 80);  // the last step is reached, not passed
    EXPECT_FALSE(client.openWelfare(1048, 14).shows("Panel_list_select"));
    clearStages(client, 81);
    EXPECT_EQ(client.openWelfare(1048, 14).text("Text_phase"), "通关基金·二");
    client.press("Button_buy").toasts();
    EXPECT_EQ(client.tap("UIActivityFundBuy/Button_go").toasts(), g_getStrById(3113 /*请先购买上一期基金*/));
    g_closeDlgWithName("UIActivityFundBuy");
    client.press("Image_pull_bg").press("ListView_province_show[0]");
    EXPECT_EQ(client.text("ListView_reward[0]/Text_score"), "1");
}

TEST(GrowthFund, TheCoinFundSellsMissingPointsLateInTheSeason) {
    Shopper client;
    client.skipToSeasonDay(10).advance(2);
    TopCompetitionCache->openday = 9;
    client.role().did(practice::ArenaFight);
    EXPECT_FALSE(client.settle().openWelfare(1049).shows("Button_cost_add"));
    TopCompetitionCache->openday = 0;  // unknown to players for whom 巅峰竞技 is closed
    Gain diamonds(8002);
    client.openWelfare(1049).press("Button_cost_add").press("Button_Sure");
    EXPECT_EQ(diamonds(), -2 * 20);
    EXPECT_EQ(client.text("Text_cost_coin"), "赛季积分：3");
}

TEST(CalendarFunds, NeedTheLargeMonthCard) {
    Shopper client;
    client.openWelfare(1035).toasts();
    EXPECT_EQ(client.tap("Button_charge").toasts(), g_getStrById(2020 /*需要先激活大月卡*/));
    client.recharge(5);
    Gain diamonds(8002);
    EXPECT_EQ(client.pay("Button_charge").text("Text_buy_num"), "1/30");
    client.press("ListView_1[0]");
    EXPECT_EQ(diamonds(), 1280 + 200);

    g_closeActivityView();
    client.open("UIWelfareOver");
    client.settle().press("ListView_title[1]/Button_crossing").pay("Button_charge");
    EXPECT_EQ(client.text("Text_buy_num"), "1/30");
    EXPECT_TRUE(client.widget("ListView_title[1]/Button_crossing").dot().on);
    EXPECT_FALSE(client.press("ListView_1[0]").widget("ListView_title[1]/Button_crossing").dot().on);
    EXPECT_EQ(diamonds(), 600 + 500);
    EXPECT_GT(getActExitTimes(*ActivityState::getActivityDesp(6007, 1)), g_server_time);
    client.press("ListView_title[0]/Button_crossing").pay("Button_charge");
    EXPECT_EQ(getActExitTimes(*ActivityState::getActivityDesp(6007, 1)), 0);

    client.skipDays(1).logInAnew().open("UIWelfareOver");
    EXPECT_EQ(client.settle().text("Text_buy_num"), "2/30");
}
