#include "practice/rules/league.h"

#include "../fight/as_edited.h"
#include "app/league/league_widgets.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/fight.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "ladder/hub.h"

static const TeamState::OwnTeam& own() { return TeamCache->myTeamInfo; }

static void enterLeague(Client& client, const char* when) {
    enterMode(client, when, "ListView_fightmain[2]");
    ASSERT_TRUE(client.isOpen("UIHeroRaceMain"));
}

static void dismiss(Client& client, const char* popup) {
    EXPECT_TRUE(client.isOpen(popup));
    g_closeDlgWithName(popup);
    client.advance(.3);
}

static void tap(Client& client, std::initializer_list<const char*> widgets) {
    for (const char* widget : widgets) client.tap(widget).advance(.5);
}

static void found(Client& client) {
    tap(client, {"Button_hall", "Button_create"});
    client.type("TextField_create", "纸剧团").tap("Button_get").advance(2);
}

static void signUpTeam(Client& client, const char* when) {
    enterLeague(client, when);
    found(client);
    tap(client,
        {"ListView_my_team_list[1]/Button_add", "ListView_apply[0]/Button_agree", "ListView_apply[0]/Button_agree"});
    dismiss(client, "UIHeroRaceAdd");
    tap(client, {"Button_sign"});
    dismiss(client, "UIHeroRaceHall");
    ASSERT_TRUE(TeamCache->isSignedUp());
}

static void pickRival(Client& client) { tap(client, {"Button_challenge", "ListView_list[0]/Button_challenge"}); }

static void awaitResult(Client& client) {
    for (int waited = 0; waited < 600 && !client.isOpen("UIHeroRaceEnd"); waited++) client.advance(1);
    client.advance(1);
    ASSERT_TRUE(client.isOpen("UIHeroRaceEnd"));
}

TEST(League, WhoIsAcceptedLeavesTheListWithTheAnswer) {
    Client client;
    enterLeague(client, "sat 12:00");
    found(client);
    tap(client, {"ListView_my_team_list[1]/Button_add"});
    const int applicants = client.widget("ListView_apply").cells();
    client.answersAfter(2).tap("ListView_apply[0]/Button_agree").advance(2.2);
    EXPECT_EQ(client.widget("ListView_apply").cells(), applicants - 1);
}

TEST(League, TheWeekHasFourPhasesWithTheirCountdowns) {
    Client client;
    enterLeague(client, "wed 22:58");
    EXPECT_TRUE(says(client.text("Text_func_time"), "1天01:01:5"));

    const struct {
        const char* when;
        TextId name;
        const char* left;
        bool forms, fights;
    } moments[] = {{"thu 23:59", 2311 /*休战阶段*/, "59", false, false},
                   {"fri 00:00", 2312 /*组队阶段*/, "23:59:59", true, false},
                   {"sun 22:30", 2313 /*挑战阶段*/, "29:59", true, false},
                   {"sun 23:00", 2344 /*结算阶段*/, "59:59", false, true},
                   {"mon 00:00", 2311 /*休战阶段*/, "3天23:59:59", false, false}};

    for (const auto& moment : moments) {
        client.skipTo(moment.when);
        while (g_server_time % 60 < 1) client.advance(.1);
        client.advance(.1);
        EXPECT_EQ(client.text("Text_state"), g_getStrById(moment.name)) << moment.when;
        EXPECT_EQ(client.text("Text_func_time"), moment.left);
        EXPECT_EQ(client.shows("Panel_state_array"), moment.forms) << moment.when;
        EXPECT_EQ(client.shows("Panel_state_fight"), moment.fights) << moment.when;
        if (moment.fights) EXPECT_FALSE(client.widget("Button_challenge").touchable());
    }
}

TEST(League, ADoubleTapOnATabLeavesTheHallOpenAlsoWhenItGrowsSmaller) {
    Client client;
    client.logInVeteran().enterCity();
    while (league::periodAt(client.world().now()) != league::Challenge) client.skip(3600);
    client.open("UIHeroRaceHall").advance(1);
    const Point finger = client.widget("Button_invitation").centre();
    for (int taps = 0; taps < 2; taps++) {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.widget("Panel_invitation").setVisible(false);  // the window shrinks, as for a lower page
        client.advance(.2);
    }
    EXPECT_TRUE(client.isOpen("UIHeroRaceHall"));
    EXPECT_EQ(client.stage().hit(finger)->name, "Button_invitation") << "it slides from under the finger";
}

