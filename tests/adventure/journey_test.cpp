#include "../fight/as_edited.h"
#include "adventurer.h"
#include "cache/ActivityCache.h"
#include "cache/AdventureCache.h"
#include "cache/ArenaCache.h"
#include "cache/DispatchCache.h"
#include "cache/InstanceCache.h"
#include "cache/roster.h"
#include "frame/durations.h"
#include "kit/jump.h"
#include "practice/heroes.h"
#include "tables/fight.h"
#include "tables/global_value.h"

using namespace infinitetrial;

TEST(AdventureHall, LockedRowsNameTheirLevelAndHaveNoDot) {
    Client client;
    client.logIn().role().player.lv = 24;
    client.advance(.1).open("UIAdventure").advance(.5).toasts();
    EXPECT_TRUE(client.widget("Panel_Tran_1").dot().on);
    EXPECT_FALSE(client.widget("Panel_Tran_2").dot().on);
    EXPECT_EQ(client.text("Panel_Tran_2/Text_openlv"), "25级开启");
    EXPECT_EQ(client.tap("Panel_Tran_2").toasts(), "25级开启");
    EXPECT_FALSE(client.isOpen("UIAdventureTrial"));
}

TEST_F(Adventures, AnInstanceIsWonSweptAndThenPaidFor) {
    tap("Panel_Tran_1");
    tap("Button_crossing_5");
    EXPECT_TRUE(client.widget("Button_crossing_5").dot().on);
    client.toasts();
    EXPECT_EQ(client.tap("Button_challenge_3").toasts(), g_getStrById(386 /*现在不能挑战这一关*/));
    tap("Button_challenge_2");
    fightAsEdited(client, FIGHT_TYPE_3000);
    ASSERT_TRUE(closeResult());
    EXPECT_EQ(client.text("Text_title"), "印记副本");
    EXPECT_EQ(InstanceCache->getDataByType(5)->difficulty, 2);
    EXPECT_EQ(client.text("Text_residuals"), "剩余次数：1");

    const int64_t diamonds = g_player.diamond;
    tap("ListView_copies[1]/Button_raiding");
    dismiss("UIReward");
    EXPECT_FALSE(client.widget("Button_crossing_5").dot().on);
    EXPECT_EQ(client.text("ListView_copies[1]/Button_raiding/Text_price"), "50");
    client.toasts();
    EXPECT_EQ(client.tap("ListView_copies[1]/Button_raiding").toasts(), "这次需要50钻石");
    tap("ListView_copies[1]/Button_raiding");
    dismiss("UIReward");
    EXPECT_EQ(g_player.diamond, diamonds - 50);

    const Attempts rest = InstanceCache->attempts(5);
    tap("Button_onesweep");
    EXPECT_NE(client.text("Text_tips").find(Words{"免费挑战", rest.left, "次，另有", rest.buyable, "次"}.text),
              std::string::npos);
    agree();
    dismiss("UIReward");
    EXPECT_EQ(g_player.diamond, diamonds - 50 - rest.price(rest.buyable));
    client.toasts();
    for (const auto& [vip, hint] : {std::pair(5, g_getStrById(1921 /*次数已用完，贵族%s可购买…*/, {6})),
                                    {6, g_getStrById(1921 /*次数已用完，贵族%s可购买…*/, {8})},
                                    {15, g_getStrById(539 /*今日挑战次数已用完*/)}}) {
        g_player.vipLv = vip;
        InstanceCache->info[4].buycount = 8;
        EXPECT_EQ(client.tap("Button_onesweep").toasts(), hint);
    }
    client.skipTo("00:01").advance(2);
    EXPECT_EQ(InstanceCache->attempts(5).left, 2);
}

TEST_F(Adventures, AJumpOpensItsInstanceType) {
    g_openUIBySouceType(48);
    EXPECT_EQ(client.advance(.5).text("Text_title"), "英雄副本");
}

