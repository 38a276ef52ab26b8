#include "cache/ArenaCache.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "kit/amount.h"
#include "kit/layer.h"
#include "kit/praise.h"
#include "practice/world.h"
#include "tables/lineup.h"
#include "tables/player.h"

static void enterArena(Client& client) {
    client.logInVeteran().enterCity().tap("Button_arena").advance(.5);
    ASSERT_TRUE(client.isOpen("UIArena"));
}

static void challengeSkipped(Client& client) {
    client.tap(ArenaCache->freeChallenges() > 0 ? "Button_free_challenge_1"
                                                : "ListView_rivals_show[0]/Button_cost_challenge");
    client.advance(.5).tap("Button_sure").advance(.5);
}

TEST(Arena, ARivalIsLookedAtChallengedAndWatched) {
    Client client;
    enterArena(client);
    client.toasts();
    client.tap("CheckBox_jump");
    EXPECT_FALSE(client.widget("CheckBox_jump").checked());
    EXPECT_NE(client.toasts().find(g_getStrById(1105 /*挑战满20次后可跳过战斗*/)), std::string::npos);

    const arena::Rodeo rival = ArenaCache->ArenaRank.at(0);
    const int64_t before = ArenaCache->myScore;
    client.tap("ListView_rivals_show[0]/Image_head").advance(.5);
    EXPECT_EQ(client.text("Text_player_name"), rival.name);
    client.sent();
    client.tap("Button_challenge").advance(.5);
    ASSERT_TRUE(g_manager->findMore("UILine", 5000));
    EXPECT_EQ(client.sent().find("MSG_ARENA_RANK_TARGET_REQ") != std::string::npos, FightCache->find(5000)->won())
        << "whoever is beaten gives way to other rivals";
    for (int waited = 0; waited < 300 && !client.isOpen("UIArenaEnd"); waited++) client.advance(1);
    EXPECT_NE(ArenaCache->myScore, before);
    EXPECT_EQ(client.text("Panel_my/Text_grade_num"), changeText(ArenaCache->myScore - before));
    EXPECT_EQ(client.text("Panel_other/Text_grade_num"), changeText(ArenaCache->otherScore - rival.score));
}

TEST(Arena, ItsLobbyLeadsToTheTournamentsTeam) {
    Client client;
    enterArena(client);
    client.tap("Button_place").advance(.5).tap("Button_match").advance(.5).tap("Button_line").advance(.5);
    EXPECT_TRUE(isInFront(*g_manager->findMore("UILine", 0)));
}

TEST(Arena, NobodyPraisesHimselfTooOftenOrTooFarDown) {
    Client client("");
    const auto rule = g_tab<TAB_Thumbsup>(Praise::ARENA);
    g_player.id = 9;
    arena::MSG_ARENA_RANK_LIST_RESP ranking;
    for (int64_t place = 1; place <= rule->TopNum + 1; place++)
        ranking.rodeo.push_back({.playerid = 8 + place, .score = 9000 - place});
    client.open("UIArena").tap("Button_arena_2").answer(ranking).advance(.2).sent();
    const auto praise = [&](int64_t place) {
        client.toasts();
        client.widget("ListView_player").showRow(int(place) - 1);
        return client.advance(.1).tap(Words{"ListView_player[", place - 1, "]/Button_likeit"}.text).toasts();
    };
    EXPECT_EQ(praise(1), g_getStrById(1185 /*不能给自己点赞*/));
    EXPECT_EQ(praise(rule->TopNum + 1), g_getStrById(1840 /*只能为前%s名点赞*/, {rule->TopNum}));
    ArenaCache->praisednum = rule->Limit;
    EXPECT_EQ(praise(2), g_getStrById(1611 /*今日点赞次数已用完*/));
    EXPECT_EQ(client.sent(), "");
    ArenaCache->praisednum = 0;
    EXPECT_EQ(praise(2), "");
    EXPECT_EQ(client.sent(), "MSG_ARENA_RANK_PRAISE_REQ rank: 2");
}

TEST(Arena, NobodyIsPraisedWhoMayNoLongerStandThere) {
    Client client;
    client.logInVeteran().enterCity().answersAfter(2).open("UIArenaMain");
    for (const char* tab : {"Button_match", "Button_qualifying"}) {
        client.tap(tab).advance(1);
        EXPECT_FALSE(client.shows("Panel_hero_3/Button_click")) << tab;
        EXPECT_TRUE(client.advance(2).shows("Panel_hero_3/Button_click")) << tab;
    }
}

TEST(Arena, WhoWantsToWatchIsNotMadeToSkip) {
    Client client;
    client.logInVeteran().open("UIArena").tap("CheckBox_jump").role().player.rank_atk_count = 20;  // it was too early
    client.logInAnew().enterCity();
    for (const bool skips : {true, false, true}) {
        client.open("UIArena").advance(.3);
        EXPECT_EQ(client.widget("CheckBox_jump").checked(), skips);
        client.tap("CheckBox_jump");
        g_closeDlgWithName("UIArena");
    }
}

