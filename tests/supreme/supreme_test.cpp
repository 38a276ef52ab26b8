#include "practice/rules/supreme.h"

#include "../fight/as_edited.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "frame/network.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "proto/arena.h"
#include "proto/compet.h"
#include "proto/recharge.h"
#include "tables/competition.h"
#include "tables/fight.h"
#include "tables/global_value.h"

using namespace topcompetition;

static void closePopups() { g_manager->cleanUp(DlgManager::_window); }

static void enterHub(Client& client) {
    closePopups();
    for (const char* screen : {"UISupremeFight", "UISeverFightMain"}) g_closeDlgWithName(screen);
    client.advance(.1).tap("Button_violent");
    client.advance(.5).widget("ListView_fightmain").showRow(4);
    client.advance(.1).tap("ListView_fightmain[4]").advance(.5);
}

static Client& arriveOn(Client& client, int day, const char* time) {
    client.logInVeteran().skipTo("00:10").skipToSeasonDay(day).skipTo(time).logInAnew().enterCity();
    enterHub(client);
    return client;
}

static void endBattle(Client& client, int64_t type) {
    ASSERT_TRUE(isSceneOpen(type));
    g_closeMoreDlgWithName("UILine", type);
    FightCache->openFightResult(type);
    client.advance(1);
}

TEST(Supreme, ASeriesIsWonAndItsRewardClaimed) {
    Client client;
    arriveOn(client, 5, "12:00");
    practice::SupremeSeason& own = practice::supreme(client.session());
    own.tier = own.best = 1;
    own.score = 100;
    own.scoremark = 1;
    enterHub(client);
    EXPECT_TRUE(client.shows("Panel_two"));
    client.tap("Button_fight").advance(.5).tap("Button_find").advance(2);
    EXPECT_TRUE(client.shows("Panel_them"));
    client.tap("CheckBox_skip").tap("Button_back").advance(6);  // the title bar starts the match on any screen
    endBattle(client, FIGHT_TYPE_13001);
    EXPECT_EQ(client.text("Text_level_1"), "青铜四段");
    client.tap("Button_sure").advance(.5);
    EXPECT_EQ(client.widget("Panel_normal")["Text_num"].text(), "4/5");
    EXPECT_TRUE(client.widget("Button_get").dot().on);
    client.tap("Button_get").advance(1).tap("Button_sure").advance(.5);
    EXPECT_FALSE(client.widget("Button_get").dot().on);

    const int64_t diamonds = g_player.diamond;
    client.tap("Button_add").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_EQ(g_player.diamond, diamonds - 50);
    client.tap("Button_challenge").advance(.5).tap("ListView_list[0]/Button_data").advance(.5);
    EXPECT_TRUE(client.isOpen("UISupremeVideoList"));
    EXPECT_TRUE(client.tap("Button_round").advance(.5).isOpen("UIFight"));
    client.logInAnew().enterCity();
    enterHub(client);
    EXPECT_EQ(client.text("Text_2"), "青铜四段");
    EXPECT_EQ(client.widget("Panel_normal")["Text_num"].text(), "5/5");
    client.tap("Button_person").advance(.5).tap("Button_season");
    EXPECT_EQ(client.text("Text_num_4"), "100%");
}

TEST(Supreme, WhoTapsOnSeeksNoRivalAndSeesHimBeforeTheMatch) {
    Client client;
    arriveOn(client, 5, "12:00");
    client.tapFast("Button_fight", 9, .35);
    EXPECT_EQ(client.sent().find("TOPCOMPETITION_MATCHING_REQ"), std::string::npos);  // the match would begin by itself
    client.advance(.45).tapFast("Button_find", 9, .35);
    EXPECT_TRUE(client.shows("Panel_them"));
    client.tapFast("Button_find", 2, .5);
    EXPECT_EQ(client.sent().find("TOPCOMPETITION_CHALLENGE_REQ"), std::string::npos);
}