TEST(League, AnApplicantIsAdmittedLeavesAndFollowsAnInvitation) {
    Client client;
    enterLeague(client, "fri 10:00");
    EXPECT_TRUE(client.widget("Button_hall").dot().on);
    tap(client, {"Button_hall"});
    EXPECT_EQ(client.widget("ListView_level_rank").cells(), 4);
    client.type("TextField_3", "%(").tap("Button_search");
    EXPECT_TRUE(says(client.toasts(), g_getStrById(2427 /*没有找到合适的队伍*/)));
    const team::Team wanted = TeamCache->TeamList.at(0);
    client.type("TextField_3", wanted.name);
    tap(client, {"Button_search", "ListView_level_rank[0]/Button_apply"});
    EXPECT_TRUE(says(client.toasts(), g_getStrById(2320 /*已申请*/)));
    EXPECT_FALSE(client.widget("ListView_level_rank[0]/Button_apply").touchable());

    client.skip(25).advance(2);
    EXPECT_EQ(own().id, wanted.id);
    for (const char* ofCaptains : {"Button_sign", "Button_modify", "Button_adjust"})
        EXPECT_FALSE(client.shows(ofCaptains));
    EXPECT_TRUE(g_manager->find("UIHeroRaceMain")->root()["Panel_my_team"].visible());
    tap(client, {"Button_exit", "Button_Sure"});
    EXPECT_TRUE(client.shows("Panel_no_team"));

    tap(client, {"Button_invitation", "ListView_invite_list[0]/Button_apply"});
    client.skip(70).advance(2);  // its captain fills the team and signs it up
    EXPECT_EQ(own().member.size(), 3u);
    EXPECT_TRUE(TeamCache->isSignedUp() && TeamCache->hasCaptainRights() && !TeamCache->isCaptain());
    EXPECT_TRUE(client.shows("Button_modify") && client.shows("Button_adjust"));
    EXPECT_FALSE(client.shows("Button_sign"));
}

TEST(League, ACaptainBuildsATeamThatIsStillThereAfterALogin) {
    Client client;
    enterLeague(client, "fri 10:00");
    found(client);
    tap(client, {"Button_sign"});
    EXPECT_TRUE(says(client.toasts(), g_getStrById(2394 /*队伍满三人后才能报名*/)));
    EXPECT_TRUE(client.widget("ListView_my_team_list[1]/Button_add").dot().on);
    tap(client, {"ListView_my_team_list[1]/Button_add", "ListView_apply[0]/Button_agree", "Button_invitation",
                 "Panel_friend_box", "ListView_level_rank[0]/Button_invi"});
    EXPECT_EQ(GameUserDefault::getString("team_firend"), "close");
    EXPECT_FALSE(client.widget("ListView_level_rank[0]/Button_invi").touchable());
    client.skip(6).advance(2);
    EXPECT_EQ(own().member.size(), 3u);
    dismiss(client, "UIHeroRaceAdd");

    tap(client,
        {"Button_adjust", "Button_lv", "ListView_lv[5]/Image_touch", "Panel_box", "Button_get", "Button_modify"});
    client.type("TextField_name", "灯笼队");
    tap(client, {"Button_sure", "ListView_my_team_list[1]/Button_admini", "ListView_my_team_list[1]/Button_click",
                 "Button_Sure"});
    EXPECT_EQ(own().member.size(), 2u);
    tap(client, {"ListView_my_team_list[2]/Button_add", "ListView_apply[0]/Button_agree"});
    if (client.isOpen("UISureAgain")) tap(client, {"Button_Sure"});  // he is below the new minimum level
    dismiss(client, "UIHeroRaceAdd");
    tap(client, {"Button_sign", "Button_exit"});
    EXPECT_TRUE(says(client.toasts(), "不能退出"));
    dismiss(client, "UIHeroRaceHall");

    const std::vector<int64_t> before = own().line.playerid;
    tap(client, {"Panel_check_box", "Button_array", "Button_replace_2", "Panel_lineup_3/Panel_check_box",
                 "Button_cancel", "Button_battle", "Button_challenge"});
    EXPECT_TRUE(hasHero(g_player.lineups[LEAGUE_LINEUP]));
    client.logInAnew().advance(1);
    EXPECT_EQ(own().name, "灯笼队");
    EXPECT_EQ(own().line.playerid, (std::vector{before[1], before[0], before[2]}));
    EXPECT_EQ(own().line.hideid, before[2]);
    EXPECT_EQ(own().needlv, 160);
    EXPECT_TRUE(own().verify && own().trusteeship && own().signup);
}

