#include "practice/rules/towers.h"

#include "../fight/as_edited.h"
#include "cache/FightCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/player.h"
#include "client.h"
#include "kit/cost.h"
#include "practice/fight.h"
#include "practice/people.h"
#include "proto/recharge.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/tower.h"

using namespace tower;

class Towers : public testing::Test {
protected:
    Client client;

    // Logs in as the veteran, with so many cleared floors of the climb tower, and enters it from the city.
    void enter(int64_t floors) {
        client.logInVeteran().enterCity();
        client.role().player.tower_process = floors;
        client.advance(.1).tap("Button_tower").advance(.5);
    }

    void enterPurgatory(int64_t floors, size_t stars) {
        client.logInVeteran();
        practice::clearPurgatory(client.session(), floors, stars);
        client.logInAnew().enterCity().tap("Button_tower").advance(.5);
        tap("ListView_Tran[1]/Image_Tran");
    }

    void tap(std::string_view widget) { client.tap(widget).advance(.6); }

    void dismiss(const char* screen) {
        ASSERT_TRUE(client.isOpen(screen)) << screen;
        g_manager->find(screen)->closeUI();
        client.advance(.6);
    }

    void openPassTab() {
        tap("Button_king");
        if (!client.shows("Button_unlock")) return;  // only in the sparse game he has to buy the pass
        tap("Button_unlock");
        tap("UITowerPurKing/Button_unlock");
        tap("Button_Sure");
        dismiss("UIReward");
        dismiss("UITowerPurKing");
    }

    void watchToTheEnd(int64_t type) {
        for (int second = 0; second < 600 && FightCache->find(type); second++) client.advance(1);
        if (client.isOpen("UITowerRun")) tap("Panel_touch");
    }
};

TEST_F(Towers, FloorsAreClimbedOneAfterTheOther) {
    enter(0);
    client.role().player.lv = globalValue(FLEEING_MONSTERS_LEVEL) - 1;
    tap("ListView_tower[2]/Button_message");
    EXPECT_TRUE(client.shows("ListView_goods[0]/Image_55"));
    EXPECT_NE(client.text("Text_fast_name"), "暂无");
    dismiss("UITowerMessage");
    tap("Button_challenge_3");
    fightAsEdited(client, FIGHT_TYPE_2000);
    EXPECT_TRUE(FightCache->find(FIGHT_TYPE_2000)) << "nobody flees below the level";
    watchToTheEnd(FIGHT_TYPE_2000);
    EXPECT_EQ(client.text("Text_fight_fun"), "第1层");
    tap("Button_next");
    watchToTheEnd(FIGHT_TYPE_2000);
    tap("Button_sure");
    EXPECT_EQ(client.text("ListView_tower[0]/Text_layers"), "第4层");
    EXPECT_TRUE(client.shows("Button_challenge_2"));
    client.logInAnew();
    EXPECT_EQ(g_player.tower_process, 2);
}

TEST_F(Towers, WeakMonstersFleeAndARefusedNextFloorCanBeTriedAgain) {
    enter(5);
    tap("Button_challenge_2");
    tap("Button_challenge");
    for (const char* floor : {"第6层", "第7层"}) {
        tap("Panel_touch");
        EXPECT_EQ(client.text("Text_fight_fun"), floor);
        EXPECT_EQ(client.widget("ListView_reward").cells(), 3) << "both of its drops have stones, which stand once";
        tap("Button_next");
    }
    tap("Panel_touch");
    client.world().answer(MSG_TOWER_CHALLENGE_RESP{.returncode = 1012});
    tap("Button_next");
    client.sent();
    EXPECT_EQ(client.tap("Button_next").sent(), "MSG_TOWER_CHALLENGE_REQ");
}

TEST_F(Towers, AFloorThatMayNotBeSkippedIsWatchedAlsoAfterAFlight) {
    enter(5);
    tap("Button_challenge_2");
    tap("Button_challenge");
    tap("Panel_touch");
    int64_t equal = 0;
    for (const TAB_ClimbTower& floor : g_tabSrc<TAB_ClimbTower>())
        if (floor.FightValueRecommend < g_player.fightpower) equal = floor.id;
    client.role().player.tower_process = equal - 1;
    client.role().player.lv = 999;  // the tables show the button to nobody else
    client.advance(.1);
    tap("Button_next");
    client.advance(1.5).toasts();
    EXPECT_EQ(client.tap("Button_skip").toasts(), g_getStrById(2370 /*战力超出敌方%s后可跳过战…*/, {"30%"}));
}