TEST(Supreme, WhoTapsOnClaimsTheRewardOfHisTierAndAsksForNoOther) {
    Client client;
    arriveOn(client, 5, "12:00");
    practice::SupremeSeason& own = practice::supreme(client.session());
    own.tier = own.best = 2;
    own.scoremark = 1;
    enterHub(client);
    client.answersAfter(.3).sent();
    const std::string sent = client.tapFast("Button_get", 9, .5).sent();
    EXPECT_EQ(sent.find("GETSCOREREWARD"), sent.rfind("GETSCOREREWARD")) << sent;
    EXPECT_NE(sent.find("GETSCOREREWARD_REQ rank: 2"), std::string::npos);
}

TEST(Supreme, ARankMatchIsShownAfterALostLineButNotAfterARestart) {
    for (const bool restarts : {false, true}) {
        SCOPED_TRACE(restarts);
        Client client;
        arriveOn(client, 5, "12:00").tap("Button_fight").advance(.5).tap("Button_find").advance(2).tap("Button_back");
        ASSERT_TRUE(TopCompetitionCache->matchtime);
        if (restarts) {
            client.logInAnew().enterCity();
        } else {
            wayIn.begin(Way::Scene);
            send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
        }
        client.advance(1).skip(60).advance(2);
        EXPECT_FALSE(TopCompetitionCache->matchtime) << "it is fought";
        EXPECT_EQ(isSceneOpen(FIGHT_TYPE_13001), !restarts);
    }
}

TEST(Supreme, RivalsAreFoundUntilTheSeasonEnds) {
    Client client;
    arriveOn(client, 19, "12:00").tap("Button_fight").advance(.5).tap("Button_find").advance(2);
    EXPECT_TRUE(client.shows("Panel_them"));
}

TEST(Supreme, WhoeverReachesTheLevelOnTheLastDayReadsWhenTheFinalsBegin) {
    Client client;
    client.logInVeteran().skipTo("00:10").skipToSeasonDay(21).skipTo("19:01");
    client.role().player.lv = globalValue(SUPREME_LEVEL) - 1;
    client.logInAnew().role().player.lv++;
    client.advance(.2).open("UISupremeFinal").advance(.2);
    EXPECT_TRUE(client.shows("Text_stage"));
    EXPECT_EQ(client.text("Text_time").substr(0, 3), "00:") << client.text("Text_time");
}

TEST(Supreme, StandingsArePagedAndTheCareerIsShared) {
    Client client;
    arriveOn(client, 5, "12:00").tap("Button_season").advance(.5);
    const std::string title = client.text("Text_title"), first = client.text("Panel_player_1/Text_name_1");
    EXPECT_NE(first, g_getStrById(620 /*虚位以待*/));
    EXPECT_NE(client.tap("Button_left").text("Text_title"), title);
    client.tap("Button_right").tap("Button_look_list").advance(.5).tap("ListView_list[1]/Button_look").advance(.5);
    EXPECT_NE(client.text("Text_title"), title);
    EXPECT_NE(client.text("Panel_player_1/Text_name_1"), first);

    client.tap("Button_back").advance(.5).tap("Button_person").advance(.5);
    const std::string matches = client.text("Text_num_3");
    client.tap("Button_share").advance(.5).tap("Button_world").advance(.5);
    closePopups();
    TopCompetitionCache->topRecord.clear();
    client.open("UIChat").advance(.5);
    client.tap(Words{"ListView_world[", client.widget("ListView_world").cells() - 1, "]/Image_bg"}.text).advance(.5);
    EXPECT_EQ(client.text("Text_num_3"), matches);
    EXPECT_FALSE(client.shows("Button_share"));
}