TEST(League, RefusalsShowNoSuccessAndLeaveWhatIsShown) {
    Client client;
    signUpTeam(client, "sat 10:00");
    const std::vector<int64_t> order = own().line.playerid;
    client.world().answer(team::MSG_TEAM_SAVE_LINE_RESP{.returncode = practice::ERR_NOT_CAPTAIN});
    tap(client, {"Button_array", "Button_replace_2"});
    client.sent();
    client.toasts();
    tap(client, {"Button_save"});
    const std::string saved = client.sent();
    EXPECT_LT(saved.find(std::to_string(order[0])), saved.find(std::to_string(order[1])));
    EXPECT_FALSE(says(client.toasts(), "已保存"));
    dismiss(client, "UIHeroRaceArray");

    tap(client, {"Button_challenge"});
    client.world().answer(team::MSG_TEAM_MATCHING_RESP{.returncode = practice::ERR_NOT_CHALLENGING});
    tap(client, {"Button_refresh"});
    EXPECT_EQ(client.widget("ListView_list").cells(), 3);
    EXPECT_EQ(client.text("Text_refresh").substr(0, 7), "00:00:0");

    EXPECT_TRUE(TeamCache->canFightPush());
    team::Team overdrawn = own();
    overdrawn.fightcount = league::mostAttempts() + 1;
    client.answer(team::MSG_TEAM_UPDATE_RESP{.team = overdrawn});
    EXPECT_EQ(own().score, league::startingScore());
    EXPECT_FALSE(TeamCache->canFightPush());
    tap(client, {"ListView_list[0]/Button_challenge"});
    EXPECT_FALSE(client.isOpen("UIHeroRaceFight"));
}

TEST(League, OnlyTheCaptainChallengesAndHisTeamFightsAsItIsOrdered) {
    Client client;
    g_player.id = 9;
    team::Team own{.id = 3, .line = {.playerid = {10, 9, 11}, .hideid = 11}};
    for (const int64_t id : {9, 10, 11}) own.member.push_back({.actor = {.playerid = id}});
    for (const int64_t captain : {10, 9}) {
        own.championid = captain;
        client.answer(team::MSG_TEAM_UPDATE_RESP{.team = own}).openSample("UIHeroRaceFight").advance(.3).sent();
        EXPECT_EQ(
            client.tap("Button_challenge").sent(),
            captain == 9 ? "MSG_TEAM_CHALLENGE_REQ playerid: 10 playerid: 9 playerid: 11 hidden: 11 teamid: 1" : "");
        g_closeDlgWithName("UIHeroRaceFight");
        client.advance(1);
    }
}

TEST(League, ARivalIsLookedUpOnHisServerWhateverItsName) {
    const struct {
        const char *instance, *request;
    } servers[] = {{"104", "MSG_PLAYER_LOOK_REQ playerid: 5 instance: 104 linetype: 1"},
                   {"dusk", "MSG_PLAYER_LOOK_REQ playerid: 5 linetype: 1 instancename: \"dusk\""}};
    Client client;
    client.logIn().open("UIHeroRaceChoose").advance(.5);
    client.world().answer(player::MSG_PLAYER_LOOK_RESP{.playerid = 5, .name = "晨羽", .instance = 0, .serverid = 2});
    for (const auto& server : servers) {
        client.answer(team::MSG_TEAM_MATCHING_RESP{
            .rivallist = {{.teamid = 1, .instance = server.instance, .teamlist = {{.actor = {.playerid = 5}}}}}});
        client.advance(.5).sent();
        EXPECT_EQ(client.tap("ListView_list[0]/Image_player_1/Image_player_head").sent(), server.request);
        EXPECT_FALSE(client.advance(.1).shows("Button_add_friend")) << "that would ask a player of the own server";
        dismiss(client, "UIChatAdd");
    }
}

TEST(League, ANewFightingOrderShowsBeforeTheAnswer) {
    Client client;
    signUpTeam(client, "sat 10:00");
    pickRival(client);
    const std::string second = client.text("Panel_my_team/Panel_player_2/Text_name");
    const std::string third = client.text("Panel_my_team/Panel_player_3/Text_name");
    client.answersAfter(2).tap("Button_replace_1").advance(.5);
    EXPECT_EQ(client.text("Panel_my_team/Panel_player_1/Text_name"), second);
    client.tap("Button_replace_2").advance(1.7);
    EXPECT_EQ(client.text("Panel_my_team/Panel_player_2/Text_name"), third) << "only the first change is answered";
    EXPECT_EQ(client.advance(3).text("Panel_my_team/Panel_player_2/Text_name"), third);
}

