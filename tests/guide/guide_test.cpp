// The two guides and the city's task bar, played by following the finger.
#include "tables/guide.h"

#include "battle/make_battle.h"
#include "cache/ArenaCache.h"
#include "cache/FightCache.h"
#include "cache/GuideCache.h"
#include "cache/MissionCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "frame/pending_request.h"
#include "kit/celebrate.h"
#include "kit/line_scene.h"
#include "practice/rules/artifacts.h"
#include "practice/rules/tasks.h"
#include "proto/chapter.h"
#include "proto/topcompetition.h"
#include "tables/campaign.h"
#include "tables/drop.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/source.h"
#include "tables/task.h"

namespace {
struct Guides : testing::TestWithParam<const char*> {
    Client client{GetParam()};

    void touch(Point at) {
        client.stage().touch(Touch::Began, at);
        client.stage().touch(Touch::Ended, at);
        client.advance(.1);
    }

    static Node* finger() {
        for (const char* name : {"UIGuildTask", "UIWeakGuide"})
            if (UIBase* overlay = g_manager->find(name); overlay && overlay->root()["Panel_marks"].visible())
                return &overlay->root()["Panel_point"];
        return nullptr;
    }

    // Follows the finger, and taps away speeches, stories and rewards. It taps nothing else.
    void followUntil(const std::function<bool()>& done) {
        for (int turns = 0; !done(); turns++) {
            ASSERT_LT(turns, 400) << "stuck at " << g_learn_id << " / " << g_main_task_id;
            for (int i = 0; i < 4; i++) g_manager->frame(.1);
            if (done()) return;
            if (client.isOpen("UIGuide") || client.isOpen("UIGuideFirst"))
                client.tap("Panel_touch_2");
            else if (const Node* point = finger())
                touch(point->centre());
            else if (client.isOpen("UIReward"))
                client.tap("Button_sure");
        }
    }

    void followTo(int64_t step) {
        followUntil([=] { return g_learn_id >= step; });
    }

    // A role past the strong guide, whose bar shows this task.
    void enterAtTask(int64_t task, int64_t level, int64_t stage = 1) {
        client.logIn().role().player.lv = level;
        client.role().player.levelid = stage;
        for (int64_t done = 1; done < task; done++) practice::claimedTasks(client.session(), MainMission).insert(done);
        client.advance(.1).logInAnew().enterCity();
    }

    static void logOut() {
        g_manager->cleanAll();
        NetWorkManager::sharedInstance().disconnect();
        AnyModule::restart();
    }

