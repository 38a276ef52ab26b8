#include "activities.h"
#include "app/activity/reminders.h"
#include "cache/RechargeCache.h"
#include "frame/config.h"
#include "frame/durations.h"
#include "frame/week.h"
#include "kit/goals.h"
#include "platform/device/clipboard.h"
#include "practice/fake_phone.h"
#include "proto/ranking.h"
#include "tables/global_value.h"

using namespace activity;

namespace {
struct ActivityPages : testing::Test {
    Client client;
    practice::FakePhone phone;

    ActivityPages() {
        g_player.lv = 99;
        g_player.id = 7;
    }

    ~ActivityPages() override { copyToClipboard = nullptr; }

    std::string order(const std::string& list = "ListView_rally", const char* label = "/Text_mission") {
        std::string indexes;
        for (int row = 0; row < client.widget(list).cells(); row++)
            indexes += client.text(Words{list, "[", row, "]", label}.text).substr(5, 1);
        return indexes;
    }
};
}  // namespace

TEST_F(ActivityPages, ListsKeepTheirOwnOrderAfterAClaim) {
    const struct {
        const char* page;
        ActivityId id;
        const char *before, *after;
    } cases[] = {{"UIActivityTitleRally", {1021, 1}, "3241", "2413"},
                 {"UIActivityTitleSign", {1022, 1}, "2341", "2413"},
                 {"UIActivityTitleCumRecharge", {1008, 1}, "2341", "2341"},
                 {"UIActivityTitlePrivilege", {1054, 1}, "231", "231"}};

    for (const auto& [page, id, before, after] : cases) {
        const ActivityData data = activityOf(
            id, {step(4, 4012, {9}, 0), step(3, 1033, {5}, 6), step(2, 1033, {5}, 1), step(1, 1033, {1}, 1, 1)});
        publish(client, data);
        client.open(page);
        EXPECT_EQ(order(), before) << page;
        client.answer(MSG_ACTIVITY_ONREWARD_RESP{.gmid = data.gmid + 1, .index = 2, .rewardstatus = 1});
        client.answer(MSG_ACTIVITY_ONREWARD_RESP{.gmid = data.gmid, .index = 3, .rewardstatus = 1});
        EXPECT_EQ(order(), after) << page;
        g_closeActivityView();
    }
}

TEST_F(ActivityPages, LevelGiftsSellOutAndOnlyABoughtPrivilegeIsActive) {
    publish(client, activityOf({1004, 1}, {step(1, 4004, {5, 0, 0, 3, 3}, 9), step(2, 4004, {6, 0, 0, 1, 3}, 9)}));
    RechargeCache->giftlist = {{.giftid = 22001}};
    RechargeCache->giftlist[0].buymax = 1;
    RechargeCache->giftlist[0].viplv = 9;
    client.open("UIActivityTitleLv");
    EXPECT_TRUE(client.widget("ListView_rally[0]/Button_get").grey());
    EXPECT_FALSE(client.widget("ListView_rally[0]/Button_get").taps());
    client.tap("ListView_rally[1]/Button_get").tap("ListView_rally[1]/Button_get");
    EXPECT_EQ(client.sent(), "MSG_ACTIVITY_ONREWARD_REQ gmid: 100401 index: 2 count: 1");
    EXPECT_EQ(client.text("Text_fastfight_click"), "未激活");
    RechargeCache->giftlist[0].buycount = 1;
    g_manager->find("UIActivityTitleLv")->drawUI();
    EXPECT_EQ(client.text("Text_fastfight_click"), "已激活");
}

TEST_F(ActivityPages, APurchaseStaysCountedUntilTheRecordFollows) {
    RechargeCache->rechargelist = {{.product = "pack", .price = "12", .activityid = 5}};
    for (const auto& [page, id, buy, limit] :
         {std::tuple("UIActivityWeeksCard", ActivityId{1046, 1}, "ListView_cards[0]/Button_buy",
                     "ListView_cards[0]/Text_cost_num"),
          {"UIActivitySupportBuy", {1032, 9}, "Button_buy", "Text_limit"}}) {
        const ActivityData data = activityOf(id, {step(1, RULE_1035, {3, 5}, 1)});
        publish(client, data);
        client.open(page).advance(.4).tap(buy).answer(MSG_ACTIVITY_ONREWARD_RESP{.gmid = data.gmid, .index = 1});
        publish(client, activityOf({1021, 1}));
        EXPECT_EQ(client.text(limit), "限购：2/3") << page;
        publish(client, data);
        EXPECT_EQ(client.text(limit), "限购：1/3") << page << ": the server knows best";
        g_closeActivityView();
    }
}