TEST(League, ANewFightingOrderStaysUntilTheServerSendsTheTeam) {
    Client client;
    const team::Member captain{.actor = {.playerid = g_player.id = 1, .name = "甲"}};
    const team::Member mate{.actor = {.playerid = 2, .name = "乙"}};
    client.answer(team::MSG_TEAM_OPEN_RESP{
        .team = {.id = 4, .championid = 1, .signup = 1, .line = {.playerid = {1, 2}}, .member = {captain, mate}}});
    client.openSample("UIHeroRaceFight").advance(.5).tap("Button_replace_1").answer(team::MSG_TEAM_SAVE_LINE_RESP{});
    EXPECT_EQ(client.text("Panel_my_team/Panel_player_1/Text_name"), "乙");
}

TEST(League, AFightIsWatchedOrLeftAndItsBattlesAreReplayed) {
    Client client;
    signUpTeam(client, "sat 10:00");
    const LineupShown shown = saveAsEdited(client, LEAGUE_LINEUP);
    pickRival(client);
    int masked = 0;
    for (int place = 1; place <= 3; place++)
        masked += client.text(Words{"Panel_enemy/Panel_player_", place, "/Text_power"}.text) == "????";
    EXPECT_EQ(masked, 1);
    tap(client, {"Button_replace_1", "Button_array", "Button_back"});
    EXPECT_EQ(client.text("Panel_my_team/Panel_player_2/Text_name"), g_player.name);
    tap(client, {"Button_challenge"});
    const RunningBattlePtr watched = FightCache->find(7001);
    ASSERT_TRUE(watched && fought);
    EXPECT_EQ(*fought, shown);
    awaitResult(client);
    EXPECT_GE(watched->dataIndex, 2);
    EXPECT_EQ(client.text("Panel_my_team/Text_integral_num"), std::to_string(own().score));
    EXPECT_EQ(client.text("Text_rank_num"), std::to_string(TeamCache->rank));
    tap(client, {"Button_return"});
    EXPECT_EQ(client.text("Text_challenge_num"), g_getStrById(1198 /*挑战次数：%s/%s*/, {5, 6}));

    pickRival(client);
    tap(client, {"Button_challenge"});
    g_openDlgWithName("UIMainHome");
    client.advance(.1);
    g_closeDlgWithName("UISureAgain");  // the reminder of the idle stage
    tap(client, {"Button_btn_func6", "Button_violent", "ListView_fightmain[2]"});
    ASSERT_TRUE(FightCache->find(7001) && !g_manager->findMore("UILine", 7001));
    pickRival(client);
    tap(client, {"Button_challenge"});
    EXPECT_TRUE(g_manager->findMore("UILine", 7001)) << "to be watched before the next one";
    g_closeMoreDlgWithName("UILine", 7001);
    client.advance(.3);
    pickRival(client);  // another result comes and goes while that fight runs on
    tap(client, {"Image_skip", "Button_challenge"});
    client.advance(1).tap("Button_sure").advance(.1);
    awaitResult(client);
    EXPECT_NE(client.text("Text_score"), "0:0");

    tap(client, {"Button_sure", "Button_report"});
    EXPECT_EQ(client.widget("ListView_list").cells(), 3);
    EXPECT_FALSE(TeamCache->reportPush());
    tap(client, {"ListView_list[0]/Button_data"});
    const std::string score = client.text("Text_num");
    tap(client, {"ListView_list[0]/Button_round"});
    ASSERT_TRUE(client.isOpen("UIFight"));
    client.advance(2).tap("Button_fight_close").advance(1);
    EXPECT_EQ(client.text("Text_num"), score);
}

TEST(League, TheRankingAppearsAtMidnightAndTheSkipButtonEndsTheWholeSeries) {
    Client client;
    signUpTeam(client, "fri 23:50");
    EXPECT_TRUE(client.shows("Image_close"));
    client.skipTo("sat 00:01").advance(2);
    closePopups(client);
    ASSERT_TRUE(client.shows("ListView_list"));
    EXPECT_GT(client.widget("ListView_list").cells(), 3);

    pickRival(client);
    client.tap("Button_challenge").advance(2).tap("Button_skip").advance(1);
    EXPECT_TRUE(client.isOpen("UIHeroRaceEnd"));
    EXPECT_NE(client.text("Text_score"), "0:0");
    EXPECT_FALSE(FightCache->find(7001) || g_manager->findMore("UILine", 7001));
}