TEST(Supreme, TheScoreBarShowsWhatIsLeftOfTheProtection) {
    Client client;
    client.open("UISupremeFight");
    const std::tuple<int64_t, int64_t, double, const char*> cases[] = {
        {16, 50, 50, "50/160"}, {16, -5, 0, "55"}, {16, -60, 0, "0/160"}, {1, -5, 0, "0/100"}, {29, 110, 55, "110"}};
    for (const auto& [tier, score, filled, words] : cases) {
        client.answer(MSG_TOPCOMPETITION_INFO_RESP{.rankscore = score, .currank = tier}).advance(.1);
        EXPECT_NEAR(client.widget("LoadingBar_lv").percent(), filled, .01);
        EXPECT_EQ(client.text("Text_score"), words);
    }
}

TEST(Supreme, ASearchWithoutARivalEnds) {
    Client client;
    const Rival powerless{.actor = {.playerid = 5}};
    arriveOn(client, 5, "12:00")
        .world()
        .answer(MSG_TOPCOMPETITION_MATCHING_RESP{.rival = powerless, .matchtime = g_server_time});
    client.tap("Button_fight").advance(.5).tap("Button_find").advance(3);
    EXPECT_FALSE(client.widget("Button_find").grey());
    EXPECT_EQ(TopCompetitionCache->matchtime, 0);
}

TEST(Supreme, ThePeakFightsWithTheLineUpThatItsPopupShowsAndChanges) {
    Client client;
    arriveOn(client, 19, "12:00").tap("Button_champion").advance(.5);
    client.tap("Panel_hero_3/Button_fight").advance(.5);
    const std::string shown = client.text("Panel_enemy/Text_power");
    client.tap("Button_change").advance(.5);
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), shown);
    fightAsEdited(client, FIGHT_TYPE_13002);
}

TEST(Supreme, BeforeAMatchThePowerIsThatOfTheTeamThatFights) {
    Client client;
    practice::Role& role = arriveOn(client, 19, "12:00").role();
    lineup::Lineup alone{.formationid = 1};
    for (const int64_t id : role.lineup(MAIN_LINEUP).heroid)
        if (id && alone.heroid.empty()) alone.heroid = {id};
    for (const int64_t type : {SUPREME_LINEUP, SUPREME_PEAK_LINEUP}) {
        alone.lineuptype = type;
        role.setLineup(alone);
    }
    const std::string power = std::to_string(role.ownHero(alone.heroid[0]).fight);
    client.logInAnew().enterCity();
    enterHub(client);
    client.tap("Button_fight").advance(.5);
    EXPECT_EQ(client.text("Panel_mine/Text_zhanli_1"), power);
    client.tap("Button_back").advance(.5).tap("Button_champion").advance(.5);
    client.tap("Panel_hero_3/Button_fight").advance(.5);
    EXPECT_EQ(client.text("Panel_enemy/Text_power"), power);
}

TEST(Supreme, WhoWaitsForThePeakHasHisTeamAndHisRivals) {
    Client client;
    arriveOn(client, 18, "23:59").tap("Button_champion").advance(.5);
    ASSERT_FALSE(hasHero(client.role().lineup(SUPREME_PEAK_LINEUP)));
    client.skip(70).advance(3);
    EXPECT_TRUE(hasHero(client.role().lineup(SUPREME_PEAK_LINEUP)));
    EXPECT_TRUE(client.shows("Panel_hero_1/Panel_show"));
}

