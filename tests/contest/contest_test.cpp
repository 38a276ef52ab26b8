#include "cache/ContestCache.h"
#include "cache/MissionCache.h"
#include "cache/held.h"
#include "cache/player.h"
#include "ladder/hub.h"
#include "practice/world.h"
#include "proto/mission.h"
#include "tables/global_value.h"

using namespace compet;

static void enrol(Client& client) {
    enterMode(client, "thu 12:00", "ListView_fightmain[3]");
    EXPECT_EQ(client.text("Text_time_state"), g_getStrById(2490 /*休战中*/));
    client.skipTo("fri 09:00").advance(2);
    closePopups(client);
    EXPECT_TRUE(client.widget("Button_enroll").dot().on);
    client.tap("Button_enroll").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_EQ(client.text("Text_enroll"), g_getStrById(2330 /*已报名*/));
    EXPECT_FALSE(client.widget("Button_enroll").dot().on);
}

TEST(Contest, TheWeekFromEnrolmentToTheMarch) {
    Client client;
    enrol(client);
    client.skipTo("sat 06:01").advance(2);
    closePopups(client);
    EXPECT_NE(ContestCache->info.opp_serverid, 0);
    EXPECT_TRUE(client.widget("Panel_blue/Image_castle_1").dot().on);
    client.tap("Panel_blue/Image_castle_1").advance(.5);
    const int teams = client.widget("ListView_team").cells();
    client.tap("Button_add").advance(.5);
    EXPECT_EQ(client.text("Text_wait"), g_getStrById(2530 /*共%s支队伍*/, {teams + 1}));
    client.tap("Button_change").advance(.1).tap("Button_click").advance(.5);
    EXPECT_EQ(client.text("Text_already"), g_getStrById(2574 /*你的队伍已加入右路军*/));
    EXPECT_FALSE(client.widget("Panel_blue/Image_castle_1").dot().on);

    client.skipTo("sun 05:00").advance(2);
    closePopups(client);
    EXPECT_TRUE(client.shows("Panel_head_3"));
    client.tap("Panel_road_3/Panel_my_pos").advance(.5).toasts();
    EXPECT_TRUE(says(client.tap("Button_change").toasts(), g_getStrById(2626 /*行军中，不能更换路线*/)));
    closePopups(client);

    EXPECT_TRUE(client.widget("Button_meet").dot().on);
    client.tap("Button_meet").advance(.5);
    const int met = client.widget("ListView_team").cells();
    client.tap("Button_get").advance(.5);
    EXPECT_TRUE(client.isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    EXPECT_EQ(client.widget("ListView_team").cells(), met + 1);
    EXPECT_TRUE(client.widget("Button_get").grey());
    client.logInAnew();
    EXPECT_EQ(ContestCache->meetings.size(), size_t(met));
    EXPECT_FALSE(ContestCache->haveReward());
    EXPECT_EQ(ContestCache->info.self_way, 3);
}

TEST(Contest, TheBattleWithItsBetsAndItsEnd) {
    Client client;
    enrol(client);
    client.skipTo("sun 19:59").advance(2);
    closePopups(client);
    client.tap("Button_back").skip(60).advance(2);
    ASSERT_TRUE(client.isOpen("UIContestTip"));
    client.tap("Button_go").advance(.5);
    g_closeDlgWithName("UIContestTip");
    EXPECT_TRUE(client.advance(.1).widget("Button_geuss").dot().on);

    const int64_t coins = ContestCache->info.guessmoney;
    client.tap("Button_geuss").advance(.5).tap("Button_preview").advance(.5).tap("Button_dice_red").advance(.5);
    client.tap("Button_add").tap("Button_Sure").advance(.5);
    EXPECT_EQ(client.text("Text_item_num"), std::to_string(coins - 20));
    EXPECT_EQ(client.text("Button_dice_red/Text_blue"), g_getStrById(1247 /*已支持*/));
    EXPECT_TRUE(client.tap("Button_my_guess").advance(.5).shows("ListView_mu_video[0]/Panel_betting"));
    g_closeDlgWithName("UIContestGuess");
    EXPECT_FALSE(client.advance(.1).widget("Button_geuss").dot().on);

    client.skip(300).advance(2);
    g_closeDlgWithName("UIReward");
    EXPECT_EQ(client.text("Button_dice_red/Text_blue"), g_getStrById(866 /*支持*/));
    client.tap("Button_my_guess").advance(.5);
    EXPECT_EQ(client.shows("ListView_mu_video[0]/Panel_bet_win"), ContestCache->info.guessmoney > coins);
    EXPECT_EQ(client.shows("ListView_mu_video[0]/Panel_bet_lose"), ContestCache->info.guessmoney == coins - 20);
    EXPECT_TRUE(client.tap("ListView_mu_video[0]/Button_video").advance(.5).isOpen("UIFight"));
    client.tap("UIFight/Button_skip").advance(.5);
    closePopups(client);

    client.tap("Image_fight_2").advance(.5).tap("Button_myjournal").advance(.5);
    client.tap("ListView_history[0]/Image_vs").advance(.5);
    EXPECT_TRUE(client.shows("Panel_line_show/Image_result") && client.shows("Button_data")) << "it has been decided";
    EXPECT_TRUE(client.tap("Button_round").advance(.5).isOpen("UIFight"));

    client.skipTo("sun 23:00").advance(2);
    const MSG_COMPET_INIT_RESP watched = ContestCache->info;
    client.logInAnew();
    g_openDlgWithName("UIContest", DlgManager::_ui);
    client.advance(.5);
    EXPECT_EQ(ContestCache->info.self_way_num, watched.self_way_num);
    EXPECT_EQ(ContestCache->info.guessmoney, watched.guessmoney);
    EXPECT_TRUE(client.shows("Panel_end"));

    const int64_t points = heldOf(8040);
    client.tap("Button_shop").advance(.5).tap("ListView_rank[0]/Panel_buy").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_LT(heldOf(8040), points);
    g_closeDlgWithName("UIReward");
    client.skipTo("mon 00:01").advance(2);
    closePopups(client);
    EXPECT_TRUE(client.shows("Panel_state_1"));
    EXPECT_FALSE(ContestCache->isEnrolled());

    client.skipTo("sun 23:00").advance(2);  // two weeks' kills reach the server's first achievement
    closePopups(client);
    client.tap("Button_achieve").advance(.5).tap("Button_myjournal").advance(.5);
    client.tap("ListView_journal[0]/Button_get").advance(.5);
    EXPECT_TRUE(client.isOpen("UIReward"));
    EXPECT_TRUE(ContestCache->achievements(ContestState::OfServer).at(0).claimed);
}

TEST(Contest, TheLogOfTheMarchFollowsWhatIsNewAlone) {
    Client client;
    client.logInVeteran().open("UIContestAdventure").advance(.5);
    std::vector<AdventureEvent> met(12, {.adventureid = 1, .happentime = 1});
    Node& log = client.widget("ListView_team");
    client.answer(MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = met}).advance(.1);
    EXPECT_EQ(log.scrolled(), 100);
    log.scrollTo(20);
    client.answer(MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = met}).advance(.1);
    EXPECT_NEAR(log.scrolled(), 20, 1);
    met.push_back(met.back());
    client.answer(MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = met}).advance(.1);
    EXPECT_EQ(log.scrolled(), 100);
}

