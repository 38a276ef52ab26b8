#include "tables/island.h"

#include "../fight/as_edited.h"
#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/player.h"
#include "client.h"
#include "kit/cost.h"
#include "kit/jump.h"
#include "kit/line_scene.h"
#include "practice/rules/maze.h"
#include "tables/fight.h"

using namespace maze;

namespace {
constexpr int64_t BOSS_SOURCE = 32;

bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }
size_t countOf(const std::string& text, const std::string& part) { return splitText(text, part).size() - 1; }
const MazeRun& shown() { return MazeCache->MazeData; }

class Island : public testing::Test {
protected:
    Client client;

    void tap(const Words& widget) { client.tap(widget.text).advance(.6); }
    void tapCell(int cell) { tap({"Panel_box_", cell, "/Panel_respond"}); }
    void tapMode(int place) { tap({"ListView_island[", place - 1, "]/Text_name"}); }

    // Skips the time, and closes the reminders that other features show on a new day.
    void skipTo(const char* when) {
        client.skipTo(when).advance(3);
        g_manager->cleanUp(DlgManager::_window);
    }

    void enterIsland() {
        client.enterCity();
        g_closeDlgWithName("UISureAgain");  // a reminder that greets the player on some days
        client.drag("Button_call", client.widget("Button_vestiges").centre().x < 0 ? 340 : -340).advance(1);
        client.tap("Button_vestiges").advance(.5);
    }

    void dismiss(const char* screen) {
        client.advance(.6);
        UIBase* const open = g_manager->find(screen) ? g_manager->find(screen) : g_manager->findMoreAny(screen);
        ASSERT_TRUE(open) << screen;
        open->closeUI();
        client.advance(.6);
    }

    void watchToTheEnd(int64_t type) {
        ASSERT_TRUE(FightCache->find(type));
        for (int second = 0; second < 600 && FightCache->find(type); second++) client.advance(1);
    }

    void fightInScene(int64_t type) {
        ASSERT_TRUE(findLineScene(type));
        fightAsEdited(client, type);
        watchToTheEnd(type);
        client.advance(1);
    }

    practice::Maze& run() { return practice::mazeOf(client.session()); }

    // The veteran's run on the first mould, with these cells open.
    void enterBoard(std::vector<int64_t> open) {
        client.logInVeteran();
        run().mould = 1;
        run().openpos = std::move(open);
        enterIsland();
        tapMode(1);
    }
};
}  // namespace

TEST_F(Island, LockedRowsSayWhyAndShowNoDot) {
    client.logInVeteran().enterCity();
    client.role().player.lv = 79;
    client.advance(.1).open("UIIsland").advance(.5).toasts();
    EXPECT_TRUE(client.widget("Panel_island_1").dot().on);
    EXPECT_FALSE(client.widget("Panel_island_3").dot().on);
    tapMode(3);
    EXPECT_EQ(client.toasts(), "80级开启");
    send(MSG_MAZE_OPEN_REQ{});
    client.advance(.2);
    EXPECT_FALSE(client.isOpen("UIChaos") || client.isOpen("UIMaze"));
}