    static int64_t shownTask() { return MissionCache->maintask.at(0).configid; }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Editions, Guides, testing::Values("", "marlo"));

TEST_P(Guides, TheFingerLeadsANewcomerThroughTheFirstTasks) {
    client.logInNewcomer().enterCity();
    EXPECT_TRUE(client.isOpen("UIGuide"));
    client.advance(1.1);
    EXPECT_EQ(client.widget("ListView_history").cells(), 1);
    client.tap("Panel_touch_2").advance(1);
    touch(client.widget("Button_btn_func7").centre());  // beside the hole
    EXPECT_FALSE(client.isOpen("UIMyHeroBag"));

    followTo(GUIDE_FINISHED);
    EXPECT_EQ(g_player.levelid, 1);
    EXPECT_EQ(GuideCache->G_MARK_GUIDE, 0b011);
    EXPECT_EQ(shownTask(), 2);
    followUntil([] { return shownTask() == 3; });
    EXPECT_EQ(client.role().guide, GUIDE_FINISHED);
    client.logInAnew().enterCity().advance(1);
    EXPECT_FALSE(client.isOpen("UIGuildTask"));
}

// The window says that a tap beside it closes it. That must also work while the finger points elsewhere.
TEST_P(Guides, TheFirstLevelUpClosesByATapBesideItsWindow) {
    constexpr int64_t LEVEL_UP = 1006;
    client.logInNewcomer().enterCity();
    followTo(LEVEL_UP);
    client.advance(1);
    ASSERT_TRUE(client.isOpen("UILevelUp") && finger());
    touch(client.widget("UILevelUp/Text_lvup_now").centre());
    EXPECT_TRUE(client.isOpen("UILevelUp"));
    touch({40, 1240});
    EXPECT_FALSE(client.isOpen("UILevelUp"));
    EXPECT_GT(g_learn_id, LEVEL_UP);
}

TEST_P(Guides, ASecondTapThatReachesNothingPassesNoStep) {
    constexpr int64_t TASK_BAR = 1008;
    client.logInNewcomer().enterCity();
    followTo(TASK_BAR);
    client.advance(1);
    ASSERT_TRUE(finger());
    const Point target = finger()->centre();
    client.openSample("UIRule").advance(.5);
    touch(target);
    touch(target);
    EXPECT_FALSE(client.isOpen("UIRule"));
    EXPECT_EQ(g_learn_id, TASK_BAR);
    client.advance(.4);
    touch(target);
    EXPECT_GT(g_learn_id, TASK_BAR);
}

TEST_P(Guides, ATapThatTheButtonIgnoresPassesNoStep) {
    constexpr int64_t RAISE = 5012, RAISE_AGAIN = 50121;
    enterAtTask(6, 3);
    if (!g_main_task_id) client.tap("Button_task");
    followUntil([] { return g_main_task_id == RAISE && finger(); });
    const Point button = finger()->centre();
    client.answersAfter(2);
    for (int i = 0; i < 4; i++) {  // within a second; the first is still on its way
        touch(button);
        client.advance(.2);
    }
    EXPECT_EQ(g_main_task_id, RAISE_AGAIN);
    client.advance(2);
    touch(button);
    EXPECT_EQ(g_main_task_id, 0);
}

// The player follows the finger. He also knows how to close windows, how to return to the city, and the task bar. After
// a defeat the finger must lead him to something that makes him stronger.
TEST_P(Guides, WhoOnlyFollowsThemWinsTheFirstStages) {
    client.logInNewcomer().enterCity();
    int lost = 0;
    for (int turns = 0; g_player.levelid < 10 && turns < 400 && lost < 3; turns++) {
        while (FightCache->find(FIGHT_TYPE_1001) && !client.isOpen("UIGuideFirst")) g_manager->frame(.25);
        for (int i = 0; i < 6; i++) g_manager->frame(.2);
        const bool defeated = client.isOpen("UILose");
        if (client.isOpen("UIGuide") || client.isOpen("UIGuideFirst")) {
            client.tap("Panel_touch_2");
        } else if (client.isOpen("UICallShow") && client.shows("UICallShow/Button_back")) {
            client.tap("UICallShow/Button_back");
        } else if (const Node* point = finger()) {
            lost += defeated;
            touch(point->centre());
        } else {
            EXPECT_FALSE(defeated) << "nothing shows him what to do";
            touch({360, 1270});
            for (const char* button : {"UIMainHome/Button_btn_func6", "UICity/Button_task"})
                if (client.isOpen("UICity") || button[2] == 'M') touch(client.widget(button).centre());
        }
    }
    EXPECT_EQ(g_player.levelid, 10) << "lost " << lost << " with a power of " << g_player.fightpower;
    EXPECT_LE(lost, 1);
}

TEST_P(Guides, WhoHasLostTheSceneIsLedThereAgain) {  // for example because the line was lost
    enterAtTask(5, 2);
    g_closeWeekGuide();
    client.tap("UICity/Button_task");
    followUntil([] { return findLineScene(FIGHT_TYPE_1001) && finger(); });
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_1001);
    client.advance(1).tap("UIMainHome/Button_btn_func6").advance(1).tap("UICity/Button_task").advance(2);
    EXPECT_TRUE(finger());
}