TEST_F(ActivityPages, ACategoryOpensOnTheWantedTabOrTheFirstWithADot) {
    int64_t inside = 0;
    for (const auto& [kind, progress] : {std::pair(1008, 0), {1021, 1}, {1022, 1}}) {
        ActivityData data = activityOf({kind, 1}, {step(1, 1007, {1}, progress)});
        data.inside = ++inside;
        publish(client, data);
    }
    EXPECT_TRUE(client.open("UIActivityTitle", {{"outside", 2}}).isOpen("UIActivityTitleRally"));
    client.tap("ListView_activity[0]/Button_crossing");
    EXPECT_EQ(ActivityCache->openlist, (std::vector<std::string>{"UIActivityTitle", "UIActivityTitleCumRecharge"}));
    client.tap("Button_back");
    EXPECT_TRUE(g_manager->screens.empty());
    EXPECT_TRUE(client.open("UIActivityTitle", {{"outside", 2}, {"gmid", 102201}}).isOpen("UIActivityTitleSign"));
    g_closeActivityView();

    g_player.lv = 9;
    const Value wanted{{"activityid", 1008}, {"picture", 1}};
    client.open("UIActivityTitle", wanted.with("guide", true).with("nolimit", wanted));
    EXPECT_TRUE(client.isOpen("UIActivityTitleCumRecharge")) << "though it opens at level 10";
}

TEST_F(ActivityPages, TheOpeningEventsStandBesideTheirTabs) {
    Client veteran;
    veteran.logInVeteran().open("UIActivityOpenTitle").advance(.5);
    const Node &tabs = veteran.widget("UIActivityOpenTitle/ListView_activity"),
               &page = veteran.widget("UIActivityTitleLv/ListView_rally");
    EXPECT_GT(page.toStage({0, 0}).x, tabs.toStage({tabs.size().width, 0}).x);
}

TEST_F(ActivityPages, HiddenRankersLeaveGapsOnThePodiumAndKeepTheirPlace) {
    ActivityData race = activityOf({1014, 1});
    race.rank = {step(1, 0, {1, 1}, 0), step(2, 0, {2, 10}, 0)};
    publish(client, race);
    const ranking::MSG_RANKING_INFO_RESP ranks{.ranker = {{.id = 1, .index = 1, .name = "甲", .param = 9},
                                                          {.id = 7, .index = 2, .param = 8, .hidden = 1},
                                                          {.id = 3, .index = 3, .name = "丙", .param = 7},
                                                          {.id = 4, .index = 4, .name = "丁", .param = 6}}};
    client.open("UIActivityTitleGold").answer(ranking::MSG_RANKING_INFO_RESP{}).tap("Button_rewards").advance(.4);
    EXPECT_EQ(client.text("Text_rank_all_my"), "未上榜");
    g_closeDlgWithName("UIActivityTitleGoldReward");
    client.tap("Button_rank").answer(ranks).advance(.4);
    EXPECT_EQ(client.widget("ListView_layer_rank").cells(), 3);
    EXPECT_EQ(client.text("Panel_hero_2/Text_player_name"), "丙");
    EXPECT_EQ(client.text("Panel_hero_3/Text_player_name"), "虚位以待");
    EXPECT_EQ(client.text("Panel_my/Text_total_num"), "8");
    g_closeDlgWithName("UIActivityTitleGoldRank");
    EXPECT_EQ(client.tap("Button_rewards").text("Text_rank_all_my"), "2");
}

TEST_F(ActivityPages, AJournalListsItsChainAndKeepsThePopupUpToDate) {
    const ActivityData data = activityOf(
        {1005, 1}, {step(3, 1040, {5, 8014}, 5), step(1, 1040, {9, 8014}, 5), step(2, 1040, {5, 8014}, 5, 1)});
    publish(client, data);
    client.open("UIActivityBox").advance(.4);
    EXPECT_TRUE(client.widget("Image_box").dot().on);
    client.tap("Image_box").advance(.4);
    EXPECT_EQ(order("ListView_can_select", "/Text_name"), "312");
    EXPECT_EQ(client.tap("ListView_can_select[1]/Button_cancels").toasts(), "尚未达成");
    EXPECT_EQ(client.tap("ListView_can_select[0]/Button_cancels").sent(),
              "MSG_ACTIVITY_ONREWARD_REQ gmid: 100501 index: 3 count: 1");
    client.answer(MSG_ACTIVITY_ONREWARD_RESP{.gmid = data.gmid, .index = 3, .rewardstatus = 1});
    EXPECT_EQ(order("ListView_can_select", "/Text_name"), "123");
    EXPECT_FALSE(client.widget("Image_box").dot().on);
}

TEST_F(ActivityPages, EightDaysAreClaimedInOrderAndCountByTheServersClock) {
    setServerTime(todayAt(23, 59, 50));
    publish(client, activityOf({1001, 1}, {step(1, 1002, {1}, 2), step(2, 1002, {2}, 2), step(3, 1002, {3}, 2),
                                           step(4, 1002, {4}, 2)}));
    client.open("UIActivityEight");
    EXPECT_EQ(client.text("Panel_days_3/Text_days"), "00:00:09");
    EXPECT_EQ(client.text("Panel_days_4/Text_days"), "2天后");
    EXPECT_EQ(client.advance(.4).tap("Panel_days_2").toasts(), "请按顺序领取");
    EXPECT_EQ(client.sent(), "");
    EXPECT_EQ(client.advance(11).text("Panel_days_3/Text_days"), "可领取");
    EXPECT_EQ(client.text("Panel_days_4/Text_days").substr(0, 5), "23:59");
}