TEST_F(Island, ARunGoesFromTheChoiceOfHeroesThroughThePortalToTheReset) {
    client.logInVeteran();
    run() = {};
    enterIsland();
    tapMode(1);
    tap("Button_battle");
    EXPECT_TRUE(has(client.toasts(), g_getStrById(1557 /*请先选择英雄*/)));
    tap("Button_line");
    tap("Button_battle");
    ASSERT_TRUE(client.isOpen("UIMaze"));
    EXPECT_EQ(shown().herolist.size(), 5u);

    tapCell(13);
    EXPECT_FALSE(client.isOpen("UIMazeFight"));
    for (const int64_t cell : BOSS_CELLS) {
        EXPECT_EQ(client.shows("Image_box_3"), cell == 7 || cell == 9);
        tapCell(int(cell));
        EXPECT_FALSE(client.shows("Panel_jump"));
        tap("Button_fight");
        watchToTheEnd(FIGHT_TYPE_9000);
        client.advance(3);
        ASSERT_TRUE(shown().isOpen(cell)) << cell;
    }
    EXPECT_GT(shown().openpos.size(), 12u);
    const int64_t diamonds = g_player.diamond;
    tap("Panel_reward_effect");
    EXPECT_EQ(g_player.diamond, diamonds + 20);
    dismiss("UIReward");
    EXPECT_EQ(client.text("Text_reward_num"), "5/10");
    tapCell(13);
    tap("Button_Sure");
    dismiss("UIMazeGet");
    tap("Button_rank_show");
    dismiss("UIMazeRank");

    client.logInAnew();
    enterIsland();
    tapMode(1);
    EXPECT_EQ(client.text("Text_title"), "第2层");
    tapCell(7);
    client.toasts();
    client.skip(shown().resettime - g_server_time + 90).advance(1);
    EXPECT_EQ(countOf(client.toasts(), g_getStrById(2121 /*迷宫已重置*/)), 1u);
    EXPECT_FALSE(client.isOpen("UIMaze") || client.isOpen("UIMazeFight"));
    tapMode(1);
    EXPECT_TRUE(client.isOpen("UIMazeLine"));
}

TEST_F(Island, NothingIsAskedForTwiceWhileTheMazeIsStillOnItsWay) {
    constexpr int64_t KEY_CELL = 5;
    const auto tapOn = [this](const char* screen, const char* widget) {
        client.answersAfter(2).toasts();
        for (int taps = 0; taps < 6 && client.isOpen(screen); taps++)
            if (client.shows(widget)) client.tap(widget).advance(.9);
        client.answersAfter(0).advance(3);
        return client.toasts();
    };
    client.logInVeteran();
    run() = {};
    enterIsland();
    tapMode(1);
    tap("Button_line");
    EXPECT_EQ(tapOn("UIMazeLine", "Button_battle"), "");
    ASSERT_TRUE(client.isOpen("UIMaze"));

    run().openpos = {7, 9};
    run().mould = 1;
    reloadMaze();
    client.advance(4);
    EXPECT_EQ(tapOn("UIMaze", "Panel_box_5/Panel_respond"), g_getStrById(1650 /*获得一把钥匙*/));
    EXPECT_TRUE(shown().isOpen(KEY_CELL));

    run().openpos = {7, 9, 17, 19, 13};
    reloadMaze();
    client.advance(4);
    client.answersAfter(2);
    tap("Panel_box_13/Panel_respond");
    tap("Button_Sure");
    client.advance(2);
    dismiss("UIMazeGet");
    client.toasts();
    tap("Panel_box_13/Panel_respond");
    EXPECT_FALSE(client.isOpen("UISureAgain"));
}

TEST_F(Island, AWatchedBattleEndsBeforeTheMazeDoes) {
    enterBoard({7, 9, 17});
    tapCell(19);
    tap("Button_fight");
    client.skip(shown().resettime - g_server_time + 60).advance(1);
    EXPECT_TRUE(findLineScene(FIGHT_TYPE_9000));
    EXPECT_TRUE(client.isOpen("UIMaze"));
    watchToTheEnd(FIGHT_TYPE_9000);
    client.advance(1);
    EXPECT_TRUE(client.isOpen("UIIsland") && !client.isOpen("UIMaze"));
}

TEST_F(Island, TheRewardsOfAWatchedBossComeWithHisEnd) {
    enterBoard({7, 9, 17});
    maze::MSG_MAZE_SELECTPOS_RESP answer;
    answer.data = makeBattle(7, {FIGHT_TYPE_9000, 2, AllFeatures});
    answer.data.returncode = 1;
    answer.award = {{.configid = 8001, .count = 5}};
    answer.herolist = shown().herolist;
    client.world().answer(answer);
    tapCell(19);
    tap("Button_fight");
    client.advance(2);
    ASSERT_TRUE(findLineScene(FIGHT_TYPE_9000));
    EXPECT_FALSE(client.isOpen("UIReward")) << "it would give the end away";
    watchToTheEnd(FIGHT_TYPE_9000);
    EXPECT_TRUE(client.advance(1).isOpen("UIReward"));
}