TEST(League, TheRankingAppearsAtMidnightAlsoWithoutATeam) {
    Client client;
    enterLeague(client, "fri 23:59");
    client.skipTo("sat 00:00").advance(2);
    closePopups(client);
    ASSERT_TRUE(client.shows("ListView_list"));
    EXPECT_GT(client.widget("ListView_list").cells(), 3);
}

TEST(League, ARankingThatEndsAboveTheTeamLeavesItsScore) {
    Client client;
    const team::Team mine{.id = 4, .championid = g_player.id = 100001, .signup = 1};
    client.answer(team::MSG_TEAM_OPEN_RESP{.team = mine})
        .answer(team::MSG_TEAM_SCOREUPDATE_RESP{.score = 1180, .rank = 61});
    const team::Member namesake{.actor = {.playerid = g_player.id}};
    client.answer(team::MSG_TEAM_OPEN_RESP{
        .team = mine, .ranklist = {{.rank = 1, .score = 1900, .serverid = 7, .teamlist = {namesake}}}, .rank = 61});
    EXPECT_EQ(own().score, 1180);
    client.answer(team::MSG_TEAM_OPEN_RESP{.team = mine, .ranklist = {{.score = 1200, .serverid = 7, .teamid = 4}}});
    EXPECT_EQ(own().score, 1200) << "also when the servers have been merged";
    client.answer(team::MSG_TEAM_OPEN_RESP{.team = {.id = 5}});
    EXPECT_EQ(own().score, 0);
}

TEST(League, TheCaptainSwitchesTrusteeshipWhichNothingAnswers) {
    Client client;
    g_player.id = 100001;
    client.answer(team::MSG_TEAM_OPEN_RESP{.team = {.id = 4, .championid = g_player.id, .signup = 1}});
    setServerTime(timeInWeek(g_server_time, weekSecond(6, 12, 0)));
    client.open("UIHeroRaceMain").advance(.5).sent();
    for (const bool on : {true, false}) {
        EXPECT_EQ(client.tap("Panel_check_box").sent(),
                  on ? "MSG_TEAM_TRUSTEESHIP_REQ status: 1" : "MSG_TEAM_TRUSTEESHIP_REQ");
        EXPECT_EQ(client.widget("CheckBox_warrant").checked(), on);
    }
}

TEST(League, ChallengesArePaidAttemptsReturnAndTheWeekIsSettled) {
    Client client;
    signUpTeam(client, "sat 10:00");
    GameUserDefault::setString("team_fight_skip_open", "open");
    for (int fight = 0; fight < 6; fight++) {
        pickRival(client);
        client.tap("Button_challenge").advance(1.5).tap("Button_sure").advance(.5);
    }
    tap(client, {"Button_challenge"});
    EXPECT_TRUE(says(client.toasts(), g_getStrById(1991 /*挑战次数已用完*/)));
    EXPECT_TRUE(client.widget("Button_reword").dot().on);
    const int64_t coins = heldOf(8039);
    tap(client, {"Button_reword", "ListView_rank_reward[0]/Button_get"});
    dismiss(client, "UIReward");
    EXPECT_EQ(heldOf(8039), coins + 100);
    EXPECT_FALSE(client.widget("ListView_rank_reward[0]/Button_get").touchable());
    tap(client, {"ListView_rank_reward[1]/Button_go"});
    EXPECT_FALSE(client.widget("Button_reword").dot().on);

    client.role().give({{8039, 5000}});
    tap(client, {"Button_shop", "ListView_rank[0]/Panel_buy", "Button_Sure"});
    EXPECT_LT(heldOf(8039), coins + 5100);
    dismiss(client, "UIReward");
    closePopups(client);
    tap(client, {"Button_rank_reward"});
    EXPECT_TRUE(says(client.text("Text_rank_all_my"), "-"));
    closePopups(client);

    client.skip(4 * 3600).advance(2);
    EXPECT_EQ(TeamCache->attemptsLeft(), 2);
    client.answer(team::MSG_TEAM_FIGHTLOG_RESP{}).advance(.1);
    EXPECT_TRUE(client.widget("Button_report").dot().on);
    tap(client, {"Button_report"});
    EXPECT_FALSE(TeamCache->reportPush());
    client.advance(2);
    EXPECT_FALSE(g_manager->root.find("Image_wait")) << "no request is pending";

    client.skipTo("mon 00:05").advance(2);
    EXPECT_TRUE(TeamCache->hasTeam() && !TeamCache->isSignedUp());
    const auto& mails = MailCache->allInfo;
    EXPECT_EQ(std::count_if(mails.begin(), mails.end(), [](auto& mail) { return mail->configid == 10002; }), 1);
}
