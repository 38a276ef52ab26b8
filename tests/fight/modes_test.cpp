// What differs by fight type.
#include "cache/ChapterCache.h"
#include "cache/CompetitionCache.h"
#include "cache/HeroCache.h"
#include "cache/PlanewarCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/TrialCache.h"
#include "cache/ZoneCache.h"
#include "frame/pending_request.h"
#include "proto/activity.h"
#include "proto/chaos.h"
#include "proto/chapter.h"
#include "proto/competition.h"
#include "proto/dimensional.h"
#include "proto/expedition.h"
#include "proto/faction.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/planewar.h"
#include "proto/temple.h"
#include "proto/topcompetition.h"
#include "proto/treasure.h"
#include "proto/zone.h"
#include "scene.h"
#include "tables/activity.h"
#include "tables/adventure.h"
#include "tables/expedition.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/national.h"

class FightModes : public SceneTest {
protected:
    const std::vector<item::Award> gold{{.configid = 8001, .count = 5}};

    FightModes() {
        own(ofTypes({1, 2}));
        line(1, {0, 1});
        g_player.lv = 1;
    }

    std::string challenge() {  // returns what is sent after the line-up has been saved
        const std::string sent = client.tap("Button_challenge").sent();
        return sent.substr(sent.find('\n') + 1);
    }

    template <class Answer>
    std::function<void(int64_t, int64_t)> victory() {
        return [this](int64_t ground, int64_t returncode) {
            Answer answer;
            answer.returncode = returncode;
            if (!returncode) answer.data = record(ground);
            client.answer(answer);
        };
    }

    // A mode whose scene requests the battle itself, and only one.
    struct Mode {
        int64_t type;
        Value args;
        std::string request;
        std::function<void(int64_t ground, int64_t returncode)> answer;
        const char *watched, *unwatched;  // its result screens
    };

    std::vector<Mode> modes();

    void enter(const Mode& mode) {
        client.answer(activity::MSG_ACTIVITY_EXTREMETRAINING_RESP{.chapterid = 1, .bossindex = 1})
            .answer(expedition::MSG_EXPEDITION_HERO_LIST_RESP{
                .hero = {{.heroid = 1, .hpper = 10000}, {.heroid = 2, .hpper = 10000}}});
        open(mode.type, mode.args);
    }
};