TEST_F(Island, EventsAndSuppliesChangeTheCountersAndTheBag) {
    enterBoard({7, 9, 17});
    client.sent();
    send(MSG_MAZE_OPEN_REQ{});  // a redraw while the automatic cells wait
    client.advance(3);
    EXPECT_EQ(countOf(client.sent() + "\n", "AUTOSELECTPOS_REQ openpos: 4\n"), 1u);
    EXPECT_TRUE(has(client.toasts(), "获得祝福：生命+0.5%"));

    tapCell(19);
    dismiss("UIMazeFight");  // without a fight: the key must still reload the board
    tapCell(5);
    EXPECT_EQ(shown().InterfaceData.keynum, 1);
    tapCell(21);
    client.tap("Button_relinquish").advance(.1);
    g_closeDlgWithName("UIMazeOpenBox");
    client.tap("UIMaze/Button_back").advance(.3);
    EXPECT_TRUE(client.isOpen("UIReward")) << "also for whoever leaves at once";
    dismiss("UIReward");
    tapMode(1);
    EXPECT_EQ(shown().InterfaceData.keynum, 0);

    int64_t diamonds = g_player.diamond;
    tapCell(2);
    client.tap("ListView_all_hero[0]/Text_answer").advance(.2);
    EXPECT_TRUE(client.shows("ListView_all_hero[1]/Image_right") && client.shows("ListView_all_hero[0]/Image_wrong"));
    client.advance(1);
    EXPECT_EQ(g_player.diamond, diamonds + 10);

    tapCell(3);
    tap("ListView_item[0]/Button_costbuy");
    dismiss("UIReward");
    EXPECT_TRUE(client.shows("ListView_item[0]/Image_soldout") && client.shows("ListView_item[1]/Button_costbuy"));
    dismiss("UIMazeRiddles");
    tap("Button_shop");
    EXPECT_TRUE(client.shows("ListView_rank[2]/Image_over"));
    const Goods offered = shown().shoplist[1];
    const int64_t held = heldOf(offered.itemid);
    tap("ListView_rank[0]/Text_cost_num");
    tap("Button_Sure");
    EXPECT_EQ(heldOf(offered.itemid), held + offered.itemnum);
    dismiss("UIReward");
    EXPECT_TRUE(client.shows("ListView_rank[0]/Image_over")) << "no other goods come to lie under the finger";
    dismiss("UIMazeShop");
    client.answersAfter(1).tap("Button_fast_shop").tap("Button_shop").advance(1.6).answersAfter(0);
    tap("ListView_item[0]/Button_costbuy");  // the late window lies over the one that was opened meanwhile
    dismiss("UIReward");
    EXPECT_TRUE(client.shows("ListView_item[1]/Image_soldout"));
    dismiss("UIMazeStore");
    EXPECT_EQ(client.widget("ListView_rank").children.size(), shown().shoplist.size());
    dismiss("UIMazeShop");
    EXPECT_EQ(client.text("Text_fast_shop_num"), "0");

    tap("Button_hp");
    tap("ListView_hero[4]/Panel_hero");
    tap("Button_use");
    EXPECT_EQ(healthOf(shown().herolist[4]), FULL_HEALTH);
    diamonds = g_player.diamond;
    for (int poison = 0; poison < 2; poison++) {  // the second one is bought
        tap("Button_kill");
        tap("ListView_monster[0]/Image_monster_head");
        tap("Button_use");
    }
    EXPECT_EQ(client.widget("Panel_box_19/LoadingBar_hp_monster").percent(), 40);
    EXPECT_EQ(g_player.diamond, diamonds - 100);
}

TEST_F(Island, BlessingsAreSummedBesideTheFestivalsBonus) {
    enterBoard({});
    tap("Button_att_add");
    EXPECT_EQ(client.text("ListView_buff[0]/Text_buff_des"), "攻击+1%");
    EXPECT_EQ(client.text("ListView_buff_activity[0]/Text_buff_des"), "攻击+10%");
}

TEST(MarloIsland, TheMainBarGivesWayToTheDimensionalBoss) {
    Client client("marlo");
    client.logInVeteran().enterCity().open("UIReverse").advance(.5);
    EXPECT_FALSE(client.shows("Button_btn_func10"));
    g_closeDlgWithName("UIReverse");
    EXPECT_TRUE(client.advance(.5).shows("Button_btn_func10"));
}