TEST_F(Adventures, HeroesAreLentAndBorrowed) {
    tap("Panel_Tran_2");
    EXPECT_TRUE(client.widget("Button_firend_help").dot().on);
    tap("Button_firend_help");
    tap("Button_help");
    const int64_t gold = g_player.gold;
    tap("ListView_can_select[0]/Button_select");
    EXPECT_GT(g_player.gold, gold);
    EXPECT_TRUE(client.shows("Panel_my_hero_go"));
    EXPECT_FALSE(TrialCache->reddotAdvTrialHelp());
    tap("ListView_can_select[0]/Button_select");
    EXPECT_TRUE(toasted(g_getStrById(722 /*今天已经借出一名英雄了*/)));

    tap("Button_assist");
    tap("ListView_assist[1]/Button_select");
    EXPECT_TRUE(toasted(g_getStrById(1937 /*已借入英雄*/)));
    ASSERT_TRUE(TrialCache->leasehero);
    const int64_t first = TrialCache->leasehero->id;
    tap("ListView_assist[2]/Button_select");  // borrows this hero and gives the first one back
    ASSERT_TRUE(TrialCache->leasehero);
    EXPECT_NE(TrialCache->leasehero->id, first);

    client.world().answer(nfriend::MSG_NFRIEND_SELECT_LEASEHERO_RESP{.returncode = 1019});
    tap("ListView_assist[0]/Button_cancels");
    EXPECT_FALSE(toasted(g_getStrById(1938 /*已归还英雄*/)));
}

class TrialRuns : public Adventures {
protected:
    static const Track& track() { return TrialCache->currentTrack(); }

    void start() {
        tap("Panel_Tran_2");
        tap("Button_again");
        tap("Button_challenge");
        EXPECT_EQ(client.text("Text_61_1"), g_getStrById(649 /*第%s关*/, {track().initchapterid}));
    }

    void pick() { tap("ListView_equip[0]/Button_puton"); }
};

TEST_F(TrialRuns, FightsWithTheLineUpThatIsShown) {
    tap("Panel_Tran_2");
    tap("Button_again");
    fightAsEdited(client, FIGHT_TYPE_3001, [this] { pick(); });
}

TEST_F(TrialRuns, GoesFromPickToPickAndPaysWhenItIsStopped) {
    start();
    pick();
    waitUntil([&] { return client.isOpen("UIAdventureTrialSelect"); });
    EXPECT_EQ(track().curchapterid, track().initchapterid + 5);
    EXPECT_NE(TrialCache->openData.curhp, TrialCache->openData.maxhp);
    waitUntil([&] { return track().curchapterid > track().initchapterid + 5; });  // picked by chance

    const int64_t experience = held(8005);
    tap("Button_fight_close");
    agree();
    waitUntil([&] { return client.isOpen("UIAdventureTrialEnd"); });
    EXPECT_GT(held(8005), experience);
    client.advance(1);
    tap("Button_sure");
    EXPECT_EQ(client.text("Text_again"), g_getStrById(657 /*重新开始*/));

    const int64_t diamonds = g_player.diamond;
    tap("Button_get");
    dismiss("UIReward");
    EXPECT_GT(g_player.diamond, diamonds);
    EXPECT_EQ(trialPlan(1).rewardindex, 1);
    tap("Text_look_hurt");
    EXPECT_EQ(client.text("Panel_player_my/Text_total_num"), g_getStrById(614 /*第%s关*/, {track().maxchapterid}));
}

TEST_F(TrialRuns, ShowsWhatItHasPaidWhenItIsStoppedInALostLevel) {
    start();
    pick();
    waitUntil([&] { return client.isOpen("UIAdventureTrialSelect"); });
    for (hero::Hero& hero : client.role().heroes) hero.lv = hero.star = 1;
    client.role().rateHeroes();
    pick();
    waitUntil([] { return TrialCache->openData.over == 1; });
    client.advance(.5);
    tap("Button_fight_close");
    agree();
    EXPECT_TRUE(client.isOpen("UIAdventureTrialEnd"));
}

TEST_F(TrialRuns, TheChoiceClosesWhenTheRunIsStoppedMeanwhile) {
    start();
    pick();
    waitUntil([&] { return client.shows("Button_fight_close"); });
    tap("Button_fight_close");
    waitUntil([&] { return client.isOpen("UIAdventureTrialSelect"); });
    agree();
    EXPECT_TRUE(client.isOpen("UIAdventureTrialEnd"));
    EXPECT_FALSE(client.isOpen("UIAdventureTrialSelect"));
}

TEST_F(TrialRuns, GoesOnWhenItIsLeftAndEndsAtMidnight) {
    start();
    pick();
    waitUntil([&] { return client.shows("Button_btn_func6"); });  // in the second edition it comes with the battle
    tap("Button_btn_func6");
    waitUntil([] { return TrialCache->isPickDue(); });
    tap("Button_btn_func10");
    tap("Panel_Tran_1");
    EXPECT_FALSE(client.isOpen("UIAdventureDaily"));
    pick();
    EXPECT_EQ(track().curchapterid, track().initchapterid + 6);
    tap("Panel_Tran_2");
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_3001));

    tap("Button_btn_func6");
    client.skipTo("00:01").advance(2);
    EXPECT_EQ(TrialCache->openData.ctype, 0);
    EXPECT_FALSE(FightCache->find(FIGHT_TYPE_3001));
}