std::vector<FightModes::Mode> FightModes::modes() {
    const auto look = std::make_shared<zone::MSG_ZONE_ARENA_LOOK_RESP>();
    look->rank = 8;
    look->lineup.heroid = {5};
    look->hero = {{.id = 5, .configid = ofTypes({1})[0], .star = 3}};
    ZoneCache->zoneLook = *look;
    const auto rival = std::make_shared<topcompetition::Rival>();
    rival->currank = 6;
    rival->lineup = look->lineup;
    rival->hero = look->hero;
    const int64_t group = g_tabSrc<TAB_Trial>()[0].GroupId;
    g_player.worldLv = g_tabSrc<TAB_Trial>()[0].u_WorldLevelAverage[0];
    g_player.levelid = ChapterCache->req_level = 300;  // a stage without a story
    return {
        {1001,
         {},
         "MSG_CHAPTER_CHALLENGE_REQ levelid: 300",
         [this](int64_t ground, int64_t returncode) {
             chapter::MSG_CHAPTER_CHALLENGE_RESP answer{.returncode = returncode, .req_level = 300};
             if (!returncode) answer.data = record(ground);
             client.answer(answer);
         },
         "UIWin",
         "UIWin"},
        {2000, {}, "MSG_TOWER_CHALLENGE_REQ", victory<tower::MSG_TOWER_CHALLENGE_RESP>(), "UITowerEnd", "UITowerEnd"},
        {2001,
         {{"layer", 3}},
         "MSG_TOWER_PURGATORY_CHALLENGE_REQ layer: 3",
         victory<tower::MSG_TOWER_PURGATORY_CHALLENGE_RESP>(),
         "UITowerPurWin",
         "UIWin"},
        {3000,
         {{"instancetype", 1}, {"difficulty", 2}},
         "MSG_INSTANCE_CHALLENGE_REQ instancetype: 1 difficulty: 2",
         victory<instance::MSG_INSTANCE_CHALLENGE_RESP>(),
         "UIWin",
         "UIWin"},
        {3003,
         {{"args", Value{{"pos", 2}, {"count", 4}}}},
         "MSG_TEMPLE_CHALLENGE_REQ pos: 2 evolutioncount: 4 linetype: 1",
         victory<temple::MSG_TEMPLE_CHALLENGE_RESP>(),
         "UIWin",
         "UIWin"},
        {4000,
         {{"leveleid", 2}},
         "MSG_FACTION_LEVEL_REQ\nMSG_FACTION_LEVEL_LIST_REQ levelid: 2",
         victory<faction::MSG_FACTION_LEVEL_RESP>(),
         "UIGuildCopiesEnd",
         "UIGuildCopiesEnd"},
        {5002,
         {},
         "MSG_ZONE_ARENA_BATTLE_REQ rank: 8",
         victory<zone::MSG_ZONE_ARENA_BATTLE_RESP>(),
         "UIMartialArtsWin",
         "UIMartialArtsWin"},
        {6001,
         {{"race", 2}, {"level", 1}},
         "MSG_CHAOS_BATTLE_REQ race: 2",
         victory<chaos::MSG_CHAOS_BATTLE_RESP>(),
         "UIWin",
         "UIWin"},
        {6002,
         {{"bossindex", 1}},
         "MSG_DIMENSIONAL_ACK_REQ",
         victory<dimensional::MSG_DIMENSIONAL_ACK_RESP>(),
         "UIReverseEnd",
         "UIReverseEnd"},
        {8000,
         {{"selectBossIndex", 1}},
         "MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_REQ",
         victory<activity::MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP>(),
         "UIReward",
         "UIWin"},
        {10000,
         {{"trialact", Value{{"groupid", group}}}},
         "MSG_ACTIVITY_TRIALCHALLENGE_REQ groupid: " + std::to_string(group),
         victory<activity::MSG_ACTIVITY_TRIALCHALLENGE_RESP>(),
         "UIActivityTitleFightEnd",
         "UIActivityTitleFightEnd"},
        {10001,
         {{"activeData", Value{{"gmid", 7}, {"index", 2}}},
          {"levelData", Value{{"u_Monster", Value::list({Value::list({10011, 2})})}}}},
         "MSG_ACTIVITY_OPERATION_REQ gmid: 7 index: 2",
         victory<activity::MSG_ACTIVITY_OPERATION_RESP>(),
         "UIReward",
         "UIReward"},
        {12000,
         {{"stage", 1}, {"level", 1}},
         "MSG_TREASURE_CHALLENGE_REQ stage: 1 level: 1",
         [this](int64_t ground, int64_t returncode) {
             treasure::MSG_TREASURE_CHALLENGE_RESP answer{.returncode = returncode, .stage = 1, .level = 1};
             if (!returncode) answer.datalist = {record(ground)};
             client.answer(answer);
         },
         "UIWarEnd",
         "UIWarEnd"},
        {13002,
         {{"changeRivaldata", rival}},
         "MSG_TOPCOMPETITION_PRECHALLENGE_REQ rank: 6",
         victory<topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_RESP>(),
         "UISupremeHeatsWin",
         "UISupremeHeatsWin"},
        {14001,
         {{"blockid", 9}, {"Monsterid", g_tabSrc<TAB_ExpeditionMonster>()[0].id}},
         "MSG_EXPEDITION_CHALLENGE_REQ blockid: 9",
         victory<expedition::MSG_EXPEDITION_CHALLENGE_RESP>(),
         "UIExpedWin",
         "UIExpedWin"}};
}

TEST_F(FightModes, EachAsksForItsBattleAndEndsInItsResult) {
    for (const Mode& mode : modes())
        for (const bool watched : {true, false}) {
            SCOPED_TRACE(mode.type);
            Pretended result(watched ? mode.watched : mode.unwatched);
            enter(mode);
            EXPECT_NE(taken(), "2") << "no foe is drawn";
            EXPECT_EQ(challenge(), mode.request);
            client.answer(lineup::MSG_LINEUP_SAVE_RESP{});
            mode.answer(mode.type, 0);
            ASSERT_TRUE(FightCache->find(mode.type));
            FightCache->find(mode.type)->award = gold;
            if (!watched) g_closeMoreDlgWithName("UILine", mode.type);
            waitUntil([&] { return !FightCache->find(mode.type); });
            EXPECT_EQ(result.opened, 1);
            g_manager->cleanAll();
            client.sent();
        }
}

