// Victory and defeat, watched or not, with the real screens.
#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "cache/MazeCache.h"
#include "cache/PlanewarCache.h"
#include "cache/TrialCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "frame/game_user_default.h"
#include "kit/celebrate.h"
#include "kit/line_scene.h"
#include "kit/popups.h"
#include "practice/role.h"
#include "pretend.h"
#include "proto/chapter.h"
#include "proto/infinitetrial.h"
#include "proto/maze.h"
#include "proto/planewar.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/player.h"

namespace {
bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

struct Results : testing::Test {
    Client client;

    static bool shown(const char* screen, int64_t type = FIGHT_TYPE_1001) { return g_manager->findMore(screen, type); }

    // Taps away the stories that are told meanwhile.
    void waitUntil(const std::function<bool()>& done) {
        for (int tenths = 0; !done(); tenths++) {
            ASSERT_LT(tenths, 3000) << "it does not happen";
            if (client.isOpen("UIGuideFirst")) client.advance(.3).tap("Panel_touch_2");
            g_manager->frame(.1);
        }
    }

    void waitFor(const char* screen) {
        waitUntil([=] { return shown(screen); });
        client.advance(.6);
    }

    void challenge() {
        openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}});
        client.advance(.3).tap("UILine/Button_challenge").advance(.3);
    }

    // A veteran's heroes at the beginning of the campaign.
    void enterStrongAtStage(int64_t cleared) {
        client.logInVeteran().role().player.levelid = cleared;
        client.advance(.1).enterCity().advance(.5);
        g_manager->cleanUp(DlgManager::_window);
    }

    static battle::BattleData record(int64_t ground, bool won) {
        battle::BattleData made = makeBattle(7, {ground, 1, 0});
        made.returncode = won;
        return made;
    }

    void open(const char* screen, int64_t type, const Value& more = {}) {
        g_openDlgWithNameMore(screen, DlgManager::_window, more.with("fight_type", type));
        client.advance(.6);
    }
};

TEST_F(Results, TheFirstVictoryPaysAndTheSecondClosesItself) {
    client.logIn().enterCity();
    const int64_t gold = g_player.gold;
    challenge();
    EXPECT_GT(g_player.gold, gold);
    waitUntil([] { return shown("UIWin"); });
    g_manager->findMore("UIWin", FIGHT_TYPE_1001)->closeUI();
    ASSERT_TRUE(shown("UIWin")) << "that tap was meant for the battle";
    client.advance(.7);
    EXPECT_TRUE(client.shows("UIWin/ListView_reward[0]"));
    EXPECT_EQ(client.widget("Image_hero_mvp").opacity(), 1);
    EXPECT_FALSE(client.shows("UIWin/Button_next"));
    EXPECT_TRUE(client.tap("Button_data").isOpen("UIFightData"));
    g_closeDlgWithName("UIFightData");
    client.tap("UIWin/Button_sure");
    g_manager->leave(Leave::ForPlace, "UICity");
    EXPECT_TRUE(client.advance(.1).isOpen("UILevelUp")) << "also in the next place";
    g_closeDlgWithName("UILevelUp");
    g_openDlgWithName("UIChat", DlgManager::_window, {}, ABOVE_ALL);
    g_checkLevelUp();
    client.advance(.5).tap("UILevelUp/Panel_guide_close");  // it lies above the chat

    client.logInAnew().enterCity();
    EXPECT_EQ(g_player.levelid, 1);
    EXPECT_EQ(g_player.lv, 2);
    EXPECT_GT(g_player.gold, gold);
    challenge();
    waitFor("UIWin");
    EXPECT_EQ(client.advance(10).text("Text_close_time"), g_getStrById(178 /*%s秒后自动关闭*/, {4}));
    client.advance(4.5);
    EXPECT_FALSE(shown("UIWin"));
}

