// Activities in the practice game, opened from the city by taps.
#include "battle/make_battle.h"
#include "cache/ArenaCache.h"
#include "cache/ItemCache.h"
#include "cache/MailCache.h"
#include "cache/RechargeCache.h"
#include "cache/fight.h"
#include "centre.h"
#include "frame/week.h"
#include "kit/main_screens.h"
#include "practice/activity.h"
#include "tables/fight.h"

namespace {
using ActivityCentre = CentreTest;
}  // namespace

INSTANTIATE_TEST_SUITE_P(Editions, ActivityCentre, testing::Values("", "marlo"));

TEST_P(ActivityCentre, TheBarGrowsWithTheLevelAndHides) {
    enter(7);
    EXPECT_TRUE(barButton("UIActivityEight")->dot().on);
    EXPECT_FALSE(barButton("UIActivityParty"));
    client.role().player.lv = 30;
    settle();
    EXPECT_TRUE(barButton("UIActivityParty"));
    EXPECT_EQ(bool(barButton("UIActivityGift")), !marlo());

    client.skip(7 * 24 * 3600).advance(3);
    tapBar("UISvip").tap("CheckBox_1");
    g_closeActivityView();
    EXPECT_FALSE(barButton("UISvip"));

    g_openDlgWithName("UITower", DlgManager::_ui);
    EXPECT_FALSE(client.advance(.1).shows("ListView_activity"));
    client.logInAnew().enterCity();
    EXPECT_FALSE(barButton("UISvip"));
}

TEST_P(ActivityCentre, NothingMovesInTheBarWhileThePlayerIsAbout) {
    client.logInVeteran();
    AnyModule::restart();
    client.answersAfter(2);
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    client.advance(2.5);
    openMainScreens();                    // before the activities are known
    std::map<std::string, Point> places;  // where each button was first seen
    const auto watch = [&](double seconds) {
        for (; seconds > 0; seconds -= .1) {
            g_manager->frame(.1);
            for (const char* list : {"ListView_activity", "ListView_recharge", "ListView_sys"})
                for (const auto& cell : g_manager->find("UICityActivity")->root()[list].children) {
                    if (!cell->opacity()) continue;
                    const Point at = places.emplace(list + cell->name, cell->position()).first->second;
                    ASSERT_EQ(std::pair(at.x, at.y), std::pair(cell->position().x, cell->position().y)) << cell->name;
                }
        }
    };
    watch(12);
    EXPECT_GE(places.size(), 6u);
    for (const auto& [gmid, record] : ActivityCache->datacaches)
        for (Rule& rule : record->rule) rule.rewardstatus = 1;  // no reward is left to claim
    cityActivityBar()->drawEventsAct();
    watch(1);
    g_openDlgWithName("UITower", DlgManager::_ui);
    client.advance(.2);
    g_closeDlgWithName("UITower");
    watch(1);
}

TEST_P(ActivityCentre, AnActivityThatEndsLeavesTheBarAtOnceAlsoWhileABattleRuns) {
    enter(7);
    ASSERT_TRUE(barButton("UIActivityEight"));
    fightInBackground(makeBattle(7, {FIGHT_TYPE_1001, 1, 0}), {.type = FIGHT_TYPE_1001});
    client.role().player.lv = 8;
    client.advance(.1);
    const auto activities = ActivityCache->actlist;
    for (const activity::ActivityBaseInfo& one : activities)
        client.answer(activity::MSG_ACTIVITY_DELETE_RESP{.gmid = one.gmid});
    EXPECT_FALSE(barButton("UIActivityEight"));
}

TEST_P(ActivityCentre, PopupsOpenOneAfterAnotherAndOnlyOnce) {
    client.logInVeteran().advance(.2);
    openMainScreens();
    g_openDlgWithName("UIMyHeroBag", DlgManager::_ui);
    client.advance(.5).logInAnew().advance(.2);  // he hasn't been in town, so he hasn't seen them
    ActivityCache->g_openfirst_popup.push_back({&*ActivityState::getActivityDesp(1001, 1)});
    openMainScreens();
    client.advance(.5);
    EXPECT_EQ(ActivityCache->openlist, std::vector<std::string>{"UIActivityEight"});
    std::vector<std::string> shown;
    for (; !ActivityCache->openlist.empty(); client.advance(.1)) {
        ASSERT_EQ(ActivityCache->openlist.size(), 1u);
        shown.push_back(ActivityCache->openlist[0]);
        g_closeActivityView();
    }
    EXPECT_EQ(shown.back(), "UIActivityWindows");
    EXPECT_FALSE(ActivityCache->g_first_popup_opening);
    client.logInAnew();
    openMainScreens();
    EXPECT_FALSE(client.advance(.5).isOpen("UIActivityWindows"));
}

