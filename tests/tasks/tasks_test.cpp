#include "practice/rules/tasks.h"

#include <set>

#include "app/tasks/task_lists.h"
#include "cache/MissionCache.h"
#include "cache/player.h"
#include "client.h"
#include "frame/gains.h"
#include "frame/screen_command.h"
#include "kit/jump.h"
#include "practice/fight.h"
#include "pretend.h"
#include "tables/fight.h"
#include "tables/source.h"
#include "tables/task.h"

static void list(Client& client, int64_t datatype, std::vector<mission::Mission> tasks) {
    for (mission::Mission& task : tasks) task.datatype = datatype;
    client.answer(mission::MSG_MISSION_GET_LIST_RESP{.datatype = datatype, .list = tasks});
}

// Returns the task that the banner names after this push, and waits until the banner is gone.
static std::string announced(Client& client, int64_t datatype, int64_t configid, int64_t progress, int64_t status = 0) {
    client.answer(mission::MSG_MISSION_UPDATE_RESP{
        .mission = {.id = 77, .configid = configid, .progress = progress, .datatype = datatype, .status = status}});
    const std::string name = client.isOpen("UIDailyComplete") ? client.text("Text_mission") : "";
    EXPECT_FALSE(client.advance(2.5).isOpen("UIDailyComplete"));
    return name;
}

static void reachLevel(Client& client, int64_t level) {
    client.role().player.lv = level;
    client.advance(3);
    for (const char* popup : {"UIPlayerLevelUp", "UILevelUp"}) g_closeDlgWithName(popup);
}

static void dismissReward(Client& client) {
    EXPECT_TRUE(client.advance(.2).isOpen("UIReward"));
    client.advance(2).tap("Panel_touch").advance(1);
    EXPECT_FALSE(client.isOpen("UIReward"));
}

TEST(Daily, TasksThatAreCompletedTogetherAreAnnouncedOneAfterTheOther) {
    Client client;
    client.logIn().enterCity();
    reachLevel(client, 6);
    client.role().did(practice::Summon, 3);
    client.role().did(practice::MakeEquipment);
    std::set<std::string> told;
    for (int i = 0; i < 80; i++)
        if (client.advance(.1).isOpen("UIDailyComplete")) told.insert(client.text("Text_mission"));
    EXPECT_EQ(told.size(), 2u);
}

TEST(Daily, TasksAreDoneClaimedAndComeAgainAtMidnight) {
    Client client;
    client.logIn().enterCity();
    reachLevel(client, 6);
    client.logInAnew().enterCity().advance(.1);
    EXPECT_TRUE(client.widget("Button_system_UIDaily").dot().on);
    client.tap("Button_system_UIDaily").advance(.5).tap("ListView_list[0]/Button_submit");
    dismissReward(client);
    EXPECT_EQ(client.text("Text_num"), "5");
    EXPECT_EQ(dailyGoals().back().key, 1);
    EXPECT_FALSE(client.widget("Button_daily_1").dot().on);
    client.tap("Panel_box_1").advance(.5);
    EXPECT_TRUE(client.isOpen("UIRewardBox"));
    g_closeDlgWithName("UIRewardBox");
    client.tap("Button_back");

    // The banner leads from other rewards to the screen, and what the screen opens lies above it.
    for (int lists = 0; lists < 2; lists++) g_award({{.configid = 1003, .count = 10}});
    client.role().did(practice::Summon, 3);
    client.role().did(practice::MakeEquipment);
    client.advance(.5).tap("Panel_chick").advance(2.5).tap("UIReward/Button_sure");
    for (int task = 0; task < 2; task++) {
        client.tap("ListView_list[0]/Button_submit");
        dismissReward(client);
    }
    client.tap("Panel_box_1");
    dismissReward(client);
    EXPECT_EQ(client.widget("Panel_box_1/Image_box").picture(), "res/icon/Box/box_open_1.png");
    client.tap("ListView_list[0]/Button_go");
    EXPECT_FALSE(client.isOpen("UIDaily"));
    EXPECT_TRUE(client.isOpen("UIHook"));

    client.logInAnew().open("UIDaily").advance(.1);
    EXPECT_FALSE(client.isOpen("UIDailyComplete"));
    EXPECT_EQ(client.text("Text_num"), "25");
    EXPECT_TRUE(activityBoxes()[0].claimed);
    client.skipTo("00:01").advance(2);
    EXPECT_EQ(client.text("Text_num"), "0");
    EXPECT_FALSE(activityBoxes()[0].claimed);
    for (const Goal& task : dailyGoals()) EXPECT_FALSE(task.claimed) << task.key;
}