TEST(Supreme, WhoChangesHisTeamBeforeAMatchSeesItComeAndFightsAsHeHasLeftIt) {
    Client client;
    arriveOn(client, 5, "12:00").tap("Button_fight").advance(.5).tap("Button_find").advance(2);
    ASSERT_TRUE(TopCompetitionCache->matchtime);
    client.tap("Button_team_change").advance(.5);
    const auto left = [] { return TopCompetitionCache->matchStart() - g_server_time; };
    EXPECT_EQ(client.text("Text_challenge"), Words({g_getStrById(242 /*保存*/), " ", left()}).text);
    const std::vector<int64_t> before = client.role().lineup(SUPREME_LINEUP).heroid;
    const size_t slot =
        size_t(std::find_if(before.begin(), before.end(), [](int64_t id) { return id; }) - before.begin());
    client.tap(Words{"Panel_hero_", slot + 1}.text).tap("Button_formation").advance(double(left()) + 2);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_13001));
    EXPECT_FALSE(client.isOpen("UILineArray")) << "its line-up is no longer edited";
    EXPECT_EQ(client.role().lineup(SUPREME_LINEUP).heroid[slot], 0);
    for (const battle::WarriorInfo& own : FightCache->find(FIGHT_TYPE_13001)->table->atk.warrior)
        EXPECT_NE(own.id, before[slot]);
}

TEST(Supreme, ThePeakClosesBeforeMidnightAndRestsBetweenItsRivals) {
    Client client;
    arriveOn(client, 19, "23:31").tap("Button_champion").advance(.5).toasts();
    EXPECT_EQ(client.tap("Panel_hero_3/Button_fight").toasts(), g_getStrById(3081 /*今日挑战已结束*/));
    const auto asks = [&] {
        client.sent();
        return client.tap("Button_refresh").sent().find("GETRIVAL_REQ") != std::string::npos;
    };
    EXPECT_TRUE(asks());
    EXPECT_FALSE(asks());
    client.advance(4);
    EXPECT_TRUE(asks());

    client.tap("Button_normal").advance(.5).toasts();
    const int64_t diamonds = g_player.diamond;
    EXPECT_NE(client.tap("Panel_normal/Button_add").advance(.5).tap("Button_Sure").advance(.5).toasts(), "");
    EXPECT_EQ(g_player.diamond, diamonds) << "at midnight the bought try would be lost";
    TopCompetitionCache->buyCount = g_getVipCount(BOUGHT_SUPREME_TRIES, g_player.vipLv);
    EXPECT_NE(client.tap("Panel_normal/Button_add").toasts(), "") << "a higher rank could buy more";
    EXPECT_FALSE(client.isOpen("UISureAgain"));
}

TEST(Supreme, ThePeakIsClimbed) {
    Client client;
    arriveOn(client, 19, "12:00").tap("Button_champion").advance(.5);
    const int64_t place = TopCompetitionCache->_myrank;
    for (const Rival& rival : TopCompetitionCache->rivallist)
        EXPECT_GT(rival.actor.power * 2, g_player.fightpower) << "on its first day, too";
    const auto challenge = [&] {
        client.tap("Panel_hero_3/Button_fight").advance(.5).tap("Button_challenge").advance(.5);
    };
    challenge();
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_13002);
    client.advance(.5);
    const int64_t tries = TopCompetitionCache->_count;
    challenge();  // shows the battle that was left
    EXPECT_EQ(TopCompetitionCache->_count, tries);
    endBattle(client, FIGHT_TYPE_13002);
    ASSERT_TRUE(client.isOpen("UISupremeHeatsWin"));
    client.tap("Button_back").advance(.5).tap("Button_onkeyfight").advance(.5);
    EXPECT_EQ(client.text("Text_number"), "4");
    client.tap("Button_buy").advance(1).tap("Button_sure").advance(.5);
    EXPECT_EQ(client.widget("Panel_champion")["Text_num"].text(), "0/5");
    EXPECT_LT(TopCompetitionCache->_myrank, place);

    client.tap("Button_race").advance(.5).tap("ListView_second[0]/Button_get").advance(1).tap("Button_sure");
    client.answer(MSG_TOPCOMPETITION_ACHREWARD_RESP{.returncode = 4204, .type = 1});
    EXPECT_EQ(TopCompetitionCache->winmark, 1) << "a refusal leaves the claims";
    enterHub(client);
    EXPECT_FALSE(client.shows("UISupremeFight/Panel_champion"));
    client.openSample("UISupremeHeatsWin").advance(.6).tap("UISupremeHeatsWin/Button_back").advance(.3);
    EXPECT_TRUE(client.shows("UISupremeFight/Panel_champion"));
    client.tap("Button_season").advance(.5).tap("Panel_hero_1/Button_click").advance(.3);
    EXPECT_EQ(client.text("Panel_hero_1/Text_click"), "481");
}