TEST_F(FightModes, ALineUpThatOpensUnderAHastyFingerFightsOnlyOnceItIsMeant) {
    for (const Mode& mode : modes()) {
        SCOPED_TRACE(mode.type);
        enter(mode);
        const Point button = client.widget("Button_challenge").centre();
        g_manager->cleanAll();
        client.advance(1);
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, button);
        enter(mode);
        EXPECT_EQ(client.tapFast("Button_challenge", 8, .35).sent(), "");
        EXPECT_TRUE(has(client.tapFast("Button_challenge", 4, .5).sent(), mode.request)) << "he has seen it by then";
        g_manager->cleanAll();
        client.sent();
    }
}

TEST_F(FightModes, WithoutABattleEachCanBeChangedAndChallengesAgain) {
    for (const Mode& mode : modes()) {
        SCOPED_TRACE(mode.type);
        enter(mode);
        const std::function<void()> failures[] = {[&] { mode.answer(mode.type, 1009); }, [&] { client.advance(16); },
                                                  [&] {
                                                      PendingRequest::lineLost();
                                                      client.advance(.1);
                                                  }};
        for (const auto& fail : failures) {
            EXPECT_EQ(challenge(), mode.request);
            EXPECT_EQ(client.tap(place(2)).tap("Button_challenge").sent(), "") << "it waits";
            fail();
            client.tap(place(2));
            EXPECT_FALSE(stands(2)) << "the hero can be taken out";
            client.tap("Button_battle").sent();
        }
        g_manager->cleanAll();
        client.sent();
    }
}

TEST_F(FightModes, WhoLeavesBeforeTheAnswerStillSeesTheResult) {
    for (const Mode& mode : modes()) {
        SCOPED_TRACE(mode.type);
        Pretended result(mode.unwatched);
        enter(mode);
        challenge();
        g_closeMoreDlgWithName("UILine", mode.type);
        mode.answer(mode.type, 0);
        ASSERT_TRUE(FightCache->find(mode.type));
        FightCache->find(mode.type)->award = gold;
        waitUntil([&] { return !FightCache->find(mode.type); });
        EXPECT_EQ(result.opened, 1);
        g_manager->cleanAll();
        client.sent();
    }
}

TEST_F(FightModes, BattlesThatAreHandedOverEndInTheirResult) {
    const struct {
        int64_t type;
        bool won;
        const char* result;
    } modes[] = {{2002, true, "UIWin"},
                 {4002, true, "UIGuildWarWin"},
                 {4002, false, "UILose"},
                 {9000, false, "UILose"},
                 {13001, false, "UISupremeFightWin"}};
    Pretended maze("UIMaze");
    for (const auto& mode : modes) {
        Pretended result(mode.result);
        g_openDlgWithName("UIMaze", DlgManager::_view);
        playBattle(record(mode.type, mode.won), {.type = mode.type, .award = gold, .more = {{"bossId", 3}}});
        watchToTheEnd(mode.type);
        EXPECT_EQ(result.opened, 1) << mode.type;
        if (mode.type == FIGHT_TYPE_9000) EXPECT_EQ(result.args["bossId"].toInt(), 3);
        g_manager->cleanAll();
    }
    EXPECT_EQ(client.sent(), "MSG_MAZE_OPEN_REQ");
}

TEST_F(FightModes, AnAnswerIsTakenOnlyByItsSceneAndOnlyWithABattle) {
    open(0);
    open(FIGHT_TYPE_10001);
    open(FIGHT_TYPE_2000);
    victory<tower::MSG_TOWER_CHALLENGE_RESP>()(FIGHT_TYPE_2000, 0);
    EXPECT_TRUE(client.advance(1).shows("ListView_hero")) << "nobody has asked";
    client.tap("Button_challenge");
    victory<tower::MSG_TOWER_CHALLENGE_RESP>()(FIGHT_TYPE_2000, 0);
    client.advance(1);
    EXPECT_TRUE(findLineScene(0)->isEditing() && findLineScene(FIGHT_TYPE_10001)->isEditing());
    EXPECT_FALSE(findLineScene(FIGHT_TYPE_2000)->isEditing());

    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_2000);
    findLineScene(FIGHT_TYPE_10001)->changeFunc();
    client.answer(activity::MSG_ACTIVITY_OPERATION_RESP{}).sent();
    findLineScene(FIGHT_TYPE_10001)->changeFunc();
    EXPECT_TRUE(has(client.sent(), "OPERATION_REQ")) << "without a battle it can be asked for again";
}