TEST(MainTask, WhoTapsOnAfterItsRewardIsNotLedElsewhere) {
    Client client;
    client.stage().setSize({720, 1600});
    client.logIn().role().player.levelid = 2;
    client.advance(.1).logInAnew().enterCity().advance(1).sent();
    ASSERT_TRUE(client.shows("Image_task_get"));
    EXPECT_NE(client.tapFast("Button_task", 8, .5).sent().find("MSG_MISSION_GET_REWARD_REQ"), std::string::npos);
    EXPECT_TRUE(client.shows("Image_task_go"));
    EXPECT_EQ(g_main_task_id, 0);
}

TEST(Daily, TheNextStepOfAnAchievementTakesItsRowAndTheLastOneLeaves) {
    Client client;
    client.logIn();
    reachLevel(client, 10);
    client.open("UIDaily", {{"selectPage", 2}}).advance(.5);
    EXPECT_EQ(client.text("ListView_achievement[0]/Text_frequency"), "10/10");
    client.tap("Button_submit_1");
    dismissReward(client);
    EXPECT_EQ(MissionCache->achievement[0].configid, 2);

    for (int64_t step = 2; step < 25; step++) practice::claimedTasks(client.session(), AchievementMission).insert(step);
    reachLevel(client, 130);
    const size_t groups = MissionCache->achievement.size();
    client.tap("Button_submit_1").advance(.2);
    EXPECT_EQ(MissionCache->achievement.size(), groups - 1);
    EXPECT_EQ(client.logInAnew().advance(.1).open("UIDaily").isOpen("UIDailyComplete"), false);
    EXPECT_EQ(MissionCache->achievement.size(), groups - 1);
}

TEST(Daily, ItTurnsToThePageOfABannerAndKeepsItWhenAClaimIsLost) {
    Client client;
    client.logIn();
    reachLevel(client, 10);
    client.open("UIDaily").advance(.5).open("UIDaily", {{"selectPage", 2}}).advance(.5);
    EXPECT_TRUE(client.shows("Panel_achievement"));
    client.answersAfter(1).tap("Button_submit_1").breakLine().answersAfter(0).advance(3);
    EXPECT_TRUE(client.shows("Panel_achievement"));
}

TEST(Daily, AchievementsReadWhatOtherFeaturesKeep) {
    enum : int64_t {
        KindsOfHeroes = 15,
        TowerFloors,
        EquipmentOfQuality = 24,
        TrialLevels,
        ArtifactLevels,
        DamageDealt = 64,
        DamageTaken,
        Friends = 80
    };

    Client client;
    practice::Session& session = client.logInVeteran().enterCity().session();
    const int64_t foe = practice::people(1)[9].id;
    practice::fight(session, FIGHT_TYPE_5000, practice::ownSide(session), practice::playerSide(session, foe));
    client.open("UIDaily").advance(.5);
    std::map<int64_t, int64_t> progress;  // by type
    for (const mission::Mission& one : MissionCache->achievement)
        progress[g_tab<TAB_Achievement>(one.configid)->Type] += one.progress;
    for (const int64_t type : {KindsOfHeroes, TowerFloors, EquipmentOfQuality, TrialLevels, ArtifactLevels, DamageDealt,
                               DamageTaken, Friends})
        EXPECT_GT(progress[type], 0) << type;
}