TEST_P(Guides, AnAttemptCountsWhileItsBattleStillRuns) {
    constexpr int64_t CHALLENGE_THE_ARENA = 18;
    enterAtTask(CHALLENGE_THE_ARENA, 9, 11);
    fightInBackground(makeBattle(7, {FIGHT_TYPE_5000, 1, 0}), {.type = FIGHT_TYPE_5000});
    mission::Mission task = MissionCache->maintask.at(0);
    ASSERT_EQ(task.configid, CHALLENGE_THE_ARENA);
    task.progress = 1;
    client.answer(mission::MSG_MISSION_UPDATE_RESP{.mission = task});
    EXPECT_EQ(client.text("Text_task_num"), "1/1");
}

TEST_P(Guides, TheWayToTheLineUpGoesOnOnceTheRunningBattleHasBeenSeen) {
    constexpr int64_t WEAR_AN_ARTIFACT = 17;
    for (const bool won : {true, false}) {
        enterAtTask(WEAR_AN_ARTIFACT, 12, 11);
        practice::giveArtifact(client.session(), {.configid = 1, .lv = 1});
        client.logInAnew().enterCity();
        battle::BattleData record = makeBattle(7, {FIGHT_TYPE_1001, 1, 0});
        record.returncode = won;
        fightInBackground(record, {.type = FIGHT_TYPE_1001});
        followUntil([] { return isSceneOpen(FIGHT_TYPE_1001); });
        const std::string result = won ? "UIWin" : "UILose";
        followUntil([=] { return g_manager->findMore(result, FIGHT_TYPE_1001); });
        client.advance(1).tap(result + "/Button_sure");
        followUntil([] { return findLineScene(FIGHT_TYPE_1001) && finger(); });
        logOut();
    }
}

TEST_P(Guides, AfterADefeatTheyLeadToWhatIsAtHand) {
    const struct {
        bool bag;
        int64_t exp, idled;
        const char* request;
    } cases[] = {{true, 3000, 0, "AUTO_ATTACH_EQUIPMENT"},
                 {false, 3000, 0, "HERO_UP_LV"},
                 {false, 0, 1200, "BOX_AWARD"},
                 {false, 0, 0, "PLAYER_STRONG"}};

    for (const auto& [bag, exp, idled, request] : cases) {
        SCOPED_TRACE(request);
        player::Player& player = client.logIn().role().player;
        player.lv = 5;
        player.hero_exp = exp;
        player.boxaward_time -= idled;
        if (!bag) client.role().items.clear();
        client.advance(.1).logInAnew().enterCity().tap("Button_btn_func9").advance(1).openSample("UILose").advance(1);
        const Node &words = client.widget("UIWeakGuide/Panel_down"), &last = client.widget("UILose/Text_close_time");
        EXPECT_LT(words.toStage({0, words.size().height}).y, last.toStage({}).y) << "nothing of the window is hidden";
        followUntil([] { return g_main_task_id == 0; });
        EXPECT_NE(client.advance(.3).sent().find(request), std::string::npos);
        logOut();
    }
}

TEST_P(Guides, AdviceThatIsNotTakenEndsWithItsScreen) {
    player::Player& player = client.logIn().role().player;
    player.lv = 15;
    player.levelid = 14;
    client.advance(.1).logInAnew().enterCity().tap("Button_btn_func9").advance(1);
    for (int defeat = 0; defeat < 2; defeat++) {
        client.openSample("UILose").advance(1);
        EXPECT_TRUE(finger()) << defeat;
        client.tap("UILose/Button_sure").advance(.1);
    }
    EXPECT_TRUE(client.openSample("UIWin").advance(.1).shows("Button_next"));
    client.tap("UIWin/Button_sure");

    constexpr int64_t RAISE_A_HERO = 5012;  // a step of a task, on the hero's screen, which is closed
    g_main_task_id = RAISE_A_HERO;
    EXPECT_TRUE(client.openSample("UIWin").advance(1).shows("Button_next"));
}

