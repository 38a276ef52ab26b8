#include "cache/ArenaHighCache.h"
#include "cache/ZoneChampion.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "kit/back.h"
#include "kit/main_screens.h"
#include "kit/recharge_entry.h"
#include "practice/fight.h"
#include "tables/global_value.h"

static constexpr int64_t ROUND = 180, ZONE_ROUND = 300;

// Lets the time pass in small steps, as for a player who keeps watching.
static void watchUntil(Client& client, int64_t time) {
    while (g_server_time < time) {
        client.skip(std::min<int64_t>(10, time - g_server_time)).advance(.1);
        if (UIBase* replay = g_manager->find("UIFight")) replay->closeUI();
    }
    client.advance(.4);
}

static std::string summary(const ChampionState& state) {
    Words all{state.stage, "/", state.round, "/", state.section, " until ", state.sectionEnd(), " rank ", state.myRank};
    for (const int64_t stage : {1, 2, 3})
        for (const Match& match : state.matchesOf(stage)) all = {all, " ", match.id, match.attackerWon ? "<" : ">"};
    return all.text;
}

TEST(Bracket, MatchesStandBesideThoseTheyFeed) {
    const auto match = [](int64_t round, const char* atk, const char* def) {
        Match made{.round = round};
        made.atk.who.name = atk;
        made.def.who.name = def;
        return made;
    };
    const auto names = [](const Rounds& tree) {
        std::string all;
        for (const auto& round : tree)
            for (const Match& one : round) all += one ? one.atk.who.name + one.def.who.name + " " : "- ";
        return all;
    };
    std::vector<Match> played{match(1, "a", "b"), match(1, "c", "d"), match(1, "e", "f"), match(1, "g", "h")};
    EXPECT_EQ(names(bracketOf(played, 3)), "ab cd ef gh - - - ");
    played.insert(played.end(), {match(2, "h", "a"), match(3, "c", "a"), match(2, "c", "f")});
    EXPECT_EQ(names(bracketOf(played, 3)), "cd ef gh ab cf ha ca ");
}