TEST(Supreme, ResultsTellWhatTheBattleHasChanged) {
    Client client;
    const int64_t needed = g_tab<TAB_Stage>(4)->StageExp;
    const std::tuple<int64_t, int64_t, int64_t, int64_t> cases[] = {
        {4, 60, 80, 20}, {4, 60, 50, -10}, {5, 0, needed - 30, -30}};  // the last one falls into the fourth tier
    for (const auto& [before, oldScore, score, change] : cases) {
        TopCompetitionCache->lastMatch = {
            .currank = 4, .oldrank = before, .rankscore = score, .oldrankscore = oldScore};
        client.openSample("UISupremeFightWin").advance(.6);
        EXPECT_EQ(client.text("Text_up_1"), changeText(change));
        g_closeDlgWithName("UISupremeFightWin");
    }
    client.openSample("UISupremeHeatsWin").advance(.6);  // lost: both keep their places
    EXPECT_EQ(client.text("Text_other_rank"), g_getStrById(3094 /*排名：%s*/, {40}));
}

TEST(Supreme, TheBestPlaceOfThePeakCountsAndAdmitsToTheFinals) {
    Client client;
    for (const int64_t place : {40, 60}) client.answer(MSG_TOPCOMPETITION_PRECHALLENGE_RESP{.myrank = place});
    EXPECT_EQ(TopCompetitionCache->maxrank, 40);

    SupremeFinals& finals = TopCompetitionCache->final;
    finals.start_time = finals.section_time = g_server_time;
    finals.started = 1;
    const int64_t last = g_tab<TAB_StageFinRule>(1)->Rank;
    for (const int64_t place : {int64_t(0), last, last + 1})
        EXPECT_EQ(finals.status(place) == SupremeFinals::NotAdmitted, place != last) << place;
}