TEST(Daily, AdvancedAchievementsAreClaimedByGroupAndShared) {
    Client client;
    client.logInVeteran().enterCity().open("UIDaily").advance(.5).tap("Button_daily_3").tap("ListView_title[3]");
    const Goal first = advancedGoals(3)[0];
    EXPECT_EQ(client.text("ListView_break[0]/Text_mission"), first.text);
    client.tap("ListView_break[0]/Button_submit");
    dismissReward(client);
    EXPECT_EQ(client.text("ListView_title[3]/Text_sp_pro"), "1/20");
    EXPECT_TRUE(client.shows("ListView_title[0]/Image_choice"));
    client.widget("ListView_break").scrollTo(100);
    client.advance(.1).tap("ListView_break[50]/Image_share");
    client.advance(.5).tap("Button_world").advance(.5).tap("UIDaily/Button_back").open("UIChat").advance(1);
    client.tap(Words{"ListView_world[", client.widget("ListView_world").cells() - 1, "]/Text_chat_info_content"}.text)
        .advance(.5);
    EXPECT_EQ(client.text("Text_achieve_name"), first.text);
    EXPECT_EQ(client.text("UITipsDaily/Text_player_name"), g_player.name);
}

TEST(Daily, EveryPlaceThatATaskOrTheCalendarLeadsToOpens) {
    Client client;
    client.logInVeteran().enterCity();
    std::set<int64_t> places;
    for (const TAB_DailyMission& row : g_tabSrc<TAB_DailyMission>()) places.insert(row.Jumpid);
    for (const TAB_Achievement& row : g_tabSrc<TAB_Achievement>()) places.insert(row.Jumpid);
    for (const TAB_ActivityCalendar& row : g_tabSrc<TAB_ActivityCalendar>()) places.insert(row.Jumpid);
    places.erase(0);
    for (const int64_t place : places) {
        g_openDlgWithName("UIDaily", DlgManager::_border);
        goToPlace(place);
        EXPECT_TRUE(client.advance(.1).isOpen(readCommand(g_tab<TAB_Source>(place)->s_OpenInter)->screen)) << place;
        EXPECT_FALSE(client.isOpen("UIDaily")) << place;
    }
}

TEST(Daily, NoWayLeadsPastAGateOrToNowhere) {
    Client client;
    g_player.lv = 55;
    list(client, AchievementMission, {{.configid = 293}});  // days of logging in
    EXPECT_FALSE(client.open("UIDaily", {{"selectPage", 2}}).advance(.5).shows("ListView_achievement[0]/Button_go"));
    client.tap("Button_daily_4").tap("ListView_week[0]/Image_entry_3").advance(.5).tap("UIDailyDetails/Button_go");
    EXPECT_EQ(client.toasts(), g_getStrById(435 /*请先加入公会*/));  // the guild war, without a guild
    EXPECT_FALSE(client.isOpen("UIGuildWar"));
}

TEST(Daily, LaterPagesWaitForTheirLevelAndAnEmptyGroupHidesNoOther) {
    Client client;
    g_player.lv = 54;
    client.open("UIDaily").advance(.5).tap("Button_daily_4");
    EXPECT_EQ(client.toasts(), g_getStrById(1621 /*%s级开启*/, {55}));
    EXPECT_TRUE(client.shows("Panel_daily"));

    g_player.lv = 55;
    const auto failing = std::exchange(onReport, nullptr);  // there is no row 999
    list(client, AdvancedMission, {{.configid = 1}, {.configid = 14}, {.configid = 32}, {.configid = 999}});
    onReport = failing;
    client.tap("Button_daily_3");
    EXPECT_EQ(client.widget("ListView_break").cells(), 2);
    EXPECT_EQ(client.text("ListView_title[2]/Text_title"), g_getStrById(1590 /*收集*/));
    client.tap("ListView_break[0]/Button_submit");
    EXPECT_EQ(client.sent(), "");
}

TEST(Daily, OverPopupsItsPageTakesThePlaceOfTheMainBars) {
    Client client;
    client.logInVeteran().enterCity();
    const auto height = [&](DlgManager::Layer layer) {
        g_closeDlgWithName("UIDaily");
        g_openDlgWithName("UIDaily", layer);
        return client.advance(.5).widget("ListView_list").size().height;
    };
    EXPECT_GT(height(DlgManager::_border), height(DlgManager::_ui) + 200);
}