TEST(Champion, FromTheReminderOverABetToTheWinners) {
    Client client;
    client.logInVeteran().enterCity().skipTo("wed 21:04").advance(2);
    const int64_t start = ArenaHighState::beginOn(ArenaHighState::FIRST_DAY);
    watchUntil(client, start + 2);
    ASSERT_TRUE(client.isOpen("UIArenaHighTips"));
    client.tap("Button_go").advance(.5);
    g_closeDlgWithName("UIArenaHighTips");
    client.tap("Button_challenge").advance(.5);
    EXPECT_EQ(client.text("Text_bout"), "选拔赛第1轮");
    client.tap("Button_guessing").advance(.2);
    EXPECT_GT(client.widget("Button_vote_red").centre().y, client.widget("Button_riddle").centre().y + 60);
    client.tap("Button_vote_red");
    EXPECT_FALSE(client.isOpen("UIArenaHighGuessCost")) << "bets are not open yet";

    watchUntil(client, start + 25);
    EXPECT_TRUE(client.widget("Button_guessing").dot().on);
    const int64_t coins = g_player.guess_money, gold = g_player.gold;
    client.tap("Button_vote_blue").advance(.4).tap("Button_add").tap("Button_Sure").advance(.4);
    EXPECT_EQ(g_player.guess_money, coins - 20);
    EXPECT_EQ(client.text("Text_vote_blue"), "已竞猜");
    EXPECT_TRUE(client.widget("Button_vote_red").grey()) << "one bet a match";
    EXPECT_FALSE(client.widget("Button_guessing").dot().on);

    client.tap("Button_write").advance(.4).type("TextField_notice_des", "  ").tap("Button_sure").advance(.2);
    client.type("TextField_notice_des", "加油");  // mere spaces cost nothing
    client.answer(arena::MSG_ARENA_CHAMP_SEND_BULLET_RESP{.bullet = {.playerid = 1001, .context = "好"}}).advance(.1);
    client.tap("Button_sure").advance(.4).tap("Button_write").advance(.4).type("TextField_notice_des", "再来");
    client.tap("Button_sure").advance(.4);
    EXPECT_EQ(g_player.gold, gold - globalValue(BULLET_PRICE)) << "the second one falls into the cooldown";
    g_closeDlgWithName("UIArenaHighSorv");

    const std::string power = client.text("Panel_red_line/Text_power_num");
    client.skip(start + 81 - g_server_time).advance(1.5);
    ASSERT_TRUE(client.isOpen("UIFight")) << "the battle plays by itself";
    EXPECT_EQ(client.text("Image_foeline/Text_fight_num"), power);
    goBack();
    EXPECT_FALSE(client.advance(.1).isOpen("UIFight") || !client.isOpen("UIArenaHigh"))
        << "it leads back to the tournament";
    const Bet bet = ArenaHighCache->guessed;
    EXPECT_EQ(practice::replay(client.session(), bet.match.battle).returncode == 1, bet.match.attackerWon);
    const char* const mark = bet.match.attackerWon ? "Panel_blue_line/Image_result" : "Panel_red_line/Image_result";
    EXPECT_FALSE(client.shows(mark));
    watchUntil(client, start + 122);
    EXPECT_TRUE(client.shows(mark));
    watchUntil(client, start + ROUND + 2);
    EXPECT_EQ(g_player.guess_money, coins - 20 + (bet.match.attackerWon ? 20 * bet.atkOdds / Bet::EVEN : 0));
    g_closeDlgWithName("UIReward");
    EXPECT_FALSE(client.shows("Panel_blue_line/Image_result") || client.shows("Panel_red_line/Image_result"));
    client.tap("Button_riddle").advance(.4);
    EXPECT_EQ(client.text("ListView_mu_video[0]/Text_betting_player"), bet.match.atk.who.name);
    client.skip(start + ROUND + 81 - g_server_time).advance(1.5);
    EXPECT_FALSE(client.isOpen("UIFight")) << "he is reading his bets";
    client.tap("ListView_mu_video[0]/Button_video").advance(.5);
    EXPECT_TRUE(client.isOpen("UIFight"));
    goBack();
    client.advance(.5).tap("UIArenaHighGuess/Panel_touch");

    client.tap("Button_race");
    watchUntil(client, start + 7 * ROUND + 5);
    EXPECT_FALSE(client.shows("Panel_match_show_1/Panel_match_5/Button_lookup"));
    const std::string name = client.text("Panel_match_show_1/Panel_match_2/Panel_player_left/Text_fight_player");
    client.tap("Panel_match_show_1/Panel_match_2/Button_lookup").advance(.2);
    EXPECT_EQ(client.text("Panel_blue_line/Text_player_name"), name);
    EXPECT_TRUE(client.shows("Button_video"));

    watchUntil(client, start + 11 * ROUND - 2);
    setServerTime(g_server_time - 1);  // the client's clock is behind
    client.advance(4);
    EXPECT_FALSE(client.isOpen("UIArenaHigh"));
    EXPECT_EQ(ArenaHighCache->matchState, ArenaHighState::AfterFirst);
    EXPECT_EQ(client.text("Panel_1/Text_player_name"), ArenaHighCache->ArenaMaininfo.at(0).who.name);
    for (const bool first : {true, false}) {
        g_manager->cleanUp(DlgManager::_window);
        g_closeDlgWithName("UIArenaMain");
        client.open("UIArenaMain", {{"selectPage", 2}}).advance(.5);
        EXPECT_EQ(client.isOpen("UIArenaHighSettle"), first);
        EXPECT_FALSE(client.isOpen("UIArenaHighWiner"));
    }
    const size_t other = ArenaHighCache->ArenaMaininfo.at(0).who.id == g_player.id;  // nobody praises himself
    const int64_t praise = ArenaHighCache->ArenaMaininfo.at(other).praise;
    client.tap("Button_rank_show").advance(.5);
    client.tap(Words{"ListView_player[", other, "]/Button_likeit"}.text).advance(.2);
    EXPECT_EQ(client.text(Words{"Panel_hero_", other + 1, "/Text_click"}.text), std::to_string(praise + 1));
}

TEST(Champion, TheWinnersThatOpenAtLoginLieAboveTheBars) {
    Client client;
    client.logIn().open("UIArenaHighWiner");
    openMainScreens();
    EXPECT_FALSE(placeToTouch(client.advance(.5).widget("UIMainHome/Button_btn_func6")));
}