TEST_F(Results, TheTopBarIsHiddenFromTheChallengeUntilTheSceneCloses) {
    enterStrongAtStage(11);
    client.role().player.gold = 100;
    client.advance(.1);
    const char* const coins = "UIMainHomeTitle/Text_coins_num";
    ASSERT_EQ(client.text(coins), "100");
    client.answersAfter(1);
    challenge();
    client.advance(.1);
    EXPECT_FALSE(client.shows(coins)) << "the player's record may arrive before the battle";
    client.advance(1).answersAfter(0);
    ASSERT_TRUE(g_player.gold > 100 && FightCache->find(FIGHT_TYPE_1001));
    EXPECT_FALSE(client.shows(coins));
    client.advance(1).tap("Button_btn_func6").advance(.5);
    EXPECT_TRUE(client.shows(coins) && FightCache->find(FIGHT_TYPE_1001));
    EXPECT_EQ(client.text(coins), g_getBigNumString(g_player.gold));
}

TEST_F(Results, WhatAVictoryCompletesIsToldWithIt) {
    enterStrongAtStage(9);
    challenge();
    ASSERT_EQ(g_player.levelid, 10);
    EXPECT_FALSE(client.isOpen("UIDailyComplete")) << "tells who wins";
    waitUntil([] { return shown("UIWin"); });
    EXPECT_TRUE(client.advance(1.2).isOpen("UIDailyComplete"));
}

TEST_F(Results, OnTheIdleStageTheNextStageIsWatchedAtOnce) {
    Pretended hook("UIHook");
    enterStrongAtStage(11);
    challenge();
    waitFor("UIWin");
    g_player.last_lv = g_player.lv - 1;
    client.tap("UIWin/Button_next").advance(.3).tap("UILevelUp/Panel_guide_close");
    EXPECT_EQ(g_player.last_lv, g_player.lv);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_1001));
    EXPECT_FALSE(shown("UIWin") || client.shows("ListView_hero"));
    EXPECT_EQ(g_player.levelid, 13);
}

TEST_F(Results, ABattleThatWasLeftKeepsItsEndToItself) {
    enterStrongAtStage(11);
    client.tap("Button_btn_func9").advance(.5);
    const std::string stage = client.text("Text_map_level_name");
    challenge();
    client.advance(1).tap("Button_btn_func6").advance(.5).tap("Button_btn_func9").advance(.5);
    ASSERT_EQ(g_player.levelid, 12);
    EXPECT_EQ(client.text("Text_map_level_name"), stage);
    client.role().player.lv = 1;  // his level is too low for the next stage
    client.advance(.5).tap("Button_challenge").advance(.5);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_1001));
    waitFor("UIWin");
    g_closeMoreDlgWithName("UIWin", FIGHT_TYPE_1001);
    EXPECT_NE(client.advance(.5).text("Text_map_level_name"), stage);
}

TEST_F(Results, TheIncomeIsShownUnlessItWouldLieBelowAWindow) {
    for (const bool inWindow : {false, true}) {
        enterStrongAtStage(11);
        challenge();
        client.advance(1).tap("Button_btn_func8").advance(1);
        if (inWindow) client.tap("ListView_equip[0]").advance(.5);
        waitFor("UIWin");
        client.tap("UIWin/Button_sure").advance(.1);
        EXPECT_EQ(client.isOpen("UITipsItem"), inWindow);
        EXPECT_EQ(client.isOpen("UIHookExp"), !inWindow);
    }
}

TEST_F(Results, ABattleThatWasLeftEndsInTheCityAndTheNextStaysInTheBackground) {
    enterStrongAtStage(11);
    challenge();
    client.advance(1).tap("Button_btn_func6");
    ASSERT_FALSE(isSceneOpen(FIGHT_TYPE_1001));
    waitFor("UIWin");
    client.toasts();
    client.tap("UIWin/Button_next").advance(.1);
    EXPECT_TRUE(has(client.toasts(), g_getStrById(2095 /*战斗将在后台继续*/)));
    EXPECT_FALSE(shown("UIWin") || isSceneOpen(FIGHT_TYPE_1001));
    waitFor("UIWin");
    client.advance(60);
    EXPECT_FALSE(shown("UIWin") || FightCache->find(FIGHT_TYPE_1001));
    EXPECT_EQ(g_player.levelid, 13);
}