TEST_P(ActivityCentre, PopupsOpenOnceTheServerHasToldWhatIsDue) {
    client.logInVeteran();
    AnyModule::restart();
    client.answersAfter(1);
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    client.advance(1.1);
    openMainScreens();
    EXPECT_TRUE(client.advance(.5).isOpen("UICity"));
    EXPECT_TRUE(ActivityCache->openlist.empty());
    client.advance(3);
    EXPECT_FALSE(ActivityCache->openlist.empty());
}

TEST_P(ActivityCentre, PopupsWaitUntilTheNewLevelIsReadAndThePlayerIsInTown) {
    enter(8);
    client.open("UILevelUp");
    ActivityCache->g_openfirst_popup.push_back({&*ActivityState::getActivityDesp(1001, 1)});
    ActivityCache->openNextPopup();
    EXPECT_FALSE(client.advance(1).isOpen("UIActivityEight"));
    g_openDlgWithName("UIMyHeroBag", DlgManager::_ui);
    g_closeDlgWithName("UILevelUp");
    EXPECT_FALSE(client.advance(1).isOpen("UIActivityEight"));
    g_closeDlgWithName("UIMyHeroBag");
    EXPECT_TRUE(client.advance(1).isOpen("UIActivityEight"));
}

TEST_P(ActivityCentre, PopupsThatWaitDontFollowToTheLogin) {
    enter(8);
    client.open("UILevelUp");
    ActivityCache->g_openfirst_popup.push_back({&*ActivityState::getActivityDesp(1001, 1)});
    ActivityCache->openNextPopup();
    g_manager->backLogin();
    EXPECT_FALSE(client.advance(1).isOpen("UIActivityEight"));
}

TEST_P(ActivityCentre, ARewardClaimedInAPopupShowsAboveIt) {
    enter(8);
    ActivityCache->g_openfirst_popup.push_back({&*ActivityState::getActivityDesp(1001, 1)});
    ActivityCache->openNextPopup();
    client.advance(.4).tap("Panel_days_1").advance(.8);
    ASSERT_TRUE(client.isOpen("UIReward"));
    const Node& reward = g_manager->find("UIReward")->root();
    EXPECT_EQ(reward.parent, g_manager->find("UIActivityEight")->root().parent);
    EXPECT_EQ(reward.parent->children.back().get(), &reward);
}

TEST_P(ActivityCentre, HarvestingPaysCountsForTheRaceAndIsRenewed) {
    enter(8);
    client.skipTo("9:30");
    tapBar("UIActivityTitle");
    tapTab(2, {1014, 1}).tap("ListView_rally[0]/Button_go");
    const int64_t gold = g_player.gold, diamonds = g_player.diamond;
    EXPECT_TRUE(settle().widget("Panel_base/Button_free").dot().on);
    for (const char* button :
         {"Panel_base/Button_free", "Panel_base/Button_free", "Panel_base/Button_free", "Panel_high/Button_cost"})
        client.tap(button).advance(.4);
    const auto& tiers = ActivityCache->goldDataList;
    EXPECT_EQ(g_player.gold - gold, 3 * tiers[0].goldnum + tiers[1].goldnum);
    EXPECT_EQ(diamonds - g_player.diamond, 20);
    EXPECT_TRUE(client.shows("Panel_base/Image_get"));
    EXPECT_FALSE(ActivityCache->reddotFreeGold());
    EXPECT_EQ(client.skipTo("19:00").advance(1.5).text("Panel_base/Text_residuals"), "剩余次数：3");

    g_closeDlgWithName("UIGold");
    EXPECT_EQ(client.text("ListView_rally[0]/Text_progress"), "1/1");
    const std::string rewarded = client.tap("Button_rewards").text("Text_rank_all_my");
    g_closeDlgWithName("UIActivityTitleGoldReward");
    client.tap("Button_rank");
    if (!Client::sparse) EXPECT_EQ(settle().text("Panel_my/Text_total_num"), "4");  // the sparse list ends before him
    EXPECT_EQ(settle().text("Panel_my/Text_rank_all"), rewarded);
    g_closeDlgWithName("UIActivityTitleGoldRank");

    client.skip(7 * 86400);
    settle();
    EXPECT_EQ(record({1014, 1})->rule[0].progress, 0) << "its next run";
    EXPECT_TRUE(std::any_of(MailCache->allInfo.begin(), MailCache->allInfo.end(),
                            [](const auto& mail) { return mail->configid == 1601; }));
}