TEST(Champion, ASavedTeamStandsInItsMatchAtOnce) {
    const std::tuple<const char*, Value, int64_t> tournaments[] = {
        {"wed 21:06", {}, CHAMPION_LINEUP}, {"sat 12:01", {{"_type", 5001}}, ZONE_CHAMPION_LINEUP}};
    for (const auto& [when, args, type] : tournaments) {
        Client client;
        client.logInVeteran().enterCity().skipTo(when).advance(1).open("UIArenaHigh", args).advance(1);
        const bool attacks = client.text("Panel_blue_line/Text_player_name") == g_player.name;
        Node& own = client.widget(attacks ? "Panel_blue_line" : "Panel_red_line");
        const auto heroes = [&] {
            const auto& slots = own.role(attacks ? "grid" : "gridLeft")->children;
            return std::count_if(slots.begin(), slots.end(), [](auto& slot) { return !slot->children.empty(); });
        };
        ASSERT_GT(heroes(), 1) << when;
        lineup::Lineup alone = startingLineup(type);
        bool first = true;
        for (int64_t& id : alone.heroid)
            if (id && !std::exchange(first, false)) id = 0;
        saveLineup(alone);
        client.advance(1);
        EXPECT_EQ(heroes(), 1) << when;
    }
}

TEST(Champion, WhoSendsTheReminderAtNoonAwayIsStillRemindedInTheEvening) {
    Client client;
    client.logInVeteran().enterCity().skipTo("sat 11:59").advance(2);
    watchUntil(client, ZoneChampionState::window().start + 2);
    ASSERT_TRUE(client.isOpen("UIZoneHighTips"));
    client.tap("Button_close").advance(.5).skipTo("sat 21:04").advance(2);
    g_manager->cleanUp(DlgManager::_window);
    watchUntil(client, ArenaHighState::beginOn(ArenaHighState::SECOND_DAY) + 2);
    EXPECT_TRUE(client.isOpen("UIArenaHighTips"));
}

TEST(Champion, CommentsHideNeitherTheNamesNorEachOther) {
    Client client;
    client.logInVeteran().enterCity().skipTo("wed 21:10").open("UIArenaHigh").tap("Button_guessing").advance(.5);
    Node& area = client.widget("Panel_sorvendi");
    const float below = area.centre().y - area.size().height / 2;
    EXPECT_GT(below, client.widget("Panel_blue_line/Text_player_name").centre().y);
    for (const char* words : {"好", "这一场一定要赢下来，我们都看着你呢", "加油加油"})
        client.answer(arena::MSG_ARENA_CHAMP_SEND_BULLET_RESP{.bullet = {.playerid = 1001, .context = words}});
    size_t most = 0;
    for (int step = 0; step < 100; step++) {
        client.advance(.1);
        most = std::max(most, area.children.size());
        for (size_t i = 1; i < area.children.size(); i++) {
            Node &before = *area.children[i - 1], &after = *area.children[i];
            EXPECT_GT(after.position().x, before.position().x + before.wanted().width);
        }
    }
    EXPECT_GE(most, 3);
    for (int step = 0; step < 100; step++) {
        client
            .answer(
                arena::MSG_ARENA_CHAMP_SEND_BULLET_RESP{.bullet = {.playerid = 1001, .context = "全场都在喊这一句话"}})
            .advance(.1);
        EXPECT_LT(area.children.size(), 20) << "no endless queue";
    }
    client.answer(arena::MSG_ARENA_CHAMP_SEND_BULLET_RESP{.bullet = {.playerid = g_player.id, .context = "我的"}});
    bool seen = false;
    for (int step = 0; step < 50; step++) {
        client.advance(.1);
        for (const auto& line : area.children)
            seen |= line->position().x < area.size().width && (*line)["Image_select"].visible();
    }
    EXPECT_TRUE(seen) << "he has paid for it";
}

TEST(Champion, AGroupIsNamedWithTheRoundThatItPlays) {
    for (const auto& [when, title] :
         {std::pair("wed 21:10", "A组"), {"wed 21:24", "淘汰赛首轮 A组"}, {"wed 21:37", "A组"}}) {
        Client client;
        client.logInVeteran().skipTo(when).open("UIArenaHigh").tap("Button_race").advance(.3);
        EXPECT_EQ(client.text("Text_group"), title) << when;
    }
}

