#include "battle/battle_standing.h"
#include "battle/fight_times.h"
#include "cache/ArenaCache.h"
#include "cache/GuildCache.h"
#include "kit/popups.h"
#include "kit/replay.h"
#include "platform/random.h"
#include "proto/chapter.h"
#include "proto/login.h"
#include "proto/nfriend.h"
#include "proto/tower.h"
#include "proto/zone.h"
#include "scene.h"
#include "tables/lineup.h"

using SceneBattles = SceneTest;

TEST_F(SceneBattles, TheFirstStageIsFoughtBetweenItsStories) {
    Pretended story("UIGuideFirst");
    const auto endStory = [&] {
        g_closeDlgWithName("UIGuideFirst");
        findLineScene(FIGHT_TYPE_1001)->setOperaImplantStage(story.args["StoryGroup"].toInt());
    };
    client.logIn().enterCity();
    open(FIGHT_TYPE_1001);
    EXPECT_EQ(taken(), "2 4 6 7 9 11");
    EXPECT_EQ(client.text("Text_foename"), "灯笼街1");
    client.sent();
    client.tap("Button_challenge");
    findLineScene(FIGHT_TYPE_1001)->changeFunc();
    const std::string sent = client.sent();
    EXPECT_LT(sent.find("MSG_LINEUP_SAVE_REQ"), sent.find("MSG_CHAPTER_CHALLENGE_REQ"));
    EXPECT_EQ(sent.find("CHALLENGE"), sent.rfind("CHALLENGE"));

    client.advance(10);
    EXPECT_EQ(story.args["StoryGroup"].toInt(), 1);
    EXPECT_EQ(client.widget("Panel_hero_11/LoadingBar_hp").percent(), 100);
    EXPECT_FALSE(client.shows("ListView_hero"));
    endStory();
    waitUntil([&] { return story.opened == 2; });
    EXPECT_EQ(client.widget("Panel_hero_11/LoadingBar_hp").percent(), 0);
    client.advance(10);
    EXPECT_EQ(win.opened, 0);
    endStory();
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_1001));
    EXPECT_FALSE(g_manager->findMoreAny("UICombat"));
    EXPECT_EQ(hook.opened, 1);
    EXPECT_EQ(win.args["fight_des"].toText(), g_getStrById(309 /*主线*/));
    EXPECT_FALSE(win.args["award"].to<std::vector<item::Award>>()->empty());

    open(FIGHT_TYPE_1001, {{"nextlevel", true}});
    EXPECT_EQ(client.text("Text_foename"), "灯笼街2");
    EXPECT_TRUE(client.shows("ListView_hero")) << "nobody has challenged: it must offer a way on";
    EXPECT_EQ(win.opened, 1);
}

TEST_F(SceneBattles, TheCompanionOfAStoryRunsInAfterIt) {
    Pretended story("UIGuideFirst");
    chapter::MSG_CHAPTER_CHALLENGE_RESP answer{.data = record(FIGHT_TYPE_1001), .req_level = 0};
    answer.data.atk.warrior[0].reinforcement = answer.data.round[0].warrior[0].reinforcement = 1;
    const std::string companion = place(int(answer.data.atk.warrior[0].position));
    own(ofTypes({1}));
    line(1, {0, 1});
    open(FIGHT_TYPE_1001);
    const float home = client.widget(companion).position().x;
    client.tap("Button_challenge").answer(answer).advance(3);
    EXPECT_FALSE(client.shows(companion));
    g_closeDlgWithName("UIGuideFirst");  // something else closes it, and the battle must go on
    client.advance(.1);
    EXPECT_TRUE(client.shows(companion));
    EXPECT_LT(client.widget(companion).position().x, home);
}

TEST_F(SceneBattles, ALostStageStays) {
    client.logIn().role().player.levelid = 300;
    client.role().player.lv = 150;
    client.advance(.1);
    openScene({{"_type", FIGHT_TYPE_1001}, {"nextlevel", true}});
    findLineScene(FIGHT_TYPE_1001)->changeFunc();
    EXPECT_FALSE(client.advance(.3).shows("ListView_hero"));
    watchToTheEnd(FIGHT_TYPE_1001);
    EXPECT_EQ(lose.opened, 1);
    EXPECT_EQ(g_player.levelid, 300);
}