TEST_F(TrialRuns, TheNewDaysRunGoesOnAlsoIfThePageWasOpenAtMidnight) {
    tap("Panel_Tran_2");
    client.skipTo("00:01").advance(2);
    tap("Button_again");
    tap("Button_challenge");
    pick();
    waitUntil([] { return track().curchapterid > track().initchapterid + 1 || TrialCache->openData.over == 1; });
    client.advance(1);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_3001));
}

TEST_F(TrialRuns, AChoiceBeforeTheRunHasBegunBindsNobody) {
    start();  // the client is closed before the player has chosen
    client.logInAnew();
    enterHall();
    tap("Panel_Tran_1");
    EXPECT_FALSE(client.isOpen("UIAdventureTrialSelect"));
    dismiss("UIAdventureDaily");
    tap("Panel_Tran_2");
    EXPECT_EQ(client.text("Text_again"), g_getStrById(658 /*开始挑战*/)) << "the day's first run is still to come";
}

TEST_F(TrialRuns, ARefusedPickLeavesAWayOut) {
    client.world().answer(MSG_INFINITETRIAL_CHOSESKILL_RESP{.returncode = 1019});
    start();
    pick();
    EXPECT_FALSE(client.isOpen("UIAdventureTrialSelect"));
    EXPECT_FALSE(TrialCache->isPickDue());
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_3001));
    EXPECT_TRUE(client.isOpen("UIAdventureTrial"));
}

TEST_F(Adventures, ASeatIsWonWithItsTitle) {
    tap("Panel_Tran_4");
    tap("Panel_hero_6");
    EXPECT_FALSE(client.shows("Panel_player"));
    tap("CheckBox_one");
    tap("Button_challenge");
    EXPECT_TRUE(toasted(g_getStrById(923 /*请先选择挑战次数*/)));
    tap("CheckBox_five");
    tap("Button_challenge");
    tap("Button_challenge");
    ASSERT_TRUE(closeResult());
    dismiss("UITempleReward");
    EXPECT_EQ(client.text("Panel_hero_6/Text_hero_lv"), g_player.name);

    tap("Panel_hero_6");
    EXPECT_TRUE(client.shows("Text_occupation"));
    tap("Button_tips");
    EXPECT_EQ(client.text("Text_result"), g_getStrById(717 /*夺下了圣殿，守卫进化%s次*/, {5}));
    tap("Button_video");
    EXPECT_TRUE(client.isOpen("UIFight"));
}

TEST_F(Adventures, ALostChallengeOfASeatStartsTheCooldown) {
    for (hero::Hero& hero : client.role().heroes) hero.attribute = {{.id = LIFE, .value = 1}};
    tap("Panel_Tran_4");
    tap("Panel_hero_6");
    tap("Button_challenge");
    fightAsEdited(client, FIGHT_TYPE_3003);
    ASSERT_FALSE(closeResult());
    tap("Panel_hero_6");
    tap("Button_challenge");
    EXPECT_TRUE(toasted("刚刚战败"));
    client.skip(600);
    tap("Button_challenge");
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_3003));
}

TEST_F(Adventures, ASeatThatCannotBeLookedAtClosesItsScreen) {
    client.world().answer(temple::MSG_TEMPLE_BOSSINFO_RESP{.returncode = 1019});
    tap("Panel_Tran_4");
    tap("Panel_hero_5");
    EXPECT_FALSE(client.isOpen("UITempleBoss"));
}