TEST_P(Guides, ANewStartAtAnyStepStillGetsThere) {
    client.logInNewcomer().enterCity();
    for (int64_t step = 1002; step <= 1009 && !HasFailure(); step++) {
        SCOPED_TRACE(step);
        followTo(step);
        client.advance(.1).logInAnew().enterCity();
    }
    followTo(GUIDE_FINISHED);
    EXPECT_EQ(g_player.levelid, 1);
    EXPECT_EQ(shownTask(), 2);
}

TEST_P(Guides, ALostLineAtAnyStepStillGetsThere) {
    client.logInNewcomer().enterCity();
    for (int64_t step = 1001; step <= 1009 && !HasFailure(); step++) {
        SCOPED_TRACE(step);
        followTo(step);
        const auto line = std::exchange(onSend, nullptr);  // what this step sends is lost
        followTo(step + 1);
        onSend = line;
        PendingRequest::lineLost();
        send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
        client.advance(.2);
        g_manager->reopenWaiting({typeOf<chapter::MSG_CHAPTER_CHALLENGE_RESP>().id});
        client.advance(2);
    }
    followTo(GUIDE_FINISHED);
    EXPECT_EQ(client.advance(.1).role().guide, GUIDE_FINISHED);
}

TEST_P(Guides, AVictoryThatWasNeverReportedOrNeverWonIsNoDeadEnd) {
    for (const auto [stored, level, resumed] : {std::array<int64_t, 3>{1005, 1, 1003}, {1004, 2, 1007}}) {
        client.logInNewcomer().role().guide = stored;
        client.role().player.lv = level;
        client.advance(.1).logInAnew().enterCity().advance(1);
        EXPECT_EQ(g_learn_id, resumed);
        EXPECT_TRUE(finger());
        logOut();
    }
}

TEST_P(Guides, ANewLevelIsShownOnTheScreenToWhichAStepLeads) {
    client.logInNewcomer().enterCity();
    followTo(1007);
    g_closeDlgWithName("UIHook");
    g_player.last_lv = g_player.lv - 1;
    g_checkLevelUp();
    EXPECT_TRUE(client.advance(.1).isOpen("UIHook") && client.isOpen("UILevelUp"));
}

TEST_P(Guides, SkippingPassesTheGroupAndADialogStaysInReach) {
    client.logInNewcomer().enterCity().tap("Panel_touch_2").advance(1);
    bool answered = false;
    g_confirm("?", [&] { answered = true; }, {.layer = DlgManager::_tips});
    client.advance(.5);
    EXPECT_FALSE(finger() || client.shows("Button_jump"));
    client.tap("Button_Sure").advance(9);
    EXPECT_TRUE(answered && finger());
    client.tap("Button_jump");
    EXPECT_EQ(g_learn_id, 1007);
    EXPECT_FALSE(client.isOpen("UIGuildTask"));
    EXPECT_TRUE(client.shows("Button_task")) << "what else tells him where to begin?";

    client.role().player.lv = 2;
    client.advance(.1).logInAnew().enterCity().advance(11);
    EXPECT_EQ(g_learn_id, 1007) << "the server has been told";
    client.tap("Button_jump").advance(.1);
    EXPECT_EQ(client.role().guide, GUIDE_FINISHED);
}

TEST_P(Guides, TheGateIsInSightWhileItIsSpokenOf) {
    enterAtTask(3, 2);
    client.advance(1);
    ASSERT_TRUE(client.isOpen("UIGuide") && g_main_task_id == 5001);
    const float at = client.widget("UICity/Button_call").centre().x;
    EXPECT_TRUE(at > 0 && at < 720) << at;
}

TEST_P(Guides, AfterASkippedGuideTheBarGoesStraightToTheSource) {
    enterAtTask(3, 2);
    client.tap("Panel_touch_2").advance(10.5).tap("Button_jump").advance(.5).tap("Button_task");
    EXPECT_TRUE(client.isOpen("UICall"));
    EXPECT_EQ(g_main_task_id, 0);
    EXPECT_FALSE(GuideCache->startsByItself(3)) << "also after the next login";
}