TEST_F(FightModes, ThePurgatoryTowerRisesOnlyWithANewFloorAndWeakMonstersFlee) {
    Pretended flight("UITowerRun"), tower("UITowerPurgatory");
    int64_t& cleared = TowerPurgatoryCache->curlayer;
    cleared = 4;
    g_player.lv = globalValue(FLEEING_MONSTERS_LEVEL);
    tower::MSG_TOWER_PURGATORY_CHALLENGE_RESP answer{.data = record(2001), .firstaward = {{.configid = 8002}}};
    answer.data.notes.clear();  // nobody was hurt
    for (const int64_t layer : {4, 5}) {
        open(FIGHT_TYPE_2001, {{"layer", layer}, {"uifrom", "UITowerPurgatory"}});
        client.tap("Button_challenge").answer(answer);
        EXPECT_EQ(cleared, layer);
        EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_2001) || FightCache->find(FIGHT_TYPE_2001));
        EXPECT_EQ(flight.args["award"][0]["isFirst"].toInt(), 1);
    }
    EXPECT_EQ(tower.opened, 1);
}

TEST_F(FightModes, TheFallenStayOutOfAnExpeditionAndThePlaneWar) {
    client.answer(expedition::MSG_EXPEDITION_HERO_LIST_RESP{
        .hero = {{.heroid = 1, .hpper = 0}}});  // the other one has yet to fight
    open(FIGHT_TYPE_14001);
    client.tap("Button_battle");
    EXPECT_EQ(taken(), "2");
    g_manager->cleanAll();

    client.answer(
        expedition::MSG_EXPEDITION_HERO_LIST_RESP{.hero = {{.heroid = 1, .hpper = 0}, {.heroid = 2, .hpper = 5000}}});
    open(FIGHT_TYPE_14001);
    EXPECT_EQ(taken(), "");
    client.tap("Button_battle");
    EXPECT_EQ(taken(), "2");
    EXPECT_EQ(client.tap("ListView_hero[0]").toasts(), g_getStrById(1653 /*这名英雄已经倒下*/));
    EXPECT_EQ(taken(), "2");
    EXPECT_EQ(client.widget("Panel_hero_2/LoadingBar_hp").percent(), 50);
    g_manager->cleanAll();

    const auto hired = std::make_shared<hero::Hero>(*HeroCache->getHeroInfo(2));
    hired->attribute = {{.id = 1, .value = 25}, {.id = 18, .value = 100}};
    PlanewarCache->heroData = {hired};
    open(FIGHT_TYPE_3002, {{"levelData", std::make_shared<planewar::Grid>(planewar::Grid{.location = 12})}});
    EXPECT_EQ(client.widget("ListView_hero[0]/LoadingBar_hp").percent(), 25);
    client.tap("ListView_hero[0]");
    EXPECT_EQ(challenge(), "MSG_PLANEWAR_SELETE_REQ selectpos: 12");
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_3002));
}

TEST_F(FightModes, SeriesGoOnWatchedOrNotAndTheLastBattleDecidesATreasureWar) {
    Pretended league("UIHeroRaceEnd");

    const struct {
        bool watched, second, last;
    } series[] = {{true, false, true}, {false, false, true}, {true, true, false}, {false, true, false}};
    int lost = 0;
    for (const auto& [watched, second, last] : series) {
        open(FIGHT_TYPE_12000, {{"stage", 1}, {"level", 1}});
        client.tap("Button_challenge")
            .answer(treasure::MSG_TREASURE_CHALLENGE_RESP{
                .stage = 1, .level = 1, .datalist = {record(12000), record(12000, second), record(12000, last)}});
        const RunningBattlePtr war = FightCache->find(FIGHT_TYPE_12000);
        if (!watched) g_closeMoreDlgWithName("UILine", FIGHT_TYPE_12000);
        waitUntil([] { return !FightCache->find(FIGHT_TYPE_12000); });
        EXPECT_EQ(war->dataIndex, 3);
        EXPECT_EQ(client.advance(.1).isOpen("UIWarEnd"), last);
        EXPECT_EQ(lose.opened, lost += !last);
        g_manager->cleanAll();
    }

    battle::BattleData second = record(7001);
    second.atk.name = "second";
    playBattle({record(7001), second, record(7001)}, {.type = FIGHT_TYPE_7001});
    waitUntil([&] { return client.text("Text_myname") == "second"; });
    client.advance(.3).tap("Button_skip").advance(60);
    EXPECT_EQ(league.opened, 1);
}