TEST_F(Results, ADefeatLeadsToWaysOfGettingStrongerAndKeepsTheCityWhole) {
    Pretended advice("UIStronger"), summon("UICall"), heroes("UIMyHeroBag"), artifacts("UIMagic");
    client.logIn().role().player.levelid = 300;
    client.role().player.lv = 150;
    client.advance(.1).enterCity();
    challenge();
    waitFor("UILose");
    client.tap("UILose/Button_back");
    EXPECT_TRUE(advice.opened == 1 && shown("UILose"));
    int number = 0;
    for (const char* place : {"UICall", "UIMyHeroBag", "UIMyHeroBag", "UIMagic"}) {
        if (number) open("UILose", FIGHT_TYPE_1001);
        client.tap("Button_fun_" + std::to_string(++number));
        EXPECT_TRUE(client.isOpen(place)) << place;
        EXPECT_FALSE(shown("UILose") || client.isOpen("UIStronger") || client.isOpen("UICity"));
        client.advance(.3).tap("Button_btn_func6").advance(.3);
        EXPECT_TRUE(client.isOpen("UICity") && client.isOpen("UICityActivity"));
    }
}

TEST_F(Results, TheBestHeroIsTheLastOfThoseWhoHurtMost) {
    const auto table = getBattleData(record(FIGHT_TYPE_1001, true));
    table->notes.assign(4, {});
    const int64_t rows[][3] = {{1, 22514, 80}, {2, 24406, 80}, {3, 32407, 40}, {11, 13101, 999}};
    for (size_t i = 0; i < 4; i++) {
        table->notes[i].position = rows[i][0];
        table->notes[i].configid = rows[i][1];
        table->notes[i].hurt = rows[i][2];
    }
    open("UIWin", FIGHT_TYPE_1001, {{"battleData", table}});
    EXPECT_EQ(client.text("Text_hero_mvp"), g_tab<TAB_Hero>(24406)->s_Name);
    EXPECT_EQ(client.text("Text_mvp_fight_num"), "80(40.00%)");
}

TEST_F(Results, ANewChapterLeadsToTheMap) {
    Pretended map("UIMap");
    g_player.lv = g_player.last_lv = 100;
    for (g_player.levelid = 1; g_tab<TAB_Level>(g_player.levelid)->ChapterId == g_tab<TAB_Level>(1)->ChapterId;)
        g_player.levelid++;
    open("UIWin", FIGHT_TYPE_1001);
    EXPECT_FALSE(client.shows("Button_next"));
    EXPECT_EQ(client.text("Text_sure"), g_getStrById(1882 /*前往新章节*/));
    client.tap("Button_sure");
    EXPECT_TRUE(map.args["needGuide"].toBool());
}

TEST_F(Results, SomeWaitForTheirTap) {
    Pretended guide("UIWeakGuide");
    open("UILose", FIGHT_TYPE_2001);
    client.open("UIWeakGuide");
    open("UIWin", FIGHT_TYPE_3000);
    client.advance(20);
    EXPECT_TRUE(shown("UILose", FIGHT_TYPE_2001) && shown("UIWin", FIGHT_TYPE_3000));
    EXPECT_FALSE(client.shows("UIWin/Button_data") || client.shows("Text_close_time"));
}

TEST_F(Results, AWonCellOfThePlaneWarIsTakenOrOffersItsSkills) {
    Pretended choice("UIChampionSelect");
    PlanewarCache->mapData = {{.location = 3}};
    const auto winCell = [&](int64_t kind) {
        open("UIWin", FIGHT_TYPE_3002, {{"position", 3}, {"planewar_g_type", kind}});
        return client.tap("UIWin/Button_sure").sent();
    };
    EXPECT_EQ(winCell(7), "");
    EXPECT_EQ(winCell(1), "MSG_PLANEWAR_SELETE_REQ selectpos: 3");
    PlanewarCache->mapData[0].skillids = {5};
    EXPECT_EQ(winCell(1), "");
    EXPECT_EQ(choice.opened, 1);
}