TEST_P(Guides, ChainsEndWhereTheirTaskIsDone) {
    const struct {
        int64_t task, level;
        const char* request;
    } chains[] = {{5, 2, "CHAPTER_CHALLENGE"},
                  {6, 3, "HERO_UP_LV"},
                  {8, 3, "AUTO_ATTACH_EQUIPMENT"},
                  {10, 4, "CHAPTER_FAST"},
                  {26, 15, "TURNTABLE_RURN"}};

    for (const auto& [task, level, request] : chains) {
        SCOPED_TRACE(task);
        enterAtTask(task, level);
        if (!g_main_task_id) client.tap("Button_task");
        followUntil([] { return g_main_task_id == 0; });
        EXPECT_NE(client.advance(.3).sent().find(request), std::string::npos);
        EXPECT_FALSE(GuideCache->startsByItself(task));
        logOut();
    }
}

TEST_P(Guides, TheFingerWaitsForWhatComesWithALateAnswer) {
    enterAtTask(18, 5, 11);
    client.role().player.lv = 9;
    client.advance(.1);
    if (!g_main_task_id) client.tap("Button_task");
    followUntil([] { return g_main_task_id == 5046 && finger(); });
    ArenaCache->ArenaRank.clear();  // as if the rivals had not come yet
    client.answersAfter(3);
    touch(finger()->centre());
    client.advance(2);
    EXPECT_TRUE(client.isOpen("UIArena") && !finger()) << "his rivals are not known yet";
    client.advance(3);
    EXPECT_TRUE(finger());
}

TEST_P(Guides, WhoHasTakenTheRewardByHimselfIsOnlyLedToItsTask) {
    constexpr int64_t TO_THE_FUND = 4003, CLAIM = 4004, HOME = 4007;
    enterAtTask(2, 2);
    followUntil([] { return g_main_task_id == TO_THE_FUND; });
    client.advance(1);
    g_closeDlgWithName("UIWeakGuide");
    client.tap("Button_rewards").advance(1).tap("Button_get_1").advance(1).tap("UIActivityFundReward/Button_back");
    ASSERT_EQ(g_main_task_id, TO_THE_FUND);
    g_cheackNeedWeekGuide();
    client.advance(.5);
    EXPECT_EQ(g_main_task_id, HOME);
    followUntil([] { return shownTask() == 3; });
    logOut();

    enterAtTask(2, 2);
    followUntil([] { return g_main_task_id == CLAIM && finger(); });
    mission::Mission done = MissionCache->maintask.at(0);  // the task is completed while the finger points at it
    done.progress = 1;
    client.answer(mission::MSG_MISSION_UPDATE_RESP{.mission = done}).advance(1);
    EXPECT_EQ(g_main_task_id, HOME);
}

TEST_P(Guides, ADoubleTapEndsASpeechAndNothingMore) {
    client.enterCity();
    const Point gate = client.widget("UICity/Button_call").centre();
    client.open("UIGuide", {{"mapGuide", true}}).advance(.5);
    touch(gate);
    touch(gate);
    EXPECT_FALSE(client.isOpen("UIGuide") || client.isOpen("UICall"));
    client.advance(.4);
    touch(gate);
    EXPECT_TRUE(client.advance(.5).isOpen("UICall"));
}

TEST_P(Guides, InReviewTheWayToTheFundEndsAtItsStandIn) {
    enterAtTask(2, 2);
    followUntil([] { return g_main_task_id == 4003; });
    g_is_ios_check = true;
    followUntil([this] { return client.isOpen("UIChapterRewardBox"); });
    g_is_ios_check = false;
    EXPECT_EQ(g_main_task_id, 0);
}

