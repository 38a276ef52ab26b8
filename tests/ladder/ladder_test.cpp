#include "../fight/as_edited.h"
#include "cache/ArenaCache.h"
#include "cache/MailCache.h"
#include "cache/ZoneCache.h"
#include "cache/ZoneChampion.h"
#include "cache/fight.h"
#include "cache/held.h"
#include "cache/player.h"
#include "hub.h"
#include "practice/world.h"
#include "proto/chaos.h"

using namespace zone;

static void enterLadder(Client& client, const char* when) {
    enterMode(client, when, "ListView_fightmain[0]");
    ASSERT_TRUE(client.isOpen("UIMartialArts"));
}

static void watchBattle(Client& client) {
    ASSERT_TRUE(g_manager->findMore("UILine", 5002));
    for (int waited = 0; waited < 300 && !client.isOpen("UIMartialArtsWin"); waited++) client.advance(1);
    client.advance(1);
}

static void closeRewards(Client& client) {
    EXPECT_TRUE(client.isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
}

TEST(Ladder, ANewDayBringsItsChallengesToWhoeverStays) {
    Client client;
    enterLadder(client, "sat 23:50");
    const std::string all = client.text("Text_challenge_num");
    client.tap("Panel_hero_1/Panel_hero_hold").advance(.5).tap("Button_switching").advance(.5);
    watchBattle(client);
    EXPECT_NE(client.tap("Button_sure").advance(1).text("Text_challenge_num"), all);
    client.skipTo("00:01").advance(2);
    closePopups(client);
    EXPECT_EQ(client.text("Text_challenge_num"), all);
}

TEST(Ladder, ItOpensAndClosesForWhoeverStays) {
    for (const auto& [night, opens] : {std::pair{"fri 23:50", true}, {"sun 23:50", false}}) {
        SCOPED_TRACE(night);
        Client client;
        enterLadder(client, night);
        EXPECT_EQ(client.shows("Panel_hero_1/Text_hero_name"), !opens);
        client.skipTo("00:01").advance(2);
        closePopups(client);
        EXPECT_EQ(client.shows("Panel_hero_1/Text_hero_name"), opens);
        EXPECT_EQ(client.text("Text_finish"), g_getStrById(opens ? 823 /*距离结束：*/ : 1689 /*尚未开放*/));
        client.toasts();
        client.tap("Button_challenge").advance(.5);
        EXPECT_EQ(client.isOpen("UIMartialArtsBuy"), opens);
        EXPECT_EQ(client.toasts(), opens ? "" : g_getStrById(1248 /*天梯在周六、周日开放*/));
    }
}

TEST(Ladder, WhoHurriesInMeetsTheRivalsOfThisVisit) {  // the rivals that the hub has requested are outdated by then
    Client client;
    client.logInVeteran().enterCity().skipTo("sat 12:00").advance(2);
    closePopups(client);
    client.answersAfter(2).tap("Button_violent").advance(1).tap("ListView_fightmain[0]").advance(1.2);
    EXPECT_TRUE(client.widget("Panel_hero_1/Button_fight").grey());
    EXPECT_FALSE(client.advance(1).widget("Panel_hero_1/Button_fight").grey());
}

TEST(Ladder, AWinTakesTheRivalsPlaceWhichIsKeptReportedAndPaid) {
    Client client;
    enterLadder(client, "sat 12:00");
    const Actor rival = ZoneCache->ZoneChallengePlayer.at(0);
    const int64_t before = ZoneCache->myRank;
    client.tap("Panel_hero_1/Panel_hero_hold").advance(.5);
    EXPECT_TRUE(says(client.text("Text_my_name"), rival.name));
    client.tap("Button_switching").advance(.5);
    watchBattle(client);
    EXPECT_EQ(client.text("Panel_player/Text_player_rank"), g_getStrById(818 /*排名：%s*/, {rival.rank}));
    EXPECT_EQ(client.text("Panel_player_other/Text_player_rank"), g_getStrById(818 /*排名：%s*/, {before}));
    client.tap("Button_sure").advance(1);
    EXPECT_FALSE(client.isOpen("UIMartialArtsChallenge"));
    EXPECT_EQ(client.text("Text_challenge_num"), g_getStrById(1263 /*剩余次数：*/) + "4");

    client.skip(11 * 60).advance(2);  // the rival strikes back
    EXPECT_TRUE(client.widget("Button_log").dot().on);
    client.tap("Button_log").advance(.5);
    EXPECT_FALSE(ZoneCache->reddotFightRecord());
    EXPECT_EQ(client.text("ListView_myreport[0]/Text_myrank"), g_getStrById(924 /*防守胜利*/));
    EXPECT_EQ(client.text("ListView_myreport[1]/Text_rankup"), g_getStrById(1159 /*排名升至%s*/, {rival.rank}));
    client.tap("ListView_myreport[1]/Button_share").advance(.5).sent();
    const std::string shared = client.tap("Button_world").sent();
    EXPECT_TRUE(says(shared, "battleid")) << shared;
    client.advance(.5).tap("Button_hero").advance(.5).tap("ListView_other[0]/Button_look").advance(.5);
    EXPECT_TRUE(client.isOpen("UIFight"));

    client.logInAnew();
    EXPECT_EQ(ZoneCache->myRank, rival.rank);
    client.skipTo("mon 00:01").advance(2);
    EXPECT_TRUE(std::any_of(MailCache->allInfo.begin(), MailCache->allInfo.end(),
                            [](const MailPtr& mail) { return mail->configid == 3201; }));
}

TEST(Ladder, AnAttackMovesThePlayerButNotTheResultOfHisOwnBattle) {
    Client client;
    client.answer(MSG_ZONE_ARENA_INIT_RESP{.rank = 50}).answer(MSG_ZONE_ARENA_BATTLE_RESP{.rank = 10}).sent();
    EXPECT_EQ(client.answer(MSG_ZONE_ACTOR_BEATTACKED_RESP{}).sent(), "MSG_ZONE_ARENA_INIT_REQ");
    client.answer(MSG_ZONE_ARENA_INIT_RESP{.rank = 12}).openSample("UIMartialArtsWin").advance(.5);
    EXPECT_EQ(client.text("Panel_player/Text_player_rank"), g_getStrById(818 /*排名：%s*/, {10}));
}

TEST(Ladder, TheLineupCanBeArrangedBeforeTheBattle) {
    Client client;
    enterLadder(client, "sun 12:00");
    client.tap("Button_line").advance(1).tap("Button_battle").advance(.5).tap("Button_challenge").advance(1);
    EXPECT_TRUE(hasHero(g_player.lineups[LADDER_LINEUP]));
    const Actor rival = ZoneCache->ZoneChallengePlayer.at(4);
    client.tap("Panel_hero_5/Panel_hero_hold").advance(.5).tap("Button_quit").advance(1);
    fightAsEdited(client, FIGHT_TYPE_5002);
    watchBattle(client);
    EXPECT_EQ(ZoneCache->myRank, rival.rank);
    EXPECT_EQ(ZoneCache->count, 4);
    EXPECT_EQ(client.text("Panel_player_other/Text_player_name"), rival.name);
    EXPECT_FALSE(client.isOpen("UIMartialArtsChallenge"));
}

TEST(Ladder, OnlyAPurchaseMadeToFightStartsABattle) {
    Client client;
    enterLadder(client, "sat 12:00");
    const int64_t diamonds = g_player.diamond, coins = heldOf(LADDER_COIN);
    client.tap("Panel_hero_1/Panel_hero_hold").advance(.5);
    g_closeDlgWithName("UIMartialArtsChallenge");
    client.tap("Button_coins_add").advance(.5).tap("Button_add").tap("Button_add").tap("Button_sure").advance(.5);
    EXPECT_EQ(diamonds - g_player.diamond, 50 + 50 + 100);
    EXPECT_FALSE(says(client.sent(), "BATTLE"));

    client.tap("Button_challenge").advance(.5).tap("Button_max").tap("Button_Sure").advance(.5);
    closeRewards(client);
    EXPECT_EQ(ZoneCache->count, 0);
    EXPECT_GT(heldOf(LADDER_COIN), coins);

    client.tap("Panel_hero_2/Button_fight").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_EQ(diamonds - g_player.diamond, 300);
    EXPECT_TRUE(g_manager->findMore("UILine", 5002));
}

TEST(Ladder, ChallengesWithOneTapClimbToo) {
    Client client;
    enterLadder(client, "sat 12:00");
    const int64_t before = ZoneCache->myRank;
    client.tap("Button_challenge").advance(.5).tap("Button_max").tap("Button_Sure").advance(.5);
    closeRewards(client);
    EXPECT_LT(ZoneCache->myRank, before / 2);
    EXPECT_EQ(client.text("Text_rankdes_num"), std::to_string(ZoneCache->myRank));
    EXPECT_LT(ZoneCache->ZoneChallengePlayer.at(0).rank, ZoneCache->myRank);
    client.tap("Button_log").advance(.5);
    EXPECT_EQ(client.text("ListView_myreport[0]/Text_rankup"), g_getStrById(1159 /*排名升至%s*/, {ZoneCache->myRank}));
}

TEST(Ladder, RivalsAreAboveThePlayerAlsoIfTheAnswerToHisChallengesIsLost) {
    Client client;
    enterLadder(client, "sat 12:00");
    client.answersAfter(2).tap("Button_challenge").advance(.5).tap("Button_Sure").advance(1).breakLine().advance(15);
    EXPECT_EQ(ZoneCache->count, 4);
    EXPECT_LT(ZoneCache->ZoneChallengePlayer.back().rank, ZoneCache->myRank);
}

TEST(Ladder, WhoIsAwayIsStillAttackedBeforeTheWeekIsPaid) {
    Client client;
    enterLadder(client, "sun 12:00");
    client.tap("Button_challenge").advance(.5).tap("Button_max").tap("Button_Sure").advance(.5);
    const std::string lower = std::to_string(ZoneCache->myRank + 1);  // the last rival is stronger
    client.skipTo("mon 00:01").logInAnew();
    EXPECT_TRUE(ZoneCache->reddotFightRecord());
    EXPECT_TRUE(std::any_of(MailCache->allInfo.begin(), MailCache->allInfo.end(),
                            [&](const MailPtr& mail) { return mail->configid == 3201 && mail->context == lower; }));
}

TEST(Ladder, WhoTapsOnAfterAPurchaseChallengesNobody) {
    Client client;
    enterLadder(client, "sat 12:00");
    client.tap("Button_coins_add").advance(.5).tapFast("Button_sure", 9, .35);  // a rival stands below
    EXPECT_FALSE(says(client.sent(), "BATTLE"));
}

TEST(Ladder, WhoCanBuyNoMoreChallengesPaysForNone) {
    Client client;
    enterLadder(client, "sat 12:00");
    ZoneCache->count = 0;
    client.tap("Panel_hero_2/Button_fight").advance(.5).toasts();
    client.sent();
    ZoneCache->buyCount = 0;  // purchases that are left today
    EXPECT_EQ(client.tap("Button_Sure").toasts(), g_getStrById(2089 /*今日购买次数已用完*/));
    EXPECT_EQ(client.sent(), "");
}

TEST(Ladder, OnAWeekdayOnlyTheSideScreensWork) {
    Client client;
    enterLadder(client, "tue 12:00");
    for (const char* refused : {"Panel_hero_1/Button_fight", "Button_challenge", "Button_coins_add"}) {
        client.toasts();
        EXPECT_TRUE(says(client.tap(refused).toasts(), g_getStrById(1248 /*天梯在周六、周日开放*/))) << refused;
    }
    const int64_t gold = heldOf(8001), praise = ZoneCache->ZoneMaininfo.at(0).praise;
    client.tap("Button_king").advance(.5).tap("Panel_hero_1/Button_click").advance(.5);
    EXPECT_GT(heldOf(8001), gold);
    client.logInAnew();
    EXPECT_EQ(ZoneCache->ZoneMaininfo.at(0).praise, praise + 1);
    EXPECT_FALSE(ZoneCache->ZoneMaininfo.at(0).canPraise);

    client.open("UIMartialArts").advance(.5).tap("Button_rewards").advance(.5);
    EXPECT_EQ(client.text("Text_rank_all_my"), g_getStrById(1924 /*暂无*/));
    g_closeDlgWithName("UIMartialArtsReward");
    const int64_t coins = heldOf(LADDER_COIN);
    client.tap("Button_shop").advance(.5).tap("ListView_rank[0]/Panel_buy").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_LT(heldOf(LADDER_COIN), coins);
    closeRewards(client);
    g_closeDlgWithName("UIMartialArtsShop");
    client.tap("Button_rank").advance(.5).tap("ListView_rank[0]/Image_rankhead").advance(.5);
    EXPECT_TRUE(client.isOpen("UIChatAdd"));
}

TEST(Ladder, ASweepCountsWhatWasSentAndNeverSendsNothing) {
    Client client;
    ZoneCache->count = 3;
    ZoneCache->buyCount = 1;
    client.open("UIMartialArtsBuy").advance(.5);
    for (const auto& [typed, count] : {std::pair{"7", "3"}, {"1a", "3"}, {"0", "1"}, {"", "1"}, {"2", "2"}})
        EXPECT_EQ(client.type("TextField_number", typed).text("Text_number"), count) << typed;
    EXPECT_TRUE(says(client.tap("Button_Sure").sent(), "num: 2"));
    g_closeDlgWithName("UIMartialArtsBuy");
    client.answer(MSG_ZONE_ARENA_AUTO_RESP{});
    EXPECT_EQ(ZoneCache->count, 1);

    g_player.chaos_free_count = 2;
    client.open("UIMartialArtsBuy", {{"from", "UIChaosMain"}, {"race", 2}, {"levelid", 7}}).advance(.5);
    g_player.chaos_free_count = 4;  // one has been bought meanwhile
    EXPECT_TRUE(says(client.advance(.1).tap("Button_max").tap("Button_Sure").sent(), "race: 2 levelid: 7 num: 4"));
    EXPECT_FALSE(client.answer(chaos::MSG_CHAOS_LEVEL_AUTO_RESP{}).isOpen("UIMartialArtsBuy"));
}

TEST(Ladder, ItCallsWhomTheArenaHasQualifiedWhileChallengesAreLeft) {
    Client client;
    setServerTime(timeInWeek(g_server_time, weekSecond(6, 12, 0)));
    g_player.lv = 100;

    const struct {
        int64_t rank, challenges;
        bool calls;
    } cases[] = {{100, 1, true}, {101, 1, false}, {0, 1, false}, {100, 0, false}};

    for (const auto& c : cases) {
        ArenaCache->myRank = c.rank;
        ZoneCache->count = c.challenges;
        EXPECT_EQ(ZoneCache->ZoneRot(), c.calls) << c.rank << ", " << c.challenges;
    }
}

TEST(Ladder, TheServerSaysWhichPlacesItsRankingNames) {
    Client client;
    client.answer(MSG_ZONE_ARENA_RANK_RESP{.actor = {{.rank = 1}, {.rank = 4}}});
    EXPECT_EQ(ZoneCache->ZoneRankList.at(1).place, 4);
}

TEST(Ladder, EverybodyCanPraiseTheBestExceptHimself) {
    Client client;
    for (const int64_t own : {0, 77}) {  // 0: the player has no place
        client.answer(MSG_ZONE_ARENA_INIT_RESP{.actorid = own, .praise = {1}, .actor = {{.playerid = 77}}});
        client.open("UIMartialArtsTop").advance(.5);
        EXPECT_EQ(client.widget("Panel_hero_1/Button_click").grey(), own == 77);
    }
}

TEST(Ladder, ItsEntryTellsTheCrossServerTournamentWhoThePlayerIs) {
    Client client;
    client.answer(MSG_ZONE_ARENA_INIT_RESP{.actorid = 77});
    PlayerCard who;
    who.id = g_player.id;  // players of other servers can have the same
    EXPECT_FALSE(ZoneChampion->isMe(who));
    who.zoneId = 77;
    EXPECT_TRUE(ZoneChampion->isMe(who));
}

TEST(CrossServerHub, ClosedModesSayWhyButTheLadderOpens) {
    Client client;
    g_player.lv = 1;
    client.open("UISeverFightMain").advance(.5);
    EXPECT_TRUE(
        says(client.tap("ListView_fightmain[3]").toasts(), g_getStrById(2425 /*%s级且开服第%s天开启*/, {65, 15})));
    EXPECT_TRUE(
        says(client.tap("ListView_fightmain[4]").toasts(), g_getStrById(3018 /*%s级且世界等级%s后开启*/, {80, 70})));
    EXPECT_TRUE(client.widget("ListView_fightmain[0]/Image_fightmain").grey());
    EXPECT_TRUE(client.tap("ListView_fightmain[0]").isOpen("UIMartialArts"));
}