TEST_F(Towers, SweepsAreFreeThenPaidAndRenewedAtMidnight) {
    enter(5);
    const int64_t diamonds = g_player.diamond;
    for (const char* left : {"2", "1"}) {
        EXPECT_EQ(client.text("Text_settle_num"), left);
        tap("ListView_tower[2]/Button_raiding");
        dismiss("UIReward");
    }
    tap("ListView_tower[2]/Button_raiding_cost");
    tap("Button_Sure");
    dismiss("UIReward");
    EXPECT_EQ(g_player.diamond, diamonds - 50);
    EXPECT_EQ(client.text("Text_settle_num"), "4/5");

    client.skipTo("00:01").advance(2);
    EXPECT_EQ(client.text("Text_settle_num"), "2");
    client.role().player.tower_buy_count = 5;
    client.advance(.1);
    for (int free = 0; free < 2; free++) {
        tap("ListView_tower[2]/Button_raiding");
        dismiss("UIReward");
    }
    client.toasts();
    EXPECT_EQ(client.tap("ListView_tower[2]/Button_raiding_cost").toasts(), g_getStrById(887 /*购买次数已用完*/));
}

TEST_F(Towers, ClearsAreWatchedAndOneAloneLeavesTheLatestNameEmpty) {
    enter(5);
    client.world().answer(MSG_TOWER_INFO_RESP{.loglist = {{.name = "晨羽", .battleid = 7}}});
    tap("ListView_tower[2]/Button_message");
    EXPECT_EQ(client.text("Text_fast_name"), g_getStrById(517 /*无*/));
    tap("Button_video");
    EXPECT_FALSE(client.shows("Panel_video_near"));
    client.sent();
    EXPECT_NE(client.tap("Panel_video_lov/Button_look").sent().find("battleid: 7"), std::string::npos);
}

TEST_F(Towers, TheReplaysOfAFloorHaveTheirRoomBeforeTheyAreKnownAndLeadBack) {
    enter(5);
    client.answersAfter(2).tap("ListView_tower[2]/Button_message").advance(.3).tap("Button_video").advance(.5);
    const float title = client.widget("UITowerVideo/Image_title").centre().y;
    EXPECT_FALSE(client.widget("Panel_video_near").opacity());
    client.advance(2);
    EXPECT_TRUE(client.widget("Panel_video_near").opacity());
    EXPECT_EQ(client.widget("UITowerVideo/Image_title").centre().y, title);
    client.answersAfter(0).tap("Panel_video_near/Button_look").advance(1);
    ASSERT_TRUE(client.isOpen("UIFight"));
    g_manager->find("UIFight")->closeUI();
    EXPECT_TRUE(client.isOpen("UITowerVideo"));
}

TEST_F(Towers, ARecordedClearShowsTheFloorBeaten) {
    enter(5);
    const int64_t strong = practice::people(1).front().id;
    const auto clear = practice::replay(client.session(), practice::exhibition(FIGHT_TYPE_2000, strong, 900));
    EXPECT_EQ(clear.returncode, 1);
    EXPECT_EQ(clear.def.name, g_tab<TAB_ClimbTower>(900)->s_Name);
}

TEST_F(Towers, ClimbTargetsAreClaimedInOrderAndThePassOpensAboveItsFloor) {
    enter(49);
    EXPECT_TRUE(client.widget("Button_rewards").dot().on);
    tap("Button_rewards");
    client.toasts();
    EXPECT_EQ(client.tap("ListView_2[1]/Button_get").toasts(), g_getStrById(741 /*请按顺序领取*/));
    tap("ListView_2[0]/Button_get");
    dismiss("UIReward");
    EXPECT_EQ(client.text("ListView_2[0]/Text_reword"), "通关20层（20/20）");
    client.toasts();
    EXPECT_EQ(client.tap("Button_king").toasts(), g_getStrById(2002 /*无限之塔通关%s层后开启*/, {49}));

    client.role().player.tower_process++;
    client.advance(.1);
    openPassTab();
    const int64_t diamonds = g_player.diamond;
    tap("ListView_king[0]/Button_get");
    EXPECT_EQ(g_player.diamond, diamonds + 300);
    client.logInAnew().open("UITowerTarget");
    EXPECT_EQ(client.text("ListView_2[0]/Text_reword"), "通关20层（20/20）");
}