TEST_F(ActivityPages, TheServicePagesCopyTrulyAndOpenNothingDangerous) {
    publish(client, activityOf({1032, 2}, {step(1, 1002, {1}, 0)}));
    client.open("UISvip").advance(.4);
    EXPECT_EQ(client.tap("Button_copy").toasts(), "复制失败");
    std::string copied;
    copyToClipboard = [&](const std::string& text) {
        copied = text;
        return true;
    };
    EXPECT_EQ(client.advance(.4).tap("Button_copy").toasts(), "已复制");
    EXPECT_EQ(copied, "step 1");

    platform = Platform::Android;
    client.open("UIFeedback").advance(.4);
    const std::string address = sdk_ip_address + "/master/GM/api/get_qcustomer";
    client.toasts();
    for (const char* refused : {"", "help.example", "Intent://pay", "android-app://pay", " javascript:pay()"}) {
        client.web(address, tableToStr({{"url", refused}})).tap("Button_submit").advance(1);
        EXPECT_EQ(phone.heard() + client.toasts(), "暂时联系不上客服，请稍后再试") << refused;
    }
    client.web(address, R"({"url": "talk://to?u=", "key": "7"})").tap("Button_submit").advance(.1);
    EXPECT_EQ(phone.heard(), R"(showService ["talk://to?u=7"])");
    client.web(address, R"({\"url\": \"https:\/\/help.example\"})").tap("Button_submit").advance(.1);
    EXPECT_EQ(phone.heard(), R"(showService ["https://help.example"])");
}

TEST_F(ActivityPages, OneThatHasEndedSaysSoInPlaceOfTheTimeLeft) {
    const struct {
        const char *page, *label;
        ActivityId id;
    } cases[] = {{"UIActivityDragonBoat", "Text_last_time", {1043, 1}},
                 {"UIActivityWishHero", "Text_time", {1040, 1}},
                 {"UIActivityArtifact", "Text_time", {1038, 1}},
                 {"UIActivityBackOff", "Text_time", {1039, 1}}};

    for (const auto& [page, label, id] : cases) {
        const ActivityData data = activityOf(id);
        publish(client, data);
        client.open(page);
        EXPECT_EQ(client.text(label), "剩余时间：01:00:00") << page;
        setServerTime(data.endtime);
        EXPECT_EQ(client.advance(.1).text(label), "活动已结束") << page;
        g_closeActivityView();
    }
}

TEST_F(ActivityPages, TheGoldHarvestAsksOnceAtEachRenewal) {
    setServerTime(todayAt(18, 59, 58));
    client.open("UIGold").sent();
    EXPECT_EQ(client.advance(3).sent(), "MSG_ACTIVITY_GOLD_REQ");
    EXPECT_NE(client.text("Text_refresh_time").find("04:59:5"), std::string::npos);
    g_player.lv++;
    EXPECT_EQ(client.advance(.1).sent(), "MSG_ACTIVITY_GOLD_REQ") << "the sums rise with the level";
}

TEST_F(ActivityPages, RemindersAreLiveInsideTheirWindowsOnly) {
    const int64_t monday = g_server_time - weekSecond(g_server_time);
    g_player.svropenday = 99;
    const auto live = [&](Reminder reminder, int64_t second, ContestStates known) {
        setServerTime(monday + second);
        const std::vector<int64_t> all = liveReminders(known);
        return std::count(all.begin(), all.end(), reminder) > 0;
    };
    for (const auto& [second, expected] : {std::pair(DAY, false),
                                           {2 * DAY + 1, true},
                                           {2 * DAY + 22 * HOUR, false},
                                           {4 * DAY, false},
                                           {5 * DAY + 21 * HOUR, true},
                                           {6 * DAY, false}})
        EXPECT_EQ(live(Tournament, second, {.starTime = monday}), expected) << second;
    EXPECT_TRUE(live(WeeklyContest, 0, {.stage = 2}));
    EXPECT_FALSE(live(WeeklyContest, 0, {.stage = 4}) || live(WeeklyContest, 0, {.stage = 6, .enrolled = 1}));
    EXPECT_TRUE(live(SupremeFinal, 20 * HOUR + 35 * 60 + 59, {.openday = 21}));
    EXPECT_FALSE(live(SupremeFinal, 20 * HOUR + 36 * 60, {.openday = 21}) || live(SupremeFinal, 0, {.openday = 20}));
    const int64_t settled = (globalValue(LEAGUE_SETTLEMENT_DAY) - 1) * DAY + globalValue(LEAGUE_SETTLEMENT_HOUR) * HOUR;
    EXPECT_TRUE(live(TeamLeague, settled - 1, {}));
    EXPECT_FALSE(live(TeamLeague, settled, {}));
}

TEST(Goals, TheBarReachesEachBoxWithItsNeed) {
    for (const auto& [have, percent] : {std::pair(0, 0.f), {1, 12.5f}, {6, 50.f}, {16, 87.5f}, {99, 100.f}})
        EXPECT_FLOAT_EQ(barPercent(have, {2, 6, 12, 20}, {25, 50, 75, 100}), percent) << have;
}