TEST_F(Island, AfterTheLineUpTheBossLiesOverTheIdleStageAgain) {
    client.logInVeteran().skipTo("thu 12:00").enterCity();
    ASSERT_TRUE(goToPlace(BOSS_SOURCE));
    EXPECT_TRUE(client.advance(.5).isOpen("UIHookFunction"));
    tap("UIReverse/Button_fight");
    tap("UILine/Button_back");
    tap("UIReverse/Button_rank");
    EXPECT_TRUE(client.isOpen("UIReverseReward"));
}

TEST_F(Island, WhoTapsOnAnswersNoRiddleThatHeHasNotRead) {
    const Value riddle{{"pos", 2}, {"parm", 2}};
    client.logInVeteran().open("UIMazeEvent", riddle).advance(1);
    const Point there = client.widget("ListView_all_hero[1]").centre();
    const auto touchThere = [&] {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, there);
        return client.advance(0).sent();
    };
    g_manager->cleanAll();
    client.advance(1);
    touchThere();
    client.open("UIMazeEvent", riddle).advance(.5).sent();
    EXPECT_EQ(touchThere(), "");
    client.advance(.7);
    EXPECT_NE(touchThere().find("MSG_MAZE_SELECTPOS_REQ"), std::string::npos);
}

TEST_F(Island, DivinationReturnsAMultipleOfTheStake) {
    client.logInVeteran();
    const auto cells = g_tabSrc<TAB_LabyrinthMould>([](auto& row) { return row.EventType == MazeEvent::Divination; });
    run().mould = cells.at(0)->Mould;
    run().openpos = {7, 9, 17, 19};
    client.role().player.diamond = 200;
    enterIsland();
    tapMode(1);
    tapCell(int(cells[0]->Place));
    EXPECT_TRUE(client.shows("Panel_card_3/Image_select"));
    client.tap("Button_3").advance(.2);
    EXPECT_EQ(client.text("Panel_card_3/Text_fold"), Words({"1.", (g_player.diamond - 200) / 5, "倍"}).text);
}

TEST_F(Island, ASkippedDefeatCostsTheHeroAndTheStrongestOneStepsIn) {
    client.logInVeteran();
    run().curlayer = 180;
    run().herolist[0].value = {0, 1};
    enterIsland();
    tapMode(1);
    tapCell(17);
    tap("CheckBox_jump");
    tap("Button_fight");
    EXPECT_TRUE(g_manager->findMoreAny("UILose"));
    EXPECT_EQ(healthOf(shown().herolist[0]), 0);
    EXPECT_EQ(shown().selecthero, shown().strongestAlive()->id);
    dismiss("UILose");
    tap("Button_raiding");
    tap("Button_Sure");
    EXPECT_TRUE(client.isOpen("UIChampionOver"));
}

TEST_F(Island, RefusalsBringNoToastAndNoSecondPurchase) {
    client.answer(MSG_MAZE_OPEN_RESP{.curlayer = 1, .mould = 1, .openpos = {9, 4}}).open("UIMaze").advance(2).sent();
    client.answer(MSG_MAZE_AUTOSELECTPOS_RESP{.returncode = 1019}).advance(4);
    EXPECT_FALSE(has(client.toasts(), "祝福"));
    EXPECT_EQ(client.sent(), "");

    client.open("UIMazeHp", {{"type", 2}}).advance(.5).tap("ListView_monster[0]/Image_monster_head").tap("Button_use");
    client.answer(MSG_MAZE_BUYPOISON_RESP{}).answer(MSG_MAZE_USEEXORCISM_RESP{.returncode = 1019}).advance(.1).sent();
    EXPECT_EQ(client.tap("Button_use").sent(), "MSG_MAZE_USEEXORCISM_REQ bossindex: 1");
}