TEST(Supreme, FromTheFinalsReminderOverABetToTheRedPackets) {
    Client client;
    arriveOn(client, 21, "19:59");
    const compet::MSG_COMPET_INIT_RESP noRival;  // else the contest of the same evening reminds of its own rounds
    client.answer(noRival).world().answer(noRival);
    const SupremeFinals& finals = TopCompetitionCache->final;
    const auto watchAt = [&](int64_t second) { client.skip(finals.start_time + second - g_server_time).advance(1.5); };
    watchAt(-3);  // the client's clock is behind
    client.answer(MSG_TOPCOMPETITION_UPDATE_RESP{.stage = 1, .round = 1, .section = 1, .sectime = finals.start_time});
    EXPECT_TRUE(client.isOpen("UISupremeFinalTips"));
    watchAt(1);
    ASSERT_TRUE(client.isOpen("UISupremeFinalTips"));
    client.tap("Button_close").advance(.4).tap("Button_champion").advance(.5);
    EXPECT_EQ(client.text("Text_bout"), "决赛 第1轮");
    EXPECT_GE(finals.bullet.list.size(), 5u) << "no comment is alone";
    EXPECT_TRUE(client.shows("Panel_blue_line"));

    watchAt(65);
    EXPECT_TRUE(client.widget("Button_guessing").dot().on);
    const int64_t coins = finals.guessnum;
    client.tap("Button_guessing").advance(.3);
    EXPECT_EQ(
        client.text("Panel_red_line/Text_power_num"),
        std::to_string(practice::person(client.session(), TopCompetitionCache->final.bet.match.def.who.id).power));
    EXPECT_GT(client.widget("Button_vote_red").centre().y, client.widget("Button_riddle").centre().y + 60);
    client.tap("Button_vote_red").advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_EQ(client.text("Text_guess_num"), std::to_string(coins - 10));
    EXPECT_EQ(client.text("Text_vote_red"), "已支持");
    EXPECT_FALSE(client.widget("Button_guessing").dot().on);
    client.tap("Button_write").advance(.4).type("TextField_notice_des", "加油").tap("Button_sure").advance(.4);
    EXPECT_EQ(finals.bullet.list.back().text, "加油");

    watchAt(212);
    ASSERT_TRUE(client.isOpen("UIFight"));
    g_manager->find("UIFight")->closeUI();
    const bool won = !finals.bet.match.attackerWon;
    watchAt(280);
    EXPECT_EQ(client.isOpen("UISupremeFinalGuessWin"), won);
    EXPECT_EQ(finals.guessnum > coins, won);
    closePopups();
    client.tap("Button_write");
    watchAt(512);
    EXPECT_FALSE(client.isOpen("UIFight")) << "he is writing a comment";

    watchAt(36 * 60);
    EXPECT_TRUE(client.isOpen("UISupremeFinalWinner"));
    const Match last = finals.getFightVersusList(3, 21).back()[0];
    EXPECT_EQ((last.attackerWon ? last.atk : last.def).who.name, TopCompetitionCache->RankRecord.at(0).name);
    client.logInAnew().advance(.5);
    EXPECT_FALSE(client.isOpen("UISupremeFinalWinner")) << "once a season";
    client.enterCity().advance(1.5);
    closePopups();
    client.tap("Panel_redbag_effect").advance(.5);
    const int64_t diamonds = g_player.diamond;
    client.tap("Image_redbag_2").advance(.2).tap("UISupremeRedBag/Panel_touch").advance(.4);
    ASSERT_TRUE(client.isOpen("UIReward")) << "what the packet holds is told though it was left unopened";
    client.tap("Button_sure").advance(.4).tap("Panel_redbag_effect").advance(.5);
    for (int packet = 0; packet < 2; packet++)
        client.drag("Image_redbag_2", -60).advance(.5).tap("Image_redbag_2").advance(3).tap("Button_sure").advance(.4);
    EXPECT_EQ(g_player.diamond, diamonds + 8888 + 6666 + 3333);
    EXPECT_TRUE(client.widget("Panel_redbag_effect").children.empty());
}

TEST(Supreme, WhatABetHasWonIsToldAfterTheReplay) {
    Client client;
    client.logIn().openSample("UIFight");
    const std::vector<item::Award> won{{.configid = 8001, .count = 20}};
    client.answer(arena::MSG_ARENA_CHAMP_GUESS_AWARD_RESP{.award = won});
    client.answer(MSG_TOPCOMPETITION_GUESS_AWARD_RESP{.award = won}).advance(1.5);
    for (const bool told : {false, true}) {
        for (const char* popup : {"UIReward", "UISupremeFinalGuessWin"}) EXPECT_EQ(client.isOpen(popup), told) << popup;
        g_closeDlgWithName("UIFight");
        client.advance(1.5);
    }
}

TEST(Supreme, WhoIsAwayWhenTheSeasonEndsFindsHisRewardsInTheMailbox) {
    Client client;
    arriveOn(client, 20, "12:00").skipToSeasonDay(1).logInAnew().advance(.5);
    std::vector<int64_t> mails;
    for (const MailPtr& mail : MailCache->allInfo) mails.push_back(mail->configid);
    EXPECT_EQ(std::count(mails.begin(), mails.end(), 4202), 1) << "for his place";
    EXPECT_EQ(std::count(mails.begin(), mails.end(), 4203), 1) << "for his achievements";
}