TEST(Contest, TheClockTellsThePhase) {
    Client client;
    const auto at = [](int day, int hour, int second) {
        return timeInWeek(g_server_time, weekSecond(day, hour, 0) + second);
    };
    for (const auto& [time, phase] : {std::pair{at(1, 0, 0), cs_rest},
                                      {at(5, 0, 0), cs_enroll},
                                      {at(6, 6, -1), cs_match},
                                      {at(6, 6, 0), cs_ready},
                                      {at(8, 0, -1), cs_battle}})
        EXPECT_EQ(contestPhase(time).number, phase);
    EXPECT_EQ(contestClock(25 * 3600), "01:00:00");
    EXPECT_EQ(contestClock(-1), "00:00:00");
}

TEST(Contest, RefusalsWipeNothingAndTheAnswerTellsWhetherThereIsARival) {
    Client client;
    setServerTime(timeInWeek(g_server_time, weekSecond(7, 12, 0)));
    for (const int64_t rival : {0, 4}) {
        g_manager->cleanAll();
        client.open("UIContest").answer(MSG_COMPET_INIT_RESP{.opp_serverid = rival, .stage = 5, .enrolled = 1});
        EXPECT_EQ(client.isOpen("UISureAgain"), !rival);
    }
    client.answer(MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = {{.adventureid = 1, .happentime = 100}}});
    client.answer(MSG_COMPET_INIT_RESP{.returncode = 1019}).answer(MSG_COMPET_ADVENTURE_LIST_RESP{.returncode = 1019});
    EXPECT_TRUE(ContestCache->isEnrolled() && ContestCache->haveReward());
}

TEST(Contest, WhoHoldsMoreRoadsHasWon) {
    Client client;
    setServerTime(timeInWeek(g_server_time, weekSecond(7, 23, 0)));

    const struct {
        std::vector<int64_t> own, rivals;
        const char *won, *lost;
    } ends[] = {{{2, 0, 1}, {0, 3}, "Image_win_blue", "Image_win_rad"},
                {{0, 0, 1}, {3, 0, 1}, "Image_win_rad", "Image_win_blue"}};

    for (const auto& end : ends) {
        const MSG_COMPET_INIT_RESP over{.self_way_num = end.own,
                                        .opp_way_num = end.rivals,
                                        .opp_serverid = 4,
                                        .stage = cs_battle,
                                        .enrolled = 1,
                                        .state = 1};
        client.open("UIContest").answer(over).advance(.1);
        EXPECT_TRUE(client.shows(end.won));
        EXPECT_FALSE(client.shows(end.lost));
    }
}