TEST_P(Guides, NoFingerPointsAtALockedDoor) {
    enterAtTask(26, 13, 18);  // the wheel opens at level 14
    client.tap("Button_task").advance(1);
    EXPECT_FALSE(client.isOpen("UIWeakGuide"));
    EXPECT_EQ(client.toasts(), "14级开启");
    client.role().player.lv = 14;
    client.advance(.1).logInAnew().enterCity().tap("Button_task").advance(1);
    EXPECT_TRUE(client.isOpen("UIWeakGuide"));
}

TEST_P(Guides, AStepThatNeedsTheActivitiesStartsWithThem) {
    int64_t& needs = const_cast<TAB_Guide&>(*g_tab<TAB_Guide>(1001)).activity;
    needs = 1;
    client.logInNewcomer().enterCity().advance(1);
    EXPECT_TRUE(client.isOpen("UIGuide"));
    needs = 0;
}

TEST_P(Guides, TheHintAtTheIdleStageLeavesThePointingToThem) {
    constexpr int64_t TO_THE_CITY = 5013;
    client.logIn().role().player.lv = globalValue(CHALLENGE_HINT_FIRST_LEVEL);
    client.advance(.1).enterCity().open("UIHook").advance(double(globalValue(CHALLENGE_HINT_DELAY)) + .5);
    const Node& hint = client.widget("Panel_guide_effect");
    EXPECT_FALSE(hint.children.empty());
    GuideCache->startChain(TO_THE_CITY);
    client.advance(.1);
    EXPECT_TRUE(client.isOpen("UIWeakGuide") && hint.children.empty());
}

TEST_P(Guides, WhoTapsBeforeTheFingerPointsSeesItAtOnce) {
    constexpr int64_t TO_THE_IDLE_STAGE = 5013;
    client.logIn().enterCity();
    GuideCache->startChain(TO_THE_IDLE_STAGE);
    client.advance(.1);
    EXPECT_FALSE(finger());
    client.stage().touch(Touch::Began, {360, 700});
    client.advance(0);
    EXPECT_TRUE(finger());
}

TEST_P(Guides, TheFingerAtTheBarsRestsOverAPageThatThePlayerOpens) {
    constexpr int64_t TO_THE_IDLE_STAGE = 5013;
    client.logIn().enterCity();
    GuideCache->startChain(TO_THE_IDLE_STAGE);
    client.advance(2);
    EXPECT_TRUE(finger());
    client.open("UIMail").advance(.5);
    EXPECT_FALSE(finger());
    g_closeDlgWithName("UIMail");
    EXPECT_TRUE(client.advance(.5).isOpen("UIWeakGuide") && finger());
}

TEST_P(Guides, TheWayToATaskStartsByItselfAlsoWhenTheTasksComeLate) {
    constexpr int64_t QUICK_IDLE = 10;
    enterAtTask(QUICK_IDLE, 4, 5);
    const mission::Mission task = MissionCache->maintask.at(0);
    for (const bool elsewhere : {true, false}) {
        g_closeWeekGuide();
        g_closeDlgWithName("UICity");
        MissionCache->maintask.clear();
        g_openDlgWithName("UICity", DlgManager::_view);
        client.advance(1);
        EXPECT_EQ(g_main_task_id, 0);
        if (elsewhere) client.open("UIMail");
        client.answer(mission::MSG_MISSION_GET_LIST_RESP{.datatype = MainMission, .list = {task}}).advance(1);
        EXPECT_EQ(!finger(), elsewhere);
        g_closeDlgWithName("UIMail");
    }
}

TEST_P(Guides, AFingerAtABarThatAPageHidesComesOnceHeHasLeftIt) {
    constexpr int64_t TO_THE_IDLE_STAGE = 5022;
    client.logIn().enterCity().openSample("UIGuildList").advance(10);  // until no answer is pending any more
    GuideCache->startChain(TO_THE_IDLE_STAGE);
    client.advance(1);
    EXPECT_FALSE(client.shows("UIMainHome/Button_btn_func9") || finger());
    g_closeDlgWithName("UIGuildList");
    client.advance(.5);
    EXPECT_TRUE(finger());
}