TEST(Champion, WhoWaitsAtTheRankingSeesTheNewOneFromTheStart) {
    Client client;
    client.logInVeteran().enterCity().skipTo("wed 21:04").open("UIArenaHigh").tap("Button_rank").advance(1);
    client.skip(65).advance(1);
    ASSERT_GT(ArenaHighCache->myRank, 0);
    EXPECT_EQ(ArenaHighCache->ArenaRankList.at(size_t(ArenaHighCache->myRank - 1)).who.id, g_player.id);
    EXPECT_TRUE(client.shows("ListView_player[0]"));
}

TEST(Champion, ALoginInTheMiddleAgreesWithWhoWatched) {
    for (const int64_t second : {30L, 6 * ROUND + 90, 10 * ROUND + 30}) {
        Client client;
        client.logInVeteran().skipTo("wed 21:04").advance(2);
        watchUntil(client, ArenaHighState::beginOn(ArenaHighState::FIRST_DAY) + second);
        const std::string watched = summary(*ArenaHighCache);
        const bool dot = ArenaHighCache->guessRed();
        client.logInAnew().advance(.5);
        EXPECT_EQ(summary(*ArenaHighCache), watched);
        EXPECT_EQ(ArenaHighCache->guessRed(), dot);
    }
}

TEST(Champion, ADeviceThatHasSleptCatchesUp) {
    Client client;
    client.logInVeteran().skipTo("wed 21:04").advance(2);
    watchUntil(client, ArenaHighState::beginOn(ArenaHighState::FIRST_DAY) + 30);
    client.skip(10 * ROUND).advance(.5);
    const std::string woken = summary(*ArenaHighCache);
    client.logInAnew().advance(.5);
    EXPECT_EQ(summary(*ArenaHighCache), woken);
}

TEST(Champion, WhoHasMissedARoundAsksHowItStands) {
    Client client;
    for (const auto& [round, missed] : {std::pair{1, false}, {2, false}, {4, true}}) {
        client.answer(arena::MSG_ARENA_CHAMP_UPDATE_RESP{.stage = 1, .round = round, .section = 1});
        EXPECT_EQ(client.sent().find("MSG_ARENA_CHAMP_INIT_REQ") != std::string::npos, missed) << round;
    }
}

TEST(Champion, AcrossServersABetIsKnownForAsLongAsItsMatch) {
    Client client;
    ZoneChampion->guessed.match.id = 7;
    ZoneChampion->guessed.chosen = 5;
    for (const auto& [match, chosen] : {std::pair{7, 5}, {8, 0}}) {
        client.answer(zone::MSG_ZONE_CHAMP_GUESS_INFO_RESP{.vs = {.versusid = match, .guessed = 1}});
        EXPECT_EQ(ZoneChampion->guessed.chosen, chosen);
    }
}

TEST(Champion, ANewWeekReachesAPlayerWhoStaysInTheCity) {
    Client client;
    client.logInVeteran().skipTo("sun 23:59").logInAnew().enterCity();
    const int64_t nextWeek = ArenaCache->dayOfWeek(7);
    client.skipTo("00:01").advance(2);
    EXPECT_EQ(ArenaCache->starTime, nextWeek);
    EXPECT_EQ(ArenaHighCache->matchState, ArenaHighState::BeforeFirst);
}

TEST(Champion, ALaterStageLeavesTheRunningBracketAlone) {
    Client client;
    const arena::ChampRound round{
        .versus = {{.atk = {.playerid = 1, .name = "甲"}, .def = {.playerid = 2, .name = "乙"}, .groupid = 1}}};
    client.answer(arena::MSG_ARENA_CHAMP_STAGE_RESP{.curr_stage = 2, .req_stage = 2, .round = {round}});
    client.answer(arena::MSG_ARENA_CHAMP_STAGE_RESP{.curr_stage = 2, .req_stage = 3});
    EXPECT_EQ(ArenaHighCache->matchesOf(2).size(), 1u);
}

TEST(Champion, AcrossServersThePlayerIsKnownByHisActorId) {
    Client client;
    client.answer(zone::MSG_ZONE_ARENA_INIT_RESP{.actorid = 77});
    PlayerCard who;
    who.id = g_player.id;
    who.zoneId = 78;  // the same id on another server
    EXPECT_FALSE(ZoneChampion->isMe(who));
    who.zoneId = 77;
    EXPECT_TRUE(ZoneChampion->isMe(who));
}