TEST(Arena, WhoLeavesBeforeTheAnswerStillSeesTheBattle) {
    Client client;
    enterArena(client);
    client.tap("ListView_rivals_show[0]/Button_free_challenge_1");
    g_closeDlgWithName("UIArena");
    client.advance(.5);
    EXPECT_TRUE(g_manager->findMore("UILine", 5000));
}

TEST(Arena, WhoTapsAResultAwayBeginsNoFurtherBattle) {
    Client client("");
    enterArena(client);
    client.role().player.rank_atk_count = 20;  // from this number on battles are skipped by default
    client.advance(.1).tap("Button_back").advance(.5).tap("Button_challenge").advance(.5);
    client.tap("Button_free_challenge_1").advance(.5).sent();
    client.tapFast("Button_sure", 9, .35);
    EXPECT_EQ(client.sent().find("MSG_ARENA_RANK_CHALLENGE_REQ"), std::string::npos);
}

TEST(Arena, FreeChallengesThenTicketsReadyABoxAndTheWeekResetsIt) {
    Client client("");
    client.skipTo("12:00");
    enterArena(client);
    client.role().player.rank_atk_count = 20;  // from this number on battles are skipped by default
    client.role().player.rank_award_flag = 0;
    client.role().pay({{ARENA_TICKET, client.role().held(ARENA_TICKET)}});
    client.advance(.1).tap("Button_back").advance(.5).tap("Button_challenge").advance(.5);
    while (ArenaCache->freeChallenges() > 0 && !testing::Test::HasFailure()) challengeSkipped(client);

    client.sent();
    client.tap("ListView_rivals_show[0]/Button_cost_challenge").advance(.5);
    EXPECT_EQ(client.sent().find("CHALLENGE"), std::string::npos);
    g_manager->cleanUp(DlgManager::_window);
    client.tap("Button_add").advance(.5).tap("Button_buy").advance(.5);
    g_closeDlgWithName("UIReward");
    EXPECT_EQ(client.text("Text_cost_coin"), "1");
    challengeSkipped(client);
    EXPECT_EQ(client.text("Text_cost_coin"), "0");

    client.tap("Panel_box_1").advance(.5);
    EXPECT_TRUE(client.isOpen("UIReward"));
    const int64_t score = ArenaCache->myScore;
    client.logInAnew();
    EXPECT_TRUE(ArenaCache->boxes().at(0).claimed);
    EXPECT_EQ(ArenaCache->myScore, score);

    const size_t mails = MailCache->allInfo.size();
    client.open("UIArena").skipTo("00:01").advance(2);
    EXPECT_GT(ArenaCache->freeChallenges(), 0);
    EXPECT_GT(MailCache->allInfo.size(), mails);
    client.skipTo("mon 00:01").advance(2);
    EXPECT_EQ(client.text("Text_my_integral"), "积分：1000");
    EXPECT_FALSE(ArenaCache->boxes().at(0).claimed);
}

TEST(Arena, PraiseCountsOnceAndAnAttackLightsTheRecords) {
    Client client("");
    client.skipTo("tue 12:00");  // when no reminder of a tournament covers the arena
    enterArena(client);
    const int64_t praise = ArenaCache->ArenaRankList.at(1).praise;
    client.tap("Button_arena_2").advance(.2);
    for (int taps = 0; taps < 2; taps++) client.tap("ListView_player[1]/Button_likeit").advance(.2);
    EXPECT_EQ(client.text("ListView_player[1]/Text_likeit"), std::to_string(praise + 1));
    EXPECT_EQ(ArenaCache->ArenaMaininfo.at(1).praise, praise + 1);
    client.toasts();
    client.tap("ListView_player[3]/Button_likeit");
    EXPECT_NE(client.toasts().find("只能为前3名点赞"), std::string::npos);

    client.role().player.rank_atk_count = 20;
    client.advance(.1).tap("Button_back").advance(.5).tap("Button_challenge").advance(.5);
    challengeSkipped(client);
    EXPECT_FALSE(client.widget("Button_challengerecord").dot().on);
    client.skip(600).advance(2);
    EXPECT_TRUE(client.widget("Button_challengerecord").dot().on);
    client.tap("Button_challengerecord").advance(.5);
    EXPECT_FALSE(ArenaCache->attacked());
    EXPECT_EQ(client.text("ListView_1[0]/Text_result").find("防守"), 0u);
    EXPECT_EQ(client.text("ListView_1[1]/Text_result").find("进攻"), 0u);
    client.tap("ListView_1[0]/Button_look").advance(.5);
    EXPECT_TRUE(client.isOpen("UIFight"));
}

TEST(Arena, TheDefenceIsSavedAsOneWhateverTypeTheServerHasToldWithIt) {
    Client client;
    client.logIn().answer(arena::MSG_ARENA_INIT_RESP{.lineup = {.heroid = {0, 1}}}).sent();
    saveLineup(startingLineup(ARENA_LINEUP));
    EXPECT_EQ(client.sent().find("MSG_LINEUP_SAVE_REQ lineuptype: 6 "), 0u);
}