TEST_F(Towers, TheNextClimbTargetIsClaimedWithoutWaitingForTheFirst) {
    enter(200);
    tap("ListView_Tran[0]/Image_Tran");
    tap("Button_rewards");
    const std::string third = client.text("ListView_2[2]/Text_reword");
    client.answersAfter(2).tap("ListView_2[0]/Button_get").advance(.5).tap("ListView_2[1]/Button_get").advance(3);
    EXPECT_EQ(client.text("ListView_2[0]/Text_reword"), third);
}

TEST_F(Towers, ThePassesAreSoldWhereTheServerSellsThem) {
    using player::MSG_PLAYER_PLAN_RESP;
    enter(250);

    const struct {
        const char* popup;
        int64_t pack;
    } towers[] = {{"UITowerTarget", 7}, {"UITowerPurTarget", 5}};
    client.answer(MSG_PLAYER_PLAN_RESP{.planlist = {{.tid = 2}, {.tid = 9}}});
    client.answer(MSG_TOWER_PURGATORY_TASKOPEN_RESP{.starnum = 900});
    for (const auto& [popup, pack] : towers) {
        client.answer(recharge::MSG_RECHARGE_GETRECHARGELIST_RESP{});
        EXPECT_FALSE(client.open(popup).shows("Button_king")) << popup;
        dismiss(popup);
        client.answer(
            recharge::MSG_RECHARGE_GETRECHARGELIST_RESP{.giftlist = {{.costnum = "98", .rechargetype = pack}}});
        client.open(popup).advance(.6);
        tap("Button_king");
        EXPECT_TRUE(client.shows("ListView_king[0]/Image_lock")) << popup;
        tap("Button_unlock");
        EXPECT_TRUE(client.shows("UITowerPurKing/Button_unlock")) << popup;
        dismiss("UITowerPurKing");
        dismiss(popup);
    }
}

TEST_F(Towers, APurgatoryWinLightsItsStarsAndOpensTheNextFloor) {
    enterPurgatory(0, 0);
    tap("ListView_tower[2]/Button_challenge");
    tap("Button_challenge");
    fightAsEdited(client, FIGHT_TYPE_2001);
    watchToTheEnd(FIGHT_TYPE_2001);
    EXPECT_TRUE(client.shows("ListView_reward[0]/Image_21"));
    int64_t lit = 0;
    for (const char* star : {"Image_star_light_1", "Image_star_light_2", "Image_star_light_3"})
        lit += g_manager->find("UITowerPurWin")->root()[star].visible();
    EXPECT_EQ(TowerPurgatoryCache->starsOf(1), lit);
    EXPECT_EQ(TowerPurgatoryCache->allStar, lit);
    dismiss("UITowerPurWin");
    EXPECT_TRUE(client.shows("ListView_tower[1]/Button_challenge"));
    EXPECT_EQ(client.text("Text_settle_num"), "5/5");

    client.open("UITowerPurMass", {{"data", {{"id", 1}}}}).advance(.6);
    tap("Button_video");
    tap("Button_share");
    EXPECT_TRUE(client.shows("Button_world") && !client.shows("Button_service"));
}

TEST_F(Towers, PurgatoryAttemptsAreSweptBoughtAndRenewed) {
    enterPurgatory(3, 3);
    tap("ListView_tower[2]/Button_raiding");
    const int64_t coins = heldOf(8023), diamonds = g_player.diamond;
    for (int sweep = 0; sweep < 5; sweep++) {
        tap("Button_mopping");
        dismiss("UIReward");
    }
    EXPECT_EQ(client.text("Text_raiding_cost"), "100");
    tap("Button_challenge");
    tap("Button_Close");
    tap("Button_raiding_cost");
    tap("Button_Sure");
    dismiss("UIReward");
    EXPECT_EQ(heldOf(8023), coins + 6 * 30);
    EXPECT_EQ(g_player.diamond, diamonds - 100);
    dismiss("UITowerPurMass");

    tap("Button_add");
    tap("Button_Sure");
    EXPECT_EQ(client.text("Text_settle_num") + " " + client.text("Text_surplus_num"), "1/5 3");
    client.skipTo("00:01").advance(2);
    EXPECT_EQ(client.text("Text_settle_num") + " " + client.text("Text_surplus_num"), "5/5 5");
    for (int purchase = 0; purchase < 5; purchase++) {
        tap("Button_add");
        tap("Button_Sure");
    }
    EXPECT_EQ(client.text("Text_settle_num") + " " + client.text("Text_surplus_num"), "10/5 0");
    tap("ListView_tower[2]/Button_raiding");
    tap("Button_mopping");
    dismiss("UIReward");
    EXPECT_EQ(client.text("Text_settle_num"), "9/5");
}