TEST_F(Island, TheDimensionalBossIsFoughtSweptAndBought) {
    client.logInVeteran();
    skipTo("thu 21:30");
    enterIsland();
    tapMode(2);
    const double before = client.widget("LoadingBar_blood").percent();
    EXPECT_TRUE(client.widget("Button_raiding").grey());
    client.toasts();
    EXPECT_EQ(client.tap("Button_raiding").toasts(), g_getStrById(637 /*没有伤害记录，不能扫荡*/))
        << "a sweep would do no damage";
    tap("Button_fight");
    fightInScene(FIGHT_TYPE_6002);
    const int firstPlace = std::stoi(client.text("Text_hurt_num"));
    tap("Button_sure");
    EXPECT_GT(client.widget("LoadingBar_blood").percent(), before);
    const int64_t diamonds = g_player.diamond;
    for (int sweep = 0; sweep < 2; sweep++) {  // the second one with a bought attempt
        tap("Button_raiding");
        tap("Button_Sure");
        EXPECT_FALSE(client.shows("Button_data"));
        EXPECT_LT(std::stoi(client.text("Text_hurt_num")), firstPlace);
        tap("Button_sure");
    }
    EXPECT_EQ(g_player.diamond, diamonds - 50);
    EXPECT_EQ(client.text("Text_frequency"), "0");
    EXPECT_FALSE(MazeCache->reddotReverse() || client.widget("Button_raiding").grey());
    const std::pair<const char*, const char*> popups[] = {{"Button_rank", "UIReverseReward"},
                                                          {"Text_look_hurt", "UIReverseRank"},
                                                          {"Button_reward_show", "UIReverseHurtReward"},
                                                          {"Button_bosstips", "UIReverseRule"},
                                                          {"Button_shop", "UIReverseShop"}};
    for (const auto& [button, popup] : popups) {
        tap(button);
        dismiss(popup);
    }

    const std::pair<const char*, const char*> comes[] = {
        {"thu 22:00", "周六"}, {"sat 07:00", "周六"}, {"sat 22:30", "周二"}, {"tue 23:00", "周四"}};
    for (const auto& [when, day] : comes) {
        skipTo(when);
        client.toasts();
        tap("Button_fight");
        EXPECT_EQ(client.toasts(), Words({"次元魔王将于", day, " 08:00降临"}).text) << when;
    }

    client.skipTo("fri 00:01").advance(2);
    for (const int64_t reward : {1501, 1502})  // for his rank, and for everybody's damage
        EXPECT_TRUE(std::any_of(MailCache->allInfo.begin(), MailCache->allInfo.end(), [reward](const MailPtr& mail) {
            return mail->configid == reward && !mail->attachment.empty();
        })) << reward;
}

TEST_F(Island, TheChaosRealmOfTheDayIsWonSweptAndRefilled) {
    client.logInVeteran();
    skipTo("fri 12:00");
    enterIsland();
    tapMode(3);
    client.toasts();
    tap("Button_god");
    EXPECT_EQ(client.toasts(), g_getStrById(1268 /*周二、周六、周日开放*/));
    tap("Button_rank");
    tap("Button_preview");
    dismiss("UIChaosRank");
    tap("Button_science");
    tap("Button_buy");
    EXPECT_EQ(client.toasts(), g_getStrById(1739 /*还有挑战次数，不需要购买*/));
    const int64_t held = heldOf(1030), diamonds = g_player.diamond;
    tap("ListView_list[0]/Button_open");
    EXPECT_NE(client.text("Image_myline/Text_fight_num"), "0") << "his first line-up stands there";
    fightInScene(FIGHT_TYPE_6001);
    dismiss("UIWin");
    EXPECT_TRUE(client.shows("ListView_list[1]/Button_open"));
    for (const char* popup : {"UIMartialArtsBuy", "UIChaosTips"}) {
        tap("ListView_list[0]/Button_mop");
        EXPECT_TRUE(client.isOpen(popup));
        tap("Button_Sure");
        dismiss("UIReward");
    }
    EXPECT_EQ(heldOf(1030), held + 20 + 12 + 12);
    EXPECT_EQ(g_player.diamond, diamonds + 50 - 50);
    EXPECT_FALSE(MazeCache->reddotChaos());

    skipTo("sat 00:01");
    EXPECT_TRUE(MazeCache->reddotChaos());
    tap("Button_back");
    client.role().player.chaos_free_count = 9;
    tap("Button_ice");
    int64_t before = g_player.diamond;
    tap("Button_fast");
    tap("Button_Sure");
    EXPECT_EQ(g_player.chaos_free_count, 2);
    EXPECT_EQ(g_player.diamond, before + 7 * 50) << "as its floors promise";
    dismiss("UIReward");

    skipTo("sun 12:00");  // the event starts again
    tap("Button_back");
    tap("Button_ice");
    before = g_player.diamond;
    tap("ListView_list[0]/Button_open");
    fightInScene(FIGHT_TYPE_6001);
    dismiss("UIWin");
    EXPECT_EQ(g_player.diamond, before + 50) << "again";
}