TEST_P(ActivityCentre, ACarnivalDayIsPlayedThrough) {
    enter(8);
    tapBar("UIActivityParty");
    EXPECT_EQ(client.tap("Panel_day_2").toasts(), g_getStrById(1380 /*尚未到开放时间*/));
    client.tap("ListView_reward[0]/Button_get");
    settle().tap("ListView_btn[1]/Button_btn").tap("ListView_reward[0]/Button_go");
    EXPECT_TRUE(client.isOpen("UICall") && !client.isOpen("UIActivityParty"));
    did(practice::Summon, 1);
    g_closeDlgWithName("UICall");
    settle();

    tapBar("UIActivityParty").tap("ListView_btn[1]/Button_btn").tap("ListView_reward[0]/Button_get");
    settle().tap("Panel_box_1/Button_reward");
    EXPECT_TRUE(settle().tap("Button_Sure").advance(.4).isOpen("UIActivityParty")) << "two points of three";
    const int64_t diamonds = g_player.diamond, scrolls = ItemCache->getItemCount(1003);
    client.tap("ListView_btn[3]/Button_btn").tap("ListView_reward[2]/Button_buy");
    EXPECT_EQ(client.toasts(), g_getStrById(1685 /*贵族%s可购买*/, {1}));
    client.tap("ListView_reward[1]/Button_buy");
    EXPECT_EQ(settle().text("ListView_reward[1]/Text_progress"), "限购：1/2");
    EXPECT_EQ(ItemCache->getItemCount(1003), scrolls + 1);
    EXPECT_EQ(g_manager->find("UIActivityParty")->root().role("boxPoints")->text(), "3");
    client.tap("Panel_box_1/Button_reward");
    settle();
    EXPECT_EQ(g_player.diamond, diamonds - 50 + 100);
}

TEST_P(ActivityCentre, SigningInTwiceNeedsARecharge) {
    enter(10);
    const int64_t diamonds = g_player.diamond;
    EXPECT_TRUE(tapBar("UIWelfareTitle").isOpen("UIWelfareTitleSign"));
    client.tap("Panel_item_1");
    EXPECT_TRUE(settle().tap("Panel_item_1").isOpen("UISureAgain"));
    g_closeDlgWithName("UISureAgain");
    did(practice::Recharged, 10);
    client.tap("Panel_item_1");
    EXPECT_TRUE(settle().shows("ListView_days[0]/Image_gets"));
    EXPECT_EQ(g_player.diamond, diamonds + 60);
    EXPECT_FALSE(client.widget("ListView_activity[0]/Button_crossing").dot().on);

    EXPECT_TRUE(client.widget("ListView_activity[1]/Button_crossing").dot().on);
    tapTab(1, {1004, 1}).tap("ListView_rally[0]/Button_get");
    EXPECT_FALSE(settle().widget("ListView_activity[1]/Button_crossing").dot().on);
}

TEST_P(ActivityCentre, GoodsAreExchangedUntilTheyAreSoldOut) {
    enter(8);
    tapBar("UIActivityTitle");
    const int64_t scrolls = ItemCache->getItemCount(1003);
    tapTab(2, {1007, 1}).tap("Button_exchange");
    for (int bought = 0; bought < 3; bought++) {
        settle().tap("ListView_commodity[1]/Text_race");
        settle().tap("Button_Sure");
    }
    EXPECT_TRUE(settle().shows("ListView_commodity[1]/Image_mask"));
    EXPECT_EQ(ItemCache->getItemCount(1003), scrolls + 3);
    EXPECT_EQ(client.text("Text_deposit"), "0");
}