TEST(Supreme, WhoMissesTheFinalsReadsWhenTheyWereInTheNextSeason) {
    Client client;
    arriveOn(client, 21, "12:00");
    const std::string end = momentText(g_getAppointTimestamp(59, 35, 20));
    client.skipToSeasonDay(3).advance(2);
    EXPECT_EQ(client.text("UISupremeFinalWinner/Text_times"), "决出于 " + end);
}

TEST(Supreme, APeakTryThatWasJustBoughtCanBeUsed) {
    Client client;
    arriveOn(client, 19, "12:00").tap("Button_champion").advance(.5);
    client.tap("Button_onkeyfight").advance(.5).tap("Button_buy").advance(1);
    closePopups();
    client.answersAfter(3).tap("Panel_hero_3/Button_fight").advance(.5).tap("Button_Sure");
    client.advance(.5).tap("Button_challenge").advance(7);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_13002));
}

TEST(Supreme, ATeamThatIsChangedDuringTheFinalsStandsInItsMatchAtOnce) {
    Client client;
    arriveOn(client, 21, "19:59").skip(70).advance(2);
    const auto own = [] {
        const Match& match = TopCompetitionCache->final.lastversus;
        return (isMe(match.atk.who) ? match.atk : match.def).heroes.size();
    };
    ASSERT_GT(own(), 1u);
    lineup::Lineup alone = startingLineup(SUPREME_FINAL_LINEUP);
    const auto first = std::find_if(alone.heroid.begin(), alone.heroid.end(), [](int64_t id) { return id; });
    std::fill(first + 1, alone.heroid.end(), 0);
    alone.relieferid = 0;
    saveLineup(alone);
    client.advance(1);
    EXPECT_EQ(own(), 1u);
}

TEST(Supreme, TheLastBetShowsItsResultAndItsBattleIsAskedOfTheWorldServer) {
    Client client;
    g_player.lv = 80;
    client.answer(MSG_TOPCOMPETITION_FINAL_INIT_RESP{.started = 1, .stage = 3, .round = 2});
    client.open("UISupremeFinalGuess")
        .answer(MSG_TOPCOMPETITION_GUESS_LIST_RESP{.log = {{.battleid = 7, .stage = 3, .round = 2}}});
    client.advance(.5).sent();
    const std::string request = R"(MSG_PLAYER_PLAY_BACK_REQ battleid: 7 instance: "WORLDSERVER_001")";
    EXPECT_EQ(client.tap("ListView_mu_video[0]/Button_new").sent(), request);
    client.answer(player::MSG_PLAYER_PLAY_BACK_RESP{}).advance(.5);
    EXPECT_EQ(client.tap("Button_video").sent().substr(0, request.size()), request) << "from the statistics";
}

TEST(Supreme, OnlyItsOwnPurchaseMarksThePassAsBought) {
    Client client;
    recharge::MSG_RECHARGE_GETRECHARGELIST_RESP list;
    list.giftlist.emplace_back().rechargetype = 5;
    client.answer(list).open("UISupremeRewardBuy").advance(.5);
    EXPECT_FALSE(client.answer(recharge::MSG_RECHARGE_BUY_RESP{}).answer(list).shows("Image_after_buy"));
    list.giftlist[0].buycount = 1;
    EXPECT_TRUE(client.answer(recharge::MSG_RECHARGE_BUY_RESP{}).answer(list).shows("Image_after_buy"));
}

TEST(Supreme, AMissedBattleIsNotPlayedInTheNextBettingSection) {
    Client client;
    client.answer(MSG_TOPCOMPETITION_UPDATE_RESP{.stage = 1, .round = 1, .section = 3, .sectime = 1})
        .answer(MSG_TOPCOMPETITION_UPDATE_RESP{.stage = 1, .round = 2, .section = 2, .sectime = 2});
    client.open("UISupremeFinal").answer(MSG_TOPCOMPETITION_GUESS_INFO_RESP{.vs = {.battleid = 7}});
    EXPECT_EQ(client.sent().find("PLAY_BACK"), std::string::npos);
}