TEST_F(FightModes, TheAllHeroArenaSavesItsTeamsAndFetchesItsSeries) {
    Pretended end("UIAllHeroWin");
    CompetitionCache->score = g_tabSrc<TAB_NationalArena>([](auto& row) { return row.TeamNum == 2; })[0]->u_RankLv[0];
    open(FIGHT_TYPE_10002, {{"line_type", ALL_HERO_LINEUP}, {"fightin", true}});
    EXPECT_FALSE(client.shows("Button_change_3"));
    client.tap("ListView_hero[0]").tap("Button_challenge");
    EXPECT_EQ(client.toasts(), g_getStrById(2846 /*每支队伍至少需要一名英雄*/));
    EXPECT_EQ(client.tap("Button_change_2").tap("ListView_hero[0]").toasts(),
              g_getStrById(2857 /*已在其他队伍中上阵*/));
    const std::string sent = client.tap("Button_battle").tap("Button_challenge").sent();
    EXPECT_TRUE(has(sent, "index: 1") && has(sent, "index: 2") && has(sent, "\nMSG_COMPETITION_CHALLENGE_REQ")) << sent;
    EXPECT_FALSE(has(sent, "MSG_LINEUP_SAVE_REQ"));
    client.answer(competition::MSG_COMPETITION_CHALLENGE_RESP{.returncode = 1009});
    ASSERT_TRUE(stands(2));
    client.tap(place(2));
    EXPECT_FALSE(stands(2)) << "the teams can be changed again";
    EXPECT_TRUE(has(client.tap("Button_battle").tap("Button_challenge").sent(), "COMPETITION_CHALLENGE_REQ"));

    client.answer(competition::MSG_COMPETITION_CHALLENGE_RESP{.data = {record(10002)}, .battleids = {71, 72}});
    waitUntil([&] { return client.sent() == "MSG_PLAYER_PLAY_BACK_REQ battleid: 71"; });
    client.answer(player::MSG_PLAYER_PLAY_BACK_RESP{.data = record(10002)});
    waitUntil([&] { return client.sent() == "MSG_PLAYER_PLAY_BACK_REQ battleid: 72"; });
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_10002);  // while it waits for the record, which FightCache then gets
    client.answer(player::MSG_PLAYER_PLAY_BACK_RESP{.data = record(10002)});
    EXPECT_FALSE(client.isOpen("UIFight"));
    waitUntil([&] { return end.opened == 1; });
}

TEST_F(FightModes, TheAllHeroArenasSeriesEndsWhereItsNextBattleNeverComes) {
    Pretended end("UIAllHeroWin");
    for (const bool watched : {true, false}) {
        CompetitionCache->RivalInfo.info.actor.playerid = 7;
        open(FIGHT_TYPE_10002, {{"line_type", ALL_HERO_LINEUP}, {"fightin", true}});
        client.tap("Button_battle").tap("Button_challenge").sent();
        client.answer(competition::MSG_COMPETITION_CHALLENGE_RESP{.data = {record(10002)}, .battleids = {71, 72}});
        if (!watched) g_closeMoreDlgWithName("UILine", FIGHT_TYPE_10002);
        waitUntil([&] { return client.sent() == "MSG_PLAYER_PLAY_BACK_REQ battleid: 71"; });
        end.opened = 0;
        client.advance(14);
        EXPECT_EQ(end.opened, 0);
        client.advance(3);
        EXPECT_EQ(end.opened, 1) << watched;
        EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_10002) || FightCache->find(FIGHT_TYPE_10002));
        client.answer(player::MSG_PLAYER_PLAY_BACK_RESP{.data = record(10002)}).advance(.3);  // too late
        EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_10002) || FightCache->find(FIGHT_TYPE_10002));
        g_manager->cleanAll();
        client.toasts();
    }
}

TEST_F(FightModes, TheAllHeroArenaSaysSavedOnlyOfAllItsTeams) {
    CompetitionCache->score = g_tabSrc<TAB_NationalArena>([](auto& row) { return row.TeamNum == 2; })[0]->u_RankLv[0];
    for (const std::pair<int64_t, int64_t> codes : {std::pair{0, 0}, {1009, 0}, {0, 1009}}) {
        open(FIGHT_TYPE_10002, {{"line_type", ALL_HERO_LINEUP}, {"linein", true}});
        client.tap("Button_battle").tap("Button_change_2").tap("Button_battle").toasts();
        client.tap("Button_challenge");
        for (const int64_t code : {codes.first, codes.second})
            client.answer(competition::MSG_COMPETITION_SAVELINE_RESP{.returncode = code});
        EXPECT_EQ(has(client.toasts(), g_getStrById(1102 /*阵容已保存*/)), !codes.first && !codes.second);
        g_manager->cleanAll();
    }
}