TEST_F(SceneBattles, AfterARefusalTheLineUpCanBeChangedAndFightsAgain) {
    own(ofTypes({1}));
    line(1, {0, 1});
    g_openDlgWithName("UIHook", DlgManager::_view);
    open(FIGHT_TYPE_1001);
    client.tap("Button_challenge").answer(chapter::MSG_CHAPTER_CHALLENGE_RESP{.returncode = 1009}).sent();
    EXPECT_FALSE(client.isOpen("UIHookFunction")) << "it would lie over the heroes";
    client.tap(place(2)).tap("Button_battle");
    EXPECT_TRUE(has(client.tap("Button_challenge").sent(), "MSG_CHAPTER_CHALLENGE_REQ"));
    client.tap("Button_back").advance(.4);
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_1001));

    open(0);  // other types hide the buttons of the idle stage only while they are open
    EXPECT_FALSE(client.isOpen("UIHookFunction"));
    EXPECT_TRUE(client.tap("Button_back").isOpen("UIHookFunction"));
}

TEST_F(SceneBattles, ASecondBattleTakesThePlaceOfTheOneThatIsWatched) {
    playBattle(record(FIGHT_TYPE_100, true, 9), {.type = FIGHT_TYPE_100, .rival = "first"});
    client.advance(1);
    playBattle(record(FIGHT_TYPE_100, false), {.type = FIGHT_TYPE_100, .rival = "second"});
    EXPECT_EQ(client.advance(.3).text("Text_foename"), "second");
    watchToTheEnd(FIGHT_TYPE_100);
    EXPECT_EQ(lose.opened, 1);
    EXPECT_EQ(win.opened, 0);
}

TEST_F(SceneBattles, ABattleHidesAllThatLiesOverItUntilItIsOver) {
    const ScreenRef page = g_openDlgWithName("UIMyHeroBag", DlgManager::_ui, {}, ABOVE_ALL),
                    popup = g_openDlgWithName("UITipsHelp");
    playBattle(record(FIGHT_TYPE_13001, true, 9), {.type = FIGHT_TYPE_13001});
    EXPECT_FALSE(page->root().visible() || popup->root().visible());
    g_openDlgWithName("UITipsHelp");
    EXPECT_TRUE(popup->root().visible()) << "the player has opened it again";
    g_manager->findMoreAny("UILine")->closeUI();
    EXPECT_TRUE(page->root().visible());

    playReplay(record(FIGHT_TYPE_1001, true, 9));
    playBattle(record(FIGHT_TYPE_13001, true, 9), {.type = FIGHT_TYPE_13001});
    EXPECT_FALSE(client.isOpen("UIFight"));
    const ScreenRef overBattle = g_openDlgWithName("UITipsHelp");
    playBattle(record(FIGHT_TYPE_100, true, 9), {.type = FIGHT_TYPE_100});
    EXPECT_FALSE(overBattle->root().visible());
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_100);
    EXPECT_TRUE(overBattle->root().visible());
    EXPECT_FALSE(page->root().visible()) << "the first battle goes on";
}

TEST_F(SceneBattles, ABattleThatWasLeftIsSeenToItsEndBeforeTheNextOfItsMode) {
    const struct {
        int64_t type;
        const char *popup, *button;
    } ways[] = {{FIGHT_TYPE_5000, "UIArenaInfor", "Button_challenge"},
                {FIGHT_TYPE_5002, "UIMartialArtsChallenge", "Button_switching"}};

    for (const auto& way : ways) {
        fightInBackground(record(way.type, true, 9), {.type = way.type});
        client.openSample(way.popup).answer(zone::MSG_ZONE_ARENA_LOOK_RESP{}).advance(.5).sent();
        EXPECT_EQ(client.tap(way.button).sent(), "") << way.popup;
        EXPECT_TRUE(isSceneOpen(way.type) && !client.isOpen(way.popup)) << way.popup;
        g_manager->cleanAll();
    }
}

TEST_F(SceneBattles, AReplayOverABattleHasItsOwnInspectorAndLeavesTheMusic) {
    playBattle(record(FIGHT_TYPE_100, true, 9), {.type = FIGHT_TYPE_100});
    playReplay(record(FIGHT_TYPE_1001, true, 9));
    client.advance(1).sounds();
    client.tap("UIFight/Button_skip").advance(.1);
    EXPECT_EQ(client.sounds().find("pick"), std::string::npos) << "the battle goes on";

    playReplay(record(FIGHT_TYPE_1001, true, 9));
    client.advance(1).tap("UIFight/Button_buff").advance(.3);
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_100);
    EXPECT_TRUE(client.isOpen("UIBuff"));
    g_manager->find("UIFight")->closeUI();
    EXPECT_FALSE(client.isOpen("UIBuff"));
}