TEST_F(Results, AnswersToOthersRegisterNoBattle) {
    open("UIWin", FIGHT_TYPE_1001);
    open("UILose", FIGHT_TYPE_9000);
    client.answer(chapter::MSG_CHAPTER_CHALLENGE_RESP{.data = record(FIGHT_TYPE_1001, true)});
    client.answer(maze::MSG_MAZE_SELECTPOS_RESP{.data = record(FIGHT_TYPE_9000, true)});
    EXPECT_FALSE(FightCache->find(FIGHT_TYPE_1001) || FightCache->find(FIGHT_TYPE_9000));
    EXPECT_TRUE(shown("UIWin") && shown("UILose", FIGHT_TYPE_9000));
}

TEST_F(Results, TheMazeIsTriedAgainFiveTimesATapOrWatched) {
    MazeCache->MazeData.herolist = {{.id = 4, .value = {0, 3750}}};
    MazeCache->MazeData.selecthero = 4;
    const std::string option = Words{"MazeJump", g_player.id}.text;
    const maze::MSG_MAZE_SELECTPOS_RESP lost{.herolist = MazeCache->MazeData.herolist,
                                             .data = record(FIGHT_TYPE_9000, false)};
    GameUserDefault::setString(option, "true");
    open("UILose", FIGHT_TYPE_9000, {{"bossId", 2}, {"openpos", 9}});
    EXPECT_EQ(client.text("Text_hp"), "37.5%");
    int fights = 0;
    for (client.tap("Button_again"); has(client.sent(), "SELECTPOS_REQ openpos: 9 val: 2") && fights < 9; fights++)
        client.answer(lost);
    EXPECT_EQ(fights, 5);

    GameUserDefault::setString(option, "false");
    client.tap("Button_again").answer(lost);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_9000) && !shown("UILose", FIGHT_TYPE_9000));
}

TEST_F(Results, TheTowerIsMarkedWhileItsBattleRuns) {
    Pretended result("UITowerEnd");
    enterStrongAtStage(11);
    const auto marked = [&] { return !client.widget("Panel_tower_fight_effect").children.empty(); };
    fightInBackground(record(FIGHT_TYPE_2000, true), {.type = FIGHT_TYPE_2000});
    EXPECT_TRUE(marked());
    client.tap("Button_tower").advance(.3);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_2000));
    client.tap("Button_btn_func6").advance(.1);
    EXPECT_TRUE(marked());
    waitUntil([&] { return result.opened == 1; });
    EXPECT_FALSE(marked());
}

TEST_F(Results, TheCityAsksForTheTrialsSkillAndPicksAfterAMinute) {
    Pretended pick("UIAdventureTrialSelect");
    const int64_t level = g_tab<TAB_EndlessChose>(1)->ChoseCd + 1;
    client.logIn().enterCity();
    TrialCache->openData.infinitelist = {{.ctype = 1, .curchapterid = level, .initchapterid = 1}};
    TrialCache->openData.ctype = 1;
    TrialCache->openData.over = 0;
    g_player.lineups[TRIAL_LINEUP] = g_player.lineups[MAIN_LINEUP];
    fightInBackground(record(FIGHT_TYPE_3001, true), {.type = FIGHT_TYPE_3001});
    waitUntil([&] { return client.shows("Panel_adv_buff"); });
    EXPECT_EQ(client.text("Text_buff"), g_getStrById(619 /*选择界限挑战增益的时间还…*/, {60}));
    client.tap("Button_buff").advance(3);
    EXPECT_TRUE(pick.args["openline"].toBool());
    EXPECT_FALSE(client.shows("Panel_adv_buff"));

    g_closeDlgWithName("UIAdventureTrialSelect");
    client.advance(30).sent();
    g_closeDlgWithName("UICity");
    EXPECT_TRUE(client.open("UICity").advance(.1).shows("Panel_adv_buff"));
    EXPECT_FALSE(has(client.advance(25).sent(), "CHOSESKILL_REQ"));
    const std::string sent = client.advance(8).sent();
    EXPECT_TRUE(has(sent, "CHOSESKILL_REQ")) << sent;
    EXPECT_EQ(sent.find("CHOSESKILL_REQ"), sent.rfind("CHOSESKILL_REQ"));
    EXPECT_FALSE(client.shows("Panel_adv_buff"));
}
}  // namespace