TEST(Contest, WhoseServerHasNoRivalIsRemindedOfNothing) {
    Client client;
    client.logInVeteran().enterCity();
    closePopups(client);
    for (const int64_t rival : {0, 4}) {
        ContestCache->info.opp_serverid = rival;
        client.answer(MSG_COMPET_UPDATE_SECTION_RESP{.round = ContestCache->info.round, .section = bs_guess});
        EXPECT_EQ(client.isOpen("UIContestTip"), rival != 0);
    }
}

TEST(Contest, EachSectionTellsMoreOfTheVersusThatTakesBets) {
    Client client;
    const hero::Hero fighter{.id = 5, .configid = 13405, .star = 5};
    const VersusActor side{.actor = {.playerid = 3, .name = "晨羽"},
                           .lineup = {.heroid = {5}},
                           .hero = {{.hero = fighter, .start_hpper = 10000}}};
    client.answer(MSG_COMPET_INIT_RESP{.stage = cs_battle, .section = bs_guess, .round = 1});
    client.open("UIContestFightGuess")
        .answer(MSG_COMPET_KILL_LIST_RESP{})
        .tap("Button_preview")
        .answer(MSG_COMPET_GUESS_INFO_RESP{.atk = side, .def = side});
    for (const int64_t section : {bs_battle, bs_award}) {
        client.sent();
        client.answer(MSG_COMPET_UPDATE_SECTION_RESP{.round = 1, .section = section, .sectime = g_server_time});
        EXPECT_NE(client.sent().find("MSG_COMPET_GUESS_INFO_REQ"), std::string::npos) << section;
        EXPECT_FALSE(client.shows("Button_look") || client.shows("Button_round")) << "no battle is known";
        EXPECT_EQ(client.widget("Panel_line_show/LoadingBar_blood").percent(), 100);
    }
    client.answer(MSG_COMPET_GUESS_INFO_RESP{.atk = side, .def = side, .battleid = 7, .resultcode = 1});
    EXPECT_TRUE(client.shows("Button_round"));
    EXPECT_EQ(client.widget("Panel_line_show/LoadingBar_blood").percent(), 0) << "it has fallen";
    client.sent();
    client.answer(MSG_COMPET_INIT_RESP{.stage = cs_battle, .section = bs_guess, .round = 2});
    EXPECT_NE(client.sent().find("MSG_COMPET_GUESS_INFO_REQ"), std::string::npos) << "after a lost connection";
}

TEST(Contest, TheLastBetShowsItsResultOnceTheContestHasClosed) {
    Client client;
    const MSG_COMPET_GUESS_LIST_RESP list{.gs = {{.vs = {.resultcode = 1}, .offmoney = 17, .round = 9}}};
    client.answer(MSG_COMPET_INIT_RESP{.guessmoney = 10, .round = 9}).open("UIContestGuess").answer(list).advance(.5);
    EXPECT_TRUE(client.shows("ListView_mu_video[0]/Panel_betting"));
    client.answer(MSG_COMPET_CLOSED_RESP{}).answer(list).advance(.1);
    EXPECT_EQ(client.text("ListView_mu_video[0]/Text_betting_win_num"), "17");

    client.openSample("UIContestGuessCost").advance(.5).tap("Button_minus");
    EXPECT_EQ(client.text("Text_coin_num"), "10");
    EXPECT_EQ(client.text("Text_get_num"), "17");

    g_closeDlgWithName("UIContestGuessCost");
    ContestCache->info.guessmoney = 2 * globalValue(MOST_STAKE);
    client.openSample("UIContestGuessCost").advance(.5).tap("Button_max");
    EXPECT_EQ(client.text("Text_coin_num"), std::to_string(globalValue(MOST_STAKE)));
}

TEST(Contest, AnAchievementIsShownAsClaimedWhenTheServerSaysSo) {
    Client client;
    mission::Mission task{.id = 1, .configid = 1, .progress = 1000000, .datatype = ContestMission};
    client.answer(mission::MSG_MISSION_GET_LIST_RESP{.datatype = ContestMission, .list = {task}});
    client.open("UIContestAchieve").advance(.5);
    EXPECT_TRUE(client.shows("ListView_journal[0]/Button_get"));
    task.status = 1;
    client.answer(mission::MSG_MISSION_UPDATE_RESP{.mission = task}).advance(.1);
    EXPECT_FALSE(client.shows("ListView_journal[0]/Button_get"));
}