TEST_F(SceneBattles, WhoIsThrownOutSeesNoMoreResults) {
    fightInBackground(record(FIGHT_TYPE_5000), {.type = FIGHT_TYPE_5000});
    client.answer(login::MSG_LOGIN_CKLICOFFLINE_NOTICE{.returncode = 1007}).advance(60);
    EXPECT_FALSE(client.isOpen("UIArenaEnd"));
}

TEST_F(SceneBattles, AFriendsDuelChangesNoScores) {
    ArenaCache->other = PlayerCard{};
    client.answer(nfriend::MSG_NFRIEND_CONSULT_RESP{.data = record(FIGHT_TYPE_5000)});
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_5000));
    EXPECT_FALSE(ArenaCache->other);
}

TEST_F(SceneBattles, WhoIsExpelledWhileHeFightsDoesNotComeBackToTheGuild) {
    Pretended copies("UIGuildCopies");
    for (const int64_t guild : {7, 0}) {
        GuildCache->myGuildData.id = 7;
        playBattle(record(FIGHT_TYPE_4000), {.type = FIGHT_TYPE_4000, .args = {{"uifrom", "UIGuildCopies"}}});
        GuildCache->myGuildData.id = guild;
        g_manager->findMore("UILine", FIGHT_TYPE_4000)->closeUI();
        EXPECT_EQ(copies.opened, 1) << guild;
    }
}

TEST_F(SceneBattles, AFloorOfTheTowerThatMayNotBeSkippedIsWatchedAlsoAfterComingBack) {
    own(ofTypes({1}));
    line(TOWER_LINEUP, {1});
    g_player.lv = 999;
    open(FIGHT_TYPE_2000, {{"line_type", TOWER_LINEUP}});
    client.tap("Button_challenge").answer(tower::MSG_TOWER_CHALLENGE_RESP{.data = record(FIGHT_TYPE_2000, true, 5)});
    for (const bool resumed : {false, true}) {
        if (resumed) {
            g_closeMoreDlgWithName("UILine", FIGHT_TYPE_2000);
            g_player.tower_process++;  // by this victory
            resumeBattle(FIGHT_TYPE_2000, TOWER_LINEUP);
        }
        client.advance(1.5).toasts();
        EXPECT_EQ(client.tap("Button_skip").toasts(), g_getStrById(2370 /*战力超出敌方%s后可跳过战…*/, {"30%"}));
        EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_2000)) << resumed;
    }
}

TEST_F(SceneBattles, SpeedAndSkipHaveTheirGates) {
    Pretended end("UIArenaEnd");
    g_player.lv = 11;
    g_player.vipLv = 0;
    playBattle(record(FIGHT_TYPE_5000, true, 5), {.type = FIGHT_TYPE_5000});
    client.advance(.3).tap("Button_ff");
    EXPECT_EQ(client.toasts(), g_getStrById(2163 /*%s级或贵族%s可使用战斗加速*/, {12, 1}));
    g_player.vipLv = 1;
    EXPECT_EQ(client.tap("Button_ff").text("Text_ff"), g_getStrById(1790 /*×1.5*/));
    EXPECT_EQ(battleSpeed(), 3);
    EXPECT_EQ(client.tap("Button_skip").toasts(), g_getStrById(1105 /*挑战满20次后可跳过战斗*/));
    g_player.rank_atk_count = 20;
    client.tap("Button_skip").advance(120);
    EXPECT_EQ(end.opened, 1);
    EXPECT_EQ(end.args["win"].toInt(), 1);

    playBattle(record(FIGHT_TYPE_3002), {.type = FIGHT_TYPE_3002});
    EXPECT_EQ(client.advance(.3).tap("Button_skip").toasts(), g_getStrById(1946 /*%s级后可跳过战斗*/, {40}));
    EXPECT_TRUE(client.tap("Button_buff").isOpen("UIBuff"));
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_3002);
    EXPECT_FALSE(client.isOpen("UIBuff"));

    g_player.vipLv = 10;
    for (const bool review : {true, false}) {
        g_is_ios_check = review;
        playBattle(record(FIGHT_TYPE_6002), {.type = FIGHT_TYPE_6002});
        EXPECT_EQ(client.advance(.3).shows("Button_skip"), !review);
        g_closeMoreDlgWithName("UILine", FIGHT_TYPE_6002);
    }
}