TEST_F(Island, TheMythicBossBeginsAtItsOpenDifficultyAndGivesTheBarsBack) {
    client.logInVeteran().enterCity();
    client.role().player.boss_process = 1;
    client.advance(.1).open("UIMythBoss").advance(.5);
    EXPECT_EQ(client.text("Text_reward"), g_getStrById(837 /*困难*/));
    EXPECT_FALSE(client.widget("Image_hero_icon").grey());
    tap("Panel_easy");
    EXPECT_TRUE(client.shows("Image_defeat"));
    EXPECT_TRUE(client.shows("Image_hero_icon") && client.widget("Image_hero_icon").grey());
    tap("Button_info");
    tap("ListView_noteList[0]/Image_playFight");
    EXPECT_EQ(client.text("Text_fight_des"), g_getStrById(578 /*首领战*/));
    tap("Button_skip");  // nothing covers the battle
    g_closeDlgWithName("UIMythBoss");
    EXPECT_TRUE(g_manager->find("UIMainHomeTitle")->root().visible());
}

TEST_F(Island, ALostFightAgainstTheMythicBossEndsWithADefeat) {
    client.logInVeteran().enterCity();
    for (hero::Hero& hero : client.role().heroes) hero.lv = hero.star = 1;
    client.role().rateHeroes();
    client.open("UIMythBoss").advance(.5);
    tap("Button_fight");
    tap("Button_battle");
    tap("Button_skip");
    client.advance(.5);
    EXPECT_TRUE(g_manager->findMoreAny("UILose"));
}

TEST_F(Island, AChosenPartyDefeatsTheMythicBossForADay) {
    client.logInVeteran().enterCity();
    const int64_t power = g_player.fightpower;
    int64_t recommended = 0;  // for the strongest boss that he can beat
    for (const TAB_MythBoss& row : g_tabSrc<TAB_MythBoss>())
        if (row.Difficulty == 1 && row.Lv == 100 && row.FightValueRecommend <= power)
            recommended = row.FightValueRecommend;
    tap("Button_system_UIMythBoss");
    tap("Button_fight");
    for (int slot = 0; slot < 5; slot++) tap({"ListView_line_hero[", slot, "]/Panel_hero"});  // his first line-up
    EXPECT_EQ(client.tap("Button_battle").toasts(), g_getStrById(1557 /*请先选择英雄*/));
    tap("Button_line");
    tap("Button_battle");
    EXPECT_TRUE(client.isOpen("UIFight") && !client.isOpen("UILineup"));
    EXPECT_EQ(client.text("Image_foeline/Text_fight_num"), std::to_string(recommended));
    EXPECT_EQ(client.text("Image_foeline/Text_foename"), "山门石像");
    EXPECT_NE(client.widget("Image_map").picture(), "");
    tap("Button_skip");
    EXPECT_TRUE(client.advance(.1).isOpen("UIReward"));
    EXPECT_EQ(g_player.boss_process, 1);
    g_closeDlgWithName("UIReward");
    tap("Panel_easy");
    EXPECT_TRUE(client.shows("Image_defeat"));
    skipTo("00:01");
    EXPECT_EQ(g_player.boss_process, 0);
    EXPECT_FALSE(client.shows("UIMythBoss/Image_defeat"));
    EXPECT_NE(client.text("UIMythBoss/Text_Endtime"), g_getStrById(356 /*重置倒计时：*/, {"00:00:00"}));
}