TEST(Champion, ALineupThatWasNeverSavedBeginsAsTheMainOne) {
    Client client;
    client.logIn().role().player.lv = 60;
    client.advance(.1);
    ASSERT_FALSE(hasHero(g_player.lineups[CHAMPION_LINEUP]));
    client.open("UIArenaMain", {{"selectPage", 2}}).advance(.5);
    EXPECT_EQ(g_player.lineups[CHAMPION_LINEUP].heroid, g_player.lineups[MAIN_LINEUP].heroid);
}

TEST(Champion, ANewcomerMeetsHisLike) {
    Client client;
    client.logIn().role().player.lv = 8;
    client.skipTo("wed 21:07").logInAnew().open("UIArenaHigh").advance(1);
    for (const char* side : {"Panel_blue_line", "Panel_red_line"}) {
        const int64_t power = stoll(client.text(Words{side, "/Text_power_num"}.text));
        EXPECT_GT(power, 0);
        EXPECT_LT(power, 2 * g_player.fightpower) << side;
    }
}

TEST(Champion, AcrossServersTheMatchIsAskedForInEverySection) {
    Client client;
    for (const int64_t section : {arena::cs_ready, arena::cs_guess, arena::cs_battle}) {
        client.sent();
        client.answer(zone::MSG_ZONE_CHAMP_UPDATE_RESP{.stage = 1, .round = 1, .section = section});
        EXPECT_NE(client.sent().find("MSG_ZONE_CHAMP_GUESS_INFO_REQ"), std::string::npos) << section;
    }
}

TEST(Champion, AcrossServersTheReminderLeadsToItsOwnLobby) {
    Client client;
    client.logInVeteran().enterCity().skipTo("sat 11:59").advance(2);
    g_openDlgWithName("UIArenaMain", DlgManager::_ui);  // the lobby of the server's own tournament
    openRechargeStore(StoreTab::Gifts);
    watchUntil(client, ZoneChampionState::window().start + 2);
    client.tap("Button_go").advance(.5).tap("Button_challenge").advance(.5);
    EXPECT_EQ(client.text("Text_bout"), "选拔赛第1轮");
}

TEST(Champion, AcrossServersHasEightGroupsAndItsOwnCoin) {
    Client client;
    client.logInVeteran().enterCity().skipTo("sat 11:59").advance(2);
    EXPECT_EQ(weekSecond(ZoneChampionState::window().start), weekSecond(6, 12, 0));
    const int64_t start = ZoneChampionState::window().start;
    client.tap("Button_violent").advance(.5).tap("ListView_fightmain[1]").advance(.5);
    client.tap("Button_challenge").advance(.5);
    EXPECT_EQ(client.text("Text_contown") + client.text("Text_time").substr(0, 5), "距离开赛00:00");
    watchUntil(client, start + 35);
    EXPECT_FALSE(client.isOpen("UIZoneHighTips"));
    EXPECT_TRUE(ZoneChampion->getMyMatch());
    const int64_t coins = ZoneChampion->guessMoney;
    client.tap("Button_guessing").advance(.2);
    EXPECT_FALSE(client.shows("Panel_blue_line/Image_result") || client.shows("Panel_red_line/Image_result"));
    client.tap("Button_vote_red").advance(.4).tap("Button_Sure").advance(.4);
    EXPECT_EQ(client.text("Text_guess_num"), std::to_string(coins - 10));

    client.tap("Button_race");
    watchUntil(client, start + 7 * ZONE_ROUND + 5);
    g_closeDlgWithName("UIReward");
    for (int turns = 0; turns < 8; turns++) client.tap("Button_right").advance(.5);
    EXPECT_NE(client.text("Text_group").find("H组"), std::string::npos);
    client.sent();
    client.tap("Panel_match_show_8/Panel_match_1/Button_lookup").advance(.2).tap("Button_video").advance(.5);
    EXPECT_EQ(client.sent().find("VERSUS"), std::string::npos);
    EXPECT_TRUE(client.isOpen("UIFight"));

    const std::string watched = summary(*ZoneChampion);
    client.logInAnew().advance(.5);
    EXPECT_EQ(summary(*ZoneChampion), watched);
}