TEST_F(SceneBattles, ABattleThatWasLeftResumesFurtherOnWithTheRightHealth) {
    client.logIn().enterCity();
    const battle::BattleData fought = record(FIGHT_TYPE_100, true, 6);
    playBattle(fought, {.type = FIGHT_TYPE_100});
    waitUntil([&] { return client.text("Text_round_num") == "2/6"; });
    client.tap("Button_btn_func6");
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_100));
    EXPECT_EQ(FightCache->find(FIGHT_TYPE_100)->stopped.round, 2);

    const RunningBattlePtr left = FightCache->find(FIGHT_TYPE_100);
    client.advance(22);
    const BattlePosition due = positionAfter(*left->table, left->stopped, double(deviceTime() - left->changeTime), 1);
    ASSERT_GT(due.round, 2);
    ASSERT_GT(due.volley, 1);
    ASSERT_TRUE(resumeBattle(FIGHT_TYPE_100));
    EXPECT_EQ(client.text("Text_round_num"), std::to_string(due.round) + "/6");
    client.advance(.2 + .5 * double(due.volley - 1));  // the round's earlier volleys are caught up on
    const battle::Round& round = fought.round[size_t(due.round - 1)];
    const BattleStanding standing(left->table,
                                  {due.round, due.volley - 1, int64_t(volleyOf(round, due.volley - 1).size())});
    for (const battle::WarriorInfo& warrior : round.warrior)
        if (isPlace(warrior.position))
            EXPECT_NEAR(client.widget(place(int(warrior.position)) + "/LoadingBar_hp").percent(),
                        percentOf(standing.of(warrior.id).health, warrior.max_hp), .01);

    client.tap("Button_btn_func6").advance(200);
    EXPECT_EQ(win.opened, 1);
    EXPECT_FALSE(resumeBattle(FIGHT_TYPE_100));
}

TEST_F(SceneBattles, ABattleBeginsAtItsBeginningWhereverTheOneBeforeWasLeft) {
    const RunningBattlePtr before = battleOf(record(FIGHT_TYPE_100), {.type = FIGHT_TYPE_100}),
                           now = battleOf(record(FIGHT_TYPE_100), {.type = FIGHT_TYPE_100});
    FightCache->calFightTimes(now);
    FightCache->setBattleData(*before, {3, 1, 1});
    EXPECT_EQ(now->stopped, BattlePosition{});
}

TEST_F(SceneBattles, LeavingAndResumingAtAnyMomentEndsEachBattleOnce) {
    seedRandom(19);
    int battles = 0;
    for (int leaves = 0; leaves < 200;) {
        playBattle(makeBattle(uint64_t(++battles), {FIGHT_TYPE_100, 3, AllFeatures}), {.type = FIGHT_TYPE_100});
        do {
            for (int64_t frames = randomNumber(0, 12); frames > 0; frames--) g_manager->frame(.2);
            leaves += isSceneOpen(FIGHT_TYPE_100);
            g_closeMoreDlgWithName("UILine", FIGHT_TYPE_100);
            for (int64_t frames = randomNumber(0, 4); frames > 0; frames--) g_manager->frame(1);
        } while (resumeBattle(FIGHT_TYPE_100));
        ASSERT_EQ(win.opened + lose.opened, battles);
        g_manager->cleanAll();
    }
}

TEST_F(SceneBattles, NoResultOutlivesALoginAndNoDefeatCoversAGuide) {
    fightInBackground(record(FIGHT_TYPE_100), {.type = FIGHT_TYPE_100});
    AnyModule::restart();
    client.advance(60);
    EXPECT_EQ(win.opened, 0);

    Pretended guide("UIWeakGuide");
    g_openDlgWithName("UIWeakGuide");
    playBattle(record(FIGHT_TYPE_100, false), {.type = FIGHT_TYPE_100});
    watchToTheEnd(FIGHT_TYPE_100);
    EXPECT_EQ(lose.opened, 0);
}