class TrialScene : public FightModes {
protected:
    Pretended pick{"UIAdventureTrialSelect"}, end{"UIAdventureTrialEnd"};
    const int64_t every = g_tab<TAB_EndlessChose>(1)->ChoseCd;
    const std::string next = "MSG_INFINITETRIAL_CHALLENGE_REQ ctype: 1";

    TrialScene() {
        line(5, {0, 1});
        TrialCache->openData.infinitelist = {{.ctype = 1, .curchapterid = 1, .initchapterid = 1}};
    }

    void fought(int64_t level, bool won) {
        client.answer(infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP{.ctype = 1,
                                                                      .chapterid = level + won,
                                                                      .award = {{.configid = 8001, .count = 5}},
                                                                      .data = record(3001, won)});
    }
};

TEST_F(TrialScene, GoesOnInTheSceneUntilItIsEnded) {
    const auto friends = std::make_shared<hero::Hero>(hero::Hero{.id = 77, .configid = ofTypes({3})[0], .lease = true});
    g_player.lineups[TRIAL_LINEUP].relieferid = 2;  // it was copied with the main line-up
    open(FIGHT_TYPE_3001, {{"line_type", TRIAL_LINEUP}, {"leasehero", friends}});
    client.tap("Button_type_5").tap("ListView_hero[0]");
    const std::string saved = client.tap("Button_challenge").sent();
    EXPECT_TRUE(has(saved, "77") && !has(saved, "relieferid")) << saved;
    EXPECT_EQ(pick.args["isreset"].toInt(), 1);
    g_closeDlgWithName("UIAdventureTrialSelect");

    fought(every - 1, true);
    EXPECT_TRUE(client.advance(1).shows("Panel_adv_reward"));
    waitUntil([&] { return client.sent() == next; });
    fought(every, true);
    EXPECT_EQ(client.text("Text_wave_num"), std::to_string(every));
    waitUntil([&] { return pick.opened == 2; });
    g_closeDlgWithName("UIAdventureTrialSelect");

    client.tap("Button_fight_close").advance(.4).tap("Button_Sure");
    EXPECT_EQ(client.sent(), "MSG_INFINITETRIAL_CANCElCHALLENGE_REQ ctype: 1");
    g_manager->cause.tap = ++g_manager->taps;
    client.open("UIMail");  // before the answer
    client.answer(infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_RESP{.award = {{.configid = 8001, .count = 9}}});
    client.advance(30);
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_3001));
    EXPECT_EQ(end.opened, 1);
}

TEST_F(TrialScene, AnAnswerThatNeverComesEndsNoRun) {
    open(FIGHT_TYPE_3001, {{"line_type", TRIAL_LINEUP}});
    for (int tries = 0; tries < 2; tries++) {
        client.tap("Button_challenge");
        g_closeDlgWithName("UIAdventureTrialSelect");
        client.advance(17).sent();
    }
    EXPECT_EQ(pick.opened, 2) << "he can try again";
    client.tap("Button_challenge");
    g_closeDlgWithName("UIAdventureTrialSelect");
    fought(1, true);
    waitUntil([&] { return client.sent() == next; });
    waitUntil([&] { return !isSceneOpen(FIGHT_TYPE_3001); });
    waitUntil([&] { return client.sent() == next; });
}

TEST_F(TrialScene, GoesOnUnwatchedPicksByChanceAndEndsWithADefeat) {
    fought(1, true);
    waitUntil([&] { return client.sent() == next; });
    EXPECT_EQ(client.advance(10).sent(), "") << "once";
    fought(every, true);
    EXPECT_EQ(client.advance(30).sent(), "") << "a pick is due";
    TrialCache->startNotice();
    const std::string sent = client.advance(61).sent();
    EXPECT_TRUE(has(sent, "CHOSESKILL_REQ") && has(sent, next)) << sent;
    fought(every + 1, false);
    EXPECT_EQ(client.advance(30).sent(), "");
    EXPECT_EQ(end.opened, 1);
}