TEST_P(Guides, TheWayToASideButtonUnfoldsTheMenu) {
    enterAtTask(32, 14);
    client.answer(mission::MSG_MISSION_UPDATE_RESP{
        .mission = {.id = MissionCache->maintask.at(0).id, .configid = 32, .progress = 0, .datatype = MainMission}});
    ASSERT_TRUE(client.isOpen("UIWeakGuide")) << "it begins by itself";
    followUntil([] { return g_main_task_id == 0; });
    EXPECT_TRUE(client.shows("Panel_achievement"));
}

TEST_P(Guides, ThePointerComesAndGoesAndTheIdleHintStandsAtTheBar) {
    enterAtTask(26, 25);
    const Node& pointer = client.widget("Panel_guide_get");
    client.advance(1);
    EXPECT_TRUE(client.shows("Panel_hint") && pointer.children.empty());
    client.advance(5);
    EXPECT_FALSE(client.shows("Panel_hint") || pointer.children.empty());
    client.advance(10);
    EXPECT_TRUE(pointer.children.empty());
}

TEST_P(Guides, TheIdleHintGivesWayToAPage) {
    enterAtTask(26, 25);
    EXPECT_TRUE(client.advance(1).shows("Panel_hint"));
    client.open("UIMail").advance(.1);
    EXPECT_FALSE(client.shows("Panel_hint"));
}

TEST_P(Guides, TheRedBagShowsWhileAShareIsLeft) {
    client.logIn();
    SupremeFinals& finals = TopCompetitionCache->final;
    finals.awdlist = {{.rewardid = 7}};
    finals.awdmambers[7] = {{.playerid = g_player.id}};
    client.enterCity();
    EXPECT_TRUE(client.widget("Panel_redbag_effect").children.empty());
    finals.awdlist.push_back({.rewardid = 8});
    client.answer(topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_INFO_RESP{}).tap("Panel_redbag_effect");
    EXPECT_TRUE(client.isOpen("UISupremeRedBag"));
}

// A locked step stays for ten seconds whatever the player does. So it must not point at something that is still closed.
TEST(MainTasks, TheStagesBeforeALockedChainGiveTheLevelThatItNeeds) {
    Client client;
    client.logIn();
    constexpr int64_t CLEARS_STAGE = 68, PLAYER_EXP = 8004;
    int64_t stage = 0, level = 1, exp = 0;
    for (const TAB_MainTask& task : g_tabSrc<TAB_MainTask>()) {
        if (weakStep(task.Jump).locked) EXPECT_GE(level, g_tab<TAB_Source>(task.Source)->NeedPlayerLv) << task.id;
        while (task.Type == CLEARS_STAGE && stage < task.Progress)
            for (const auto& [item, count] : g_getRewardByDropId(g_tab<TAB_Level>(++stage)->FirstClearReward))
                if (item == PLAYER_EXP) exp += count;
        while (exp >= g_tab<TAB_RoleExp>(level)->Exp) exp -= g_tab<TAB_RoleExp>(level++)->Exp;
    }
}

TEST_P(Guides, ASpeechStaysUntilItCouldBeSeen) {  // he closes the reward and taps elsewhere
    enterAtTask(2, 2);
    followUntil([this] { return client.isOpen("UIReward") && shownTask() == 3; });
    client.advance(1);
    touch(client.widget("UIReward/Button_sure").centre());
    ASSERT_TRUE(client.isOpen("UIGuide"));
    touch(client.widget("Button_btn_func9").centre());
    EXPECT_TRUE(client.isOpen("UIGuide"));
    client.advance(.3);
    touch(client.widget("Button_btn_func9").centre());
    EXPECT_FALSE(client.isOpen("UIGuide"));
}