TEST_P(ActivityCentre, EveryOtherPageGivesAReward) {
    client.skipTo("fri").logInVeteran().skipTo("sun 10:00");  // one of the pages opens only in the role's first week
    settle().enterCity();
    for (const int64_t goal : {practice::Summon, practice::QuickIdle, practice::Expedition, practice::TrialFight})
        did(goal, 1);
    did(practice::Won, 1, 9000);
    did(practice::Recharged, 980);
    const auto claimIn = [&](ActivityId id, const char* widget) {
        const int64_t before = claims(id);
        client.tap(widget);
        settle();
        EXPECT_EQ(claims(id), before + 1) << id.activityid;
    };
    for (const auto& [category, outside, kinds] :
         {std::tuple("UIActivityTitle", 2,
                     std::vector<ActivityId>{
                         {1021, 1}, {1022, 1}, {1013, 1}, {1019, 1}, {1016, 1}, {1015, 1}, {1008, 1}, {1054, 1}}),
          {"UIWelfareTitle", 1, {{1012, 2}, {1023, 1}}}}) {
        tapBar(category);
        for (const ActivityId id : kinds) {
            tapTab(outside, id);
            claimIn(id, "ListView_rally[0]/Button_get");
        }
        if (outside == 1) {
            tapTab(1, {1017, 1});
            claimIn({1017, 1}, "Panel_effect_2");
        }
        client.tap("Button_back").advance(.4);
    }
    for (const auto& [page, id, widget] :
         {std::tuple("UIActivityBox", ActivityId{1005, 1}, "ListView_ion[0]/Button_get"),
          {"UIActivityLottery", {1024, 1}, "ListView_day[0]"},
          {"UIActivityNote", {1006, 1}, "Button_charge"},
          {"UIActivityCaden", {1002, 2}, "ListView_reward[0]/Button_get"}}) {
        if (id.activityid == 1006) {  // the last two run in the second week
            client.skip(7 * 86400).logInAnew().enterCity();
            did(practice::Summon, 1);
            did(practice::Recharged, 980);
        }
        tapBar(page);
        if (id.activityid == 1002) client.tap("Panel_day_1");
        claimIn(id, widget);
        g_closeActivityView();
        settle();
    }
}

TEST_P(ActivityCentre, MidnightClosesThePageAndOpensTheNextDay) {
    client.skipTo("12:00");
    enter(8);
    client.skipTo("23:50");
    tapBar("UIActivityEight").tap("Panel_days_1");
    settle().toasts();
    client.skipTo("0:00");
    EXPECT_FALSE(settle().isOpen("UIActivityEight"));
    EXPECT_EQ(client.toasts(), g_getStrById(2598 /*新的一天开始了*/));
    settle();
    EXPECT_EQ(tapBar("UIActivityEight").text("Panel_days_2/Text_days"), "可领取");
    EXPECT_EQ(record({1002, 1})->openday, 2);

    client.skip(7 * 86400);
    settle();
    settle();
    EXPECT_FALSE(barButton("UIActivityParty"));
    client.logInAnew().enterCity();
    EXPECT_TRUE(tapBar("UIActivityEight").shows("Panel_days_1/Image_gets"));
}

TEST_P(ActivityCentre, AReminderLeadsToTheLiveTournament) {
    client.logInVeteran().skipTo("wed 12:00");
    settle();
    ArenaCache->starTime = g_server_time - weekSecond(g_server_time);
    client.enterCity().advance(1.1);
    g_closeDlgWithName("UISureAgain");
    client.tap("city_tips/Button_limit");
    EXPECT_EQ(settle().text("ListView_btn[0]/Text_limit_time").substr(0, 5), "09:04");
    client.tap("ListView_btn[0]/Button_btn");
    EXPECT_TRUE(client.isOpen("UIArenaMain"));
}

TEST_P(ActivityCentre, TheDimensionalBossIsAskedForAtEightAndAtTen) {
    client.skipTo("thu 7:59").logInVeteran().enterCity();
    const auto asks = [&](const char* when) {
        const std::string sent = client.skipTo(when).advance(1.1).sent();
        return sent.find("DIMENSIONAL_OPEN") != sent.npos;
    };
    EXPECT_TRUE(asks("8:00"));
    EXPECT_FALSE(asks("21:59"));
    EXPECT_TRUE(asks("22:00"));
    EXPECT_FALSE(asks("fri 12:00"));
    EXPECT_TRUE(asks("sat 8:00")) << "on every day of the boss";
}