TEST_F(Towers, AFloorThatLacksStarsIsFoughtAgainForAnAttempt) {
    enterPurgatory(3, 1);
    tap("Button_star");
    tap("ListView_list[0]/Button_one_floor");
    EXPECT_FALSE(client.shows("Button_mopping"));
    tap("Button_challenge");
    tap("Button_challenge");
    watchToTheEnd(FIGHT_TYPE_2001);
    EXPECT_EQ(TowerPurgatoryCache->curlayer, 3);
    EXPECT_EQ(TowerPurgatoryCache->count, 4);
    EXPECT_GT(TowerPurgatoryCache->starsOf(1), 1);
}

TEST_F(Towers, AMasterFloorIsTakenFromItsHolderOnceItIsCleared) {
    enterPurgatory(4, 3);
    client.toasts();
    EXPECT_EQ(client.tap("ListView_tower[1]/Button_message").toasts(), g_getStrById(1973 /*请先挑战到这一层*/));
    practice::clearPurgatory(client.session(), 5, 3);
    tap("Button_back");
    tap("ListView_Tran[1]/Image_Tran");
    tap("ListView_tower[2]/Button_message");
    watchToTheEnd(FIGHT_TYPE_2002);
    EXPECT_EQ(client.text("ListView_tower[2]/Text_name"), g_player.name);
    EXPECT_FALSE(client.shows("ListView_tower[2]/Button_message"));
}

TEST_F(Towers, StarsBringRewardsAndUnlockGoods) {
    enterPurgatory(20, 3);
    client.role().give({{8023, 5000}});
    tap("Button_road");
    tap("ListView_2[1]/Button_get");
    dismiss("UIReward");
    openPassTab();
    tap("ListView_king[0]/Button_get");
    dismiss("UIReward");
    EXPECT_TRUE(TowerPurgatoryCache->isClaimed(1, 2) && TowerPurgatoryCache->isClaimed(2, 1));
    dismiss("UITowerPurTarget");

    tap("Button_rewards");
    client.toasts();
    EXPECT_EQ(client.tap("ListView_commodity[1]/Text_race").toasts(), g_getStrById(1935 /*累计%s星后开启*/, {300}));
    practice::clearPurgatory(client.session(), 100, 3);
    client.logInAnew().open("UITowerPurShop").advance(.6);
    tap("ListView_commodity[1]/Text_race");
    tap("Button_Sure");
    EXPECT_EQ(client.text("ListView_commodity[1]/Text_lock"), "限购：1/5");
}

TEST_F(Towers, ThePassCountsAsBoughtOnlyWhenItsStateSaysSo) {
    client.logInVeteran().world().answer(MSG_TOWER_PURGATORY_TASKOPEN_RESP{.activation = 0});
    TowerPurgatoryCache->activation = 0;
    client.open("UITowerPurKing").answer(recharge::MSG_RECHARGE_BUY_RESP{}).advance(.6);
    EXPECT_EQ(client.text("Text_unlock"), "￥98");
    client.world().answer(MSG_TOWER_PURGATORY_TASKOPEN_RESP{.activation = 1});
    tap("Button_unlock");
    tap("Button_Sure");
    EXPECT_TRUE(client.shows("Image_sell"));
}

TEST(Attempts, PricesFollowThePurchasesAndEndAtTheLast) {
    Client client;
    EXPECT_EQ((Attempts{.priceStep = 1, .priceRow = 16}.price()), 100);
    EXPECT_EQ((Attempts{.priceStep = 1, .priceRow = 16}.price(4)), 100 + 3 * 150);
    EXPECT_EQ((Attempts{.priceStep = 9, .priceRow = 16}.price()), 150);
}