TEST(Daily, EachCompletionIsAnnouncedOnce) {
    Client client;
    g_player.id = 9;
    g_player.lv = 60;

    const struct {
        int64_t datatype, configid, progress, status;
        std::string_view name;
    } pushes[] = {{1, 2, 2, 0, ""},
                  {1, 2, 3, 0, g_tab<TAB_DailyMission>(2)->s_Name},
                  {1, 2, 3, 0, ""},
                  {1, 1, 1, 1, ""},
                  {2, 1, 22, 0, g_tab<TAB_Achievement>(3)->s_Name},
                  {2, 4, 60, 0, ""},
                  {2, 178, 0, 0, ""},  // not ranked yet
                  {2, 178, 5000, 0, g_tab<TAB_Achievement>(178)->s_Name},
                  {3, 1, 2, 0, ""},
                  {3, 1, 3, 0, g_tab<TAB_AdvAchievement>(1)->s_Name},
                  {3, 1, 3, 0, ""},
                  {3, 14, 99, 0, ""},  // opens at 80
                  {6, 1, 99, 0, ""}};

    for (const auto& push : pushes)
        EXPECT_EQ(announced(client, push.datatype, push.configid, push.progress, push.status), push.name)
            << push.datatype << " " << push.configid;
    client.skip(86400);
    EXPECT_NE(announced(client, 1, 2, 3), "");
    EXPECT_EQ(announced(client, 2, 5, 60), "");
    onReport = nullptr;  // it would tell that there is no such task
    EXPECT_EQ(announced(client, 1, 99, 9), "");
}

TEST(Daily, ReinforcementOpensWithItsLastClaim) {
    Client client;
    g_player.lv = 60;
    EXPECT_TRUE(MissionCache->isRelieferOpen());
    list(client, HelpMission, {{.configid = 1}, {.configid = 2, .status = 1}});
    EXPECT_FALSE(MissionCache->isRelieferOpen() || MissionCache->reddotRelieferTask());
    announced(client, HelpMission, 1, 1'000'000);
    EXPECT_TRUE(MissionCache->reddotRelieferTask());
    announced(client, HelpMission, 1, 1'000'000, 1);
    EXPECT_TRUE(MissionCache->isRelieferOpen());
}

TEST(Daily, TheCalendarPutsSeasonDaysOnTheirWeekdays) {
    Client client;
    const auto week = calendarWeek(g_getAppointTimestamp(0, 0, 0, 21, 12, 2026));  // a Monday
    EXPECT_EQ(week[2], (std::vector<int64_t>{2, 3}));
    EXPECT_EQ(week[5], (std::vector<int64_t>{1, 2, 4, 5, 6}));
    client.open("UIDaily", {{"selectPage", 4}}).advance(.5).tap("ListView_week[0]/Image_entry_3");
    EXPECT_EQ(client.text("Text_base"), g_tab<TAB_ActivityCalendar>(3)->s_AcName);
}

TEST(Daily, TheCalendarMarksTheServersDay) {
    Client client;
    setServerTime(deviceTime() + 86400);  // a device whose clock is a day late
    const int today = g_FormatUnixTime2Date(g_server_time).weekday;
    client.open("UIDaily", {{"selectPage", 4}}).advance(.5);
    for (int day = 1; day <= 7; day++)
        EXPECT_EQ(client.shows(Words{"ListView_week[", day - 1, "]/Image_select"}.text), day == today) << day;
}

TEST(Daily, ASharedIdMustBeANumberAndNothingElse) {
    Client client;
    for (const auto& [id, known] : {std::pair{"1", true}, {"1x", false}, {"-1", false}, {"4294967297", false}}) {
        client.open("UITipsDaily", {{"configid", id}, {"data", {{"name", "#C(#FF0000)某人"}}}});
        EXPECT_EQ(client.text("Text_player_name"), known ? "#C(#FF0000)某人" : "") << id;
        g_closeDlgWithName("UITipsDaily");
    }
}