TEST_F(Adventures, MissionsAreStartedSpedUpRefreshedAndClaimed) {
    const auto start = [&](int row) {
        tap("Button_takeover_" + std::to_string(row));
        tap("Button_challenge");
        tap("Button_battle");
        EXPECT_FALSE(client.isOpen("UIRisksDispatch"));
    };
    tap("Button_btn_func9");
    tap("Button_offered");
    const int64_t points = held(8003), diamonds = g_player.diamond;
    start(1);
    start(2);  // the server refuses heroes who are away
    EXPECT_EQ(held(8003), points - 4000);
    EXPECT_TRUE(client.shows("ListView_chapter_reward[0]/Button_speed"));

    const int64_t price = std::stoi(client.text("ListView_chapter_reward[0]/Text_cost_num"));
    tap("ListView_chapter_reward[0]/Button_speed");
    EXPECT_TRUE(client.isOpen("UIReward"));
    EXPECT_EQ(DispatchCache->AdventureList.size(), 5u);
    EXPECT_GT(price, 0);
    EXPECT_NE(g_player.diamond, diamonds);
    dismiss("UIReward");

    tap("Button_refresh");
    if (client.isOpen("UISureAgain")) agree();
    EXPECT_EQ(DispatchCache->AdventureList.size(), 7u);
    EXPECT_EQ(client.text("Button_refresh"), "免费刷新(1)");

    client.skip(24 * 3600).advance(2);
    EXPECT_TRUE(DispatchCache->reddotRisks());
    EXPECT_EQ(client.text("Button_refresh"), "免费刷新(2)");
    tap("Button_oneclick");
    dismiss("UIReward");
    EXPECT_FALSE(client.shows("Button_oneclick"));

    for (int free = 2; free > 0; free--) {
        tap("Button_refresh");
        if (client.isOpen("UISureAgain")) agree();
    }
    EXPECT_EQ(client.text("Text_refresh_num"), "1");
    client.role().pay({{1006, held(1006)}});  // the price changes as soon as no ticket is left
    client.advance(.1);
    EXPECT_EQ(client.text("Text_refresh_num"), std::to_string(globalValue(DISPATCH_REFRESH_PRICE)));
}

TEST_F(Adventures, AnActivityLowersTheCostOfAMission) {
    const ActivityPtr cheaper = ActivityCache->getGmdataByPicidAndActid(1013, 1);
    ASSERT_TRUE(cheaper);
    cheaper->parameters = {20};
    tap("Button_btn_func9");
    tap("Button_offered");
    EXPECT_EQ(client.text("ListView_chapter_reward[0]/Text_risks_cost_num"), "1600");
}

TEST(AdventureHall, TheTempleTellsOfTheTopTenOnceItIsReached) {
    Client client;
    markerOf("UIAdventure", "Panel_Tran_4", "4").markSeen();
    AdventureCache->markArenaTierSeen();
    EXPECT_FALSE(AdventureCache->reddotAdvTemple()) << "without a rank";
    ArenaCache->myRank = 9;
    EXPECT_TRUE(AdventureCache->reddotAdvTemple());
    AdventureCache->markArenaTierSeen();
    EXPECT_FALSE(AdventureCache->reddotAdvTemple());
}

TEST(Dispatch, AMissionEndsByItsOwnClock) {
    Client client;
    const int64_t length = g_tab<TAB_AdventureMission>(1)->LastTime * HOUR;
    client.logInVeteran().enterCity().open("UIRisks").advance(.5);
    client.answer(adventure::MSG_ADVENTURE_LIST_RESP{
        .adventure = {{.id = 1, .configid = 2}, {.id = 2, .configid = 1, .starttime = g_server_time - length + 3}}});
    EXPECT_FALSE(DispatchCache->reddotRisks());
    EXPECT_EQ(client.text("ListView_chapter_reward[1]/Text_offline_time"), "00:00:03");
    client.advance(4);
    EXPECT_TRUE(client.shows("ListView_chapter_reward[0]/Button_get")) << "no message has told of it";
    EXPECT_TRUE(client.shows("Button_oneclick"));
}

TEST(Dispatch, NobodyLeavesForAMissionThatIsBeingReplaced) {
    Client client;
    client.logInVeteran().enterCity().open("UIRisks").advance(1);
    client.answersAfter(3).tap("Button_refresh").advance(1).tap("Button_takeover_1").advance(.5);
    EXPECT_FALSE(client.isOpen("UIRisksDispatch"));
    client.advance(3).tap("Button_takeover_1").advance(.5);
    EXPECT_TRUE(client.isOpen("UIRisksDispatch"));
}

TEST(Dispatch, ASpeedUpCostsByTheWholeHoursLeft) {
    Client client;
    const std::pair<int64_t, int64_t> minutesAndPrice[] = {{24 * 60, 50}, {4 * 60, 50}, {190, 40},
                                                           {60, 20},      {50, 0},      {-5, 0}};
    for (const auto& [minutes, price] : minutesAndPrice)
        EXPECT_EQ(speedUpPrice(*g_tab<TAB_AdventureMission>(1), minutes * 60).count, price) << minutes;
}
