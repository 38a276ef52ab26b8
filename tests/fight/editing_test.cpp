#include "cache/ArtifactCache.h"
#include "cache/ContestCache.h"
#include "cache/HeartenCache.h"
#include "cache/PlayerCache.h"
#include "frame/state.h"
#include "kit/side_bar.h"
#include "practice/fight.h"
#include "scene.h"
#include "tables/activity.h"
#include "tables/guide.h"
#include "tables/lineup.h"

using LineEditing = SceneTest;

TEST_F(LineEditing, ANewLineUpIsSavedAndStaysAfterALogin) {
    client.logIn().enterCity();
    const std::vector<int64_t> before = g_player.lineups[MAIN_LINEUP].heroid;
    editLineup(MAIN_LINEUP, "UIMyHeroBag");
    client.advance(.3).sent();
    EXPECT_EQ(client.text("Text_challenge"), g_getStrById(242 /*保存*/));
    EXPECT_FALSE(client.shows("Image_foeline"));
    EXPECT_EQ(client.widget("ListView_sort").cells(), 1);
    const std::string power = client.text("Image_myline/Text_fight_num");

    for (const int slot : {2, 4, 6, 7, 9}) client.tap(place(slot));
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), "0");
    EXPECT_TRUE(has(client.widget("Image_my_camp").picture(), "race_99"));
    EXPECT_TRUE(client.shows("ListView_sort[0]/Image_change_show"));
    client.tap("Button_challenge");
    EXPECT_EQ(client.toasts(), g_getStrById(413 /*请至少上阵一名英雄*/));
    EXPECT_EQ(client.sent(), "");

    client.tap("Button_battle");
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), power);
    client.tap(place(9));
    dragOnto(place(2), place(9));
    client.tap("Button_challenge").advance(.2);
    EXPECT_EQ(client.toasts(), g_getStrById(1102 /*阵容已保存*/));
    EXPECT_FALSE(client.shows("ListView_sort[0]/Image_change_show"));
    EXPECT_TRUE(std::exchange(g_need_change_hook_formation, false));

    client.logInAnew();
    EXPECT_NE(g_player.lineups[MAIN_LINEUP].heroid, before);
    open(0);
    EXPECT_EQ(taken(), "4 6 7 9");
}

TEST_F(LineEditing, AReinforcementCountsInEachPowerOfATeam) {
    practice::Role& role = client.logInVeteran().role();
    lineup::Lineup line = role.lineup(MAIN_LINEUP);
    for (const hero::Hero& hero : role.heroes)
        if (std::find(line.heroid.begin(), line.heroid.end(), hero.id) == line.heroid.end()) line.relieferid = hero.id;
    role.setLineup(line);
    client.logInAnew().enterCity();
    ASSERT_GT(g_player.lineups[MAIN_LINEUP].relieferid, 0);
    editLineup(MAIN_LINEUP, "UIMyHeroBag");
    const std::string power = client.advance(.3).text("Image_myline/Text_fight_num");
    EXPECT_EQ(std::to_string(g_player.fightpower), power);

    const practice::Side side = practice::ownSide(client.session());
    const battle::BattleData battle = practice::fight(client.session(), FIGHT_TYPE_5000, side, side).data;
    EXPECT_EQ(sideBarOf(battle.atk).power, power);
}

TEST_F(LineEditing, TappedHeroesTakeTheSlotsOfTheirTypeThenTheBench) {
    std::vector<int64_t> heroes = ofTypes({1, 1, 1, 1, 1, 1, 1});
    heroes.push_back(heroes[0]);
    own(heroes);
    g_player.lv = 35;
    open(0);
    const auto cellOf = [&](int64_t id) {  // the list is sorted by camp first
        Pretended details("UISpaceHeroMessage");
        for (int i = 0; i < 8; i++) {
            const std::string cell = "ListView_hero[" + std::to_string(i) + "]";
            client.hold(cell, 1.1);
            g_closeDlgWithName("UISpaceHeroMessage");
            if (details.args["heroData"].to<hero::Hero>()->id == id) return cell;
        }
        return std::string();
    };
    client.tap("Panel_help_me_hero");
    EXPECT_EQ(client.toasts(), g_getStrById(2431 /*可拖入一名英雄作为援军*/));
    const char* grids[] = {"4", "4 6", "2 4 6", "2 4 6 7", "2 4 6 7 9", "2 4 6 7 9"};
    for (int64_t id = 1; id <= 6; id++) {
        client.tap(cellOf(id));
        EXPECT_EQ(taken(), grids[id - 1]);
    }
    client.tap(cellOf(7));
    EXPECT_EQ(client.toasts(), g_getStrById(482 /*没有空余的位置了*/));
    client.tap(cellOf(8));
    EXPECT_EQ(client.toasts(), g_getStrById(335 /*阵容中已有相同的英雄*/));

    dragOnto(place(4), place(5));  // the formation has no place 5
    dragOnto(place(2), "Panel_help_me_hero");
    client.tap(cellOf(5)).tap("Button_challenge");
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), "1600");
    EXPECT_EQ(client.sent(), "MSG_LINEUP_SAVE_REQ lineuptype: 1 formationid: 1" + grid({0, 6, 0, 1, 0, 2, 4, 0, 0}) +
                                 " relieferid: 3");
}

TEST_F(LineEditing, OneKeyAndFormationsPlaceByType) {
    std::vector<int64_t> heroes = ofTypes({2, 1, 4, 2, 3, 1});  // the weakest, then E, D, C, B, A
    heroes.insert(heroes.begin(), heroes.back());               // and a weaker twin of A
    own(heroes);
    g_player.lv = 49;
    open(0);
    const auto saved = [&] { return client.tap("Button_challenge").sent(); };
    client.tap("Button_battle");
    EXPECT_TRUE(has(saved(), grid({0, 6, 0, 7, 0, 3, 5, 0, 4})));

    client.tap("Button_formation").advance(.4).tap("ListView_array[4]");
    EXPECT_EQ(client.toasts(), g_getStrById(7 /*%s级开启*/, {50}));
    EXPECT_TRUE(client.shows("ListView_array[0]/Image_select"));
    g_player.lv = 50;
    client.tap("ListView_array[4]").tap("Button_Sure");
    EXPECT_TRUE(has(saved(), "formationid: 5" + grid({6, 0, 7, 0, 3, 0, 5, 0, 4})));
    EXPECT_EQ(client.text("Text_formation"), "神道阵");

    dragOnto(place(3), "Panel_help_me_hero");
    client.tap("Button_battle");
    const std::string benched = saved();
    EXPECT_TRUE(has(benched, "relieferid: 7"));
    EXPECT_FALSE(has(benched, " heroid: 7")) << "the reinforcement already fights";
}

TEST_F(LineEditing, TabsFollowLevelOpenerAndReview) {
    const struct {
        int64_t level, type;
        bool review;
        int tabs;
    } cases[] = {{7, 1, false, 1}, {8, 1, false, 3},   {60, 1, false, 4}, {80, 1, false, 7},
                 {80, 1, true, 3}, {80, 11, false, 1}, {80, 20, false, 0}};
    g_player.svropenday = 15;
    for (const auto& one : cases) {
        g_player.lv = one.level;
        g_is_ios_check = one.review;
        open(0, {{"line_type", one.type}});
        EXPECT_EQ(client.widget("ListView_sort").cells(), one.tabs) << one.level << " " << one.type;
        g_manager->cleanAll();
    }
}

TEST_F(LineEditing, ATabThatOpensMeanwhileLeavesTheEditedOneItsOwn) {
    own(ofTypes({1, 2}));
    line(MAIN_LINEUP, {1, 2});
    g_player.lv = 80;
    editLineup(MAIN_LINEUP, "UIMyHeroBag");
    client.advance(.3).tap("ListView_sort[5]").tap(place(1));
    const std::string edited = client.text("ListView_sort[5]/Text_sort");
    g_player.svropenday = 15;  // from this day on the contest has a tab in front of this one
    client.answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {g_player.lineups[MAIN_LINEUP]}});
    ASSERT_EQ(client.widget("ListView_sort").cells(), 7);
    EXPECT_EQ(client.text("ListView_sort[6]/Text_sort"), edited);
    EXPECT_EQ(taken(), "2");
    EXPECT_EQ((client.tap("ListView_sort[5]"), taken()), "1 2");
}

TEST_F(LineEditing, LeavingAsksAndStopsAtAnEmptyTab) {
    own(ofTypes({1, 2}));
    line(1, {0, 1});
    line(6, {0, 2});
    g_player.lv = 8;
    g_openDlgWithName("UIMyHeroBag", DlgManager::_ui).hide();
    editLineup(MAIN_LINEUP, "UIMyHeroBag");
    client.advance(.3).tap("Button_battle").tap("ListView_sort[1]").tap(place(2)).tap("ListView_sort[0]");
    client.tap("Button_back").advance(.4).tap("Button_Sure").advance(.4);
    EXPECT_EQ(client.sent(), "MSG_LINEUP_SAVE_REQ lineuptype: 1 formationid: 1" + grid({0, 1, 0, 2, 0, 0, 0, 0, 0}));
    EXPECT_EQ(client.toasts(), g_getStrById(413 /*请至少上阵一名英雄*/));
    EXPECT_FALSE(client.widget("ListView_sort[1]").bright());
    client.answer(lineup::MSG_LINEUP_SAVE_RESP{}).sent();
    EXPECT_EQ(client.toasts(), g_getStrById(1028 /*%s阵容已保存*/, {g_getStrById(309 /*主线*/)}));

    client.tap("Button_back").advance(.4).tap("Button_Close");
    EXPECT_FALSE(isSceneOpen(0));
    EXPECT_EQ(client.sent(), "");
    EXPECT_TRUE(g_manager->find("UIMyHeroBag")->root().visible());

    editLineup(SUPREME_FINAL_LINEUP);  // has no tab
    client.advance(.3).tap(place(2)).tap("Button_back").advance(.4);
    EXPECT_TRUE(client.isOpen("UISureAgain"));
}

TEST_F(LineEditing, ADefenceReturnsToItsModeAndSaysSavedOnlyWhenItIs) {
    own(ofTypes({1}));
    line(6, {0, 1});
    Pretended arena("UIArena");
    for (const int64_t code : {1009, 0}) {
        editLineup(ARENA_LINEUP, "UIArena", 2);
        client.advance(.4).tap("Button_challenge");
        EXPECT_FALSE(isSceneOpen(0));
        EXPECT_EQ(arena.args["selectPage"].toInt(), 2);
        client.answer(lineup::MSG_LINEUP_SAVE_RESP{.returncode = code});
        EXPECT_EQ(has(client.toasts(), g_getStrById(1102 /*阵容已保存*/)), code == 0);
    }
}

TEST_F(LineEditing, WhoComesBackBeforeTheAnswerFindsWhatHeHasSaved) {
    own(ofTypes({1, 2}));
    line(ARENA_LINEUP, {1, 2});
    const lineup::Lineup before = g_player.lineups[ARENA_LINEUP];
    for (const int64_t code : {1012, 0}) {
        editLineup(ARENA_LINEUP);
        client.advance(.4).tap(place(1)).tap("Button_challenge");
        ASSERT_FALSE(isSceneOpen(0));
        editLineup(ARENA_LINEUP);
        client.advance(.4);
        EXPECT_EQ(taken(), "2");
        client.answer(lineup::MSG_LINEUP_SAVE_RESP{.returncode = code});
        client.answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {code ? before : g_player.lineups[ARENA_LINEUP]}});
        EXPECT_EQ(taken(), code ? "1 2" : "2");
        g_closeMoreDlgWithName("UILine", 0);
    }
}

TEST_F(LineEditing, AMarchingContestAsksBeforeItSaves) {
    own(ofTypes({1}));
    line(17, {0, 1});
    ContestCache->info.stage = 5;
    editLineup(CONTEST_LINEUP);
    EXPECT_EQ(client.advance(.3).tap("Button_challenge").advance(.4).sent(), "");
    EXPECT_TRUE(has(client.tap("Button_Sure").sent(), "lineuptype: 17"));
    EXPECT_FALSE(isSceneOpen(0));
}

TEST_F(LineEditing, BeforeABattleTheListAnswerReplacesWhatIsShown) {
    own(ofTypes({1, 2}));
    line(1, {0, 1, 0, 99});  // one of them has been sold
    open(FIGHT_TYPE_100);
    EXPECT_EQ(taken(), "2");
    lineup::Lineup listed = PlayerState::getEmptyLine(1);
    listed.heroid[8] = 2;
    client.answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {listed}});
    EXPECT_EQ(taken(), "9");
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), "200");
}

TEST_F(LineEditing, ArtifactAndSupporterAreChosenInTheirPopups) {
    own(ofTypes({1}));
    line(1, {0, 1});
    ArtifactCache->artifact = {{.configid = 1}};
    HeartenCache->hearten[2] = {.configid = 2};
    Pretended artifacts("UIMagicChange"), supporters("UISupportLine");
    open(0);
    client.tap("Panel_artifact_my").tap("Panel_support");
    findLineScene(artifacts.args["uiline"].toInt(-1))->setTempLineupWeapon(1);
    findLineScene(supporters.args["lineroot"].toInt(-1))->setTempLineupHearten(2);
    EXPECT_TRUE(client.advance(0).shows("ListView_sort[0]/Image_change_show"));
    EXPECT_FALSE(client.shows("Image_add_artfact"));
    EXPECT_TRUE(has(client.tap("Button_challenge").sent(), "weaponid: 1 heartenid: 2"));
}

TEST_F(LineEditing, TheDotOfAMissingArtifactFollowsTheTab) {
    own(ofTypes({1}));
    line(MAIN_LINEUP, {1});
    line(ARENA_LINEUP, {1});
    g_player.lineups[MAIN_LINEUP].weaponid = 1;
    g_player.lv = 8;
    editLineup(MAIN_LINEUP, "UIMyHeroBag");
    const auto marked = [&] { return client.advance(.3).widget("Panel_artifact_my").dot().on; };
    EXPECT_FALSE(marked());
    client.tap("ListView_sort[1]");
    EXPECT_TRUE(marked());
    client.tap("ListView_sort[0]");
    EXPECT_FALSE(marked());
}

TEST_F(LineEditing, AnArtifactForAnEmptyLineUpWaitsForItsHeroes) {
    client.logInVeteran().enterCity();
    open(FIGHT_TYPE_1001, {{"line_type", MAIN_LINEUP}});
    for (int slot = 1; slot <= 9; slot++)
        if (stands(slot)) client.tap(place(slot));
    client.sent();
    client.tap("Panel_artifact_my").advance(.5);
    const int row = client.shows("ListView_magic[0]/Button_equip_1") ? 0 : 1;
    client.tap(Words{"ListView_magic[", row, "]/Button_equip_", row + 1}.text).advance(.5);
    EXPECT_FALSE(has(client.sent(), "MSG_LINEUP_SAVE_REQ"));
    EXPECT_FALSE(client.shows("Image_add_artfact"));
    client.tap("Button_battle").tap("Button_challenge");
    EXPECT_TRUE(has(client.sent(), "weaponid: "));
}

TEST_F(LineEditing, TheStrongGuideCannotTakeAHeroOut) {
    own(ofTypes({1}));
    line(1, {0, 1});
    Pretended guide("UIGuildTask");
    open(0);
    constexpr int64_t STEP = 1004;  // a guide step in this scene
    g_learn_id = STEP;
    g_player.lv = 1;
    g_openDlgWithName("UIGuildTask");
    client.hold("ListView_hero[0]", 1.2);
    EXPECT_EQ(taken(), "2");
    EXPECT_EQ(g_learn_id, STEP + 1);
}

TEST_F(LineEditing, AGuideFindsItsHeroFarDownTheList) {
    TAB_Guide& step = const_cast<TAB_Guide&>(g_tabSrc<TAB_Guide>()[0]);  // for this test it names a hero
    const List script = std::exchange(step.u_ExecuteScript, g_tabSrc<TAB_Trial>()[0].u_Recommend);
    const int64_t wanted = step.u_ExecuteScript[0];
    const auto isAlike = [=](const TAB_Hero& row) {
        const auto own = g_tab<TAB_Hero>(wanted);
        return row.id != wanted && row.HeroRace == own->HeroRace && row.InitialStar >= own->InitialStar;
    };
    const int64_t other = g_tabSrc<TAB_Hero>(isAlike).at(0)->id;
    std::vector<int64_t> heroes(60, other);
    heroes[0] = wanted;  // the weakest
    own(heroes);
    open(0);
    g_learn_id = step.id;
    const Node* cell = findLineScene(0)->getHeroNode();
    EXPECT_TRUE(cell && cell == client.widget("ListView_hero").cell(59));
    g_learn_id = 0;
    step.u_ExecuteScript = script;
}

TEST_F(LineEditing, CampsFilterTheListAndExplainTheirBonus) {
    std::vector<int64_t> heroes;
    for (const int64_t camp : {1, 1, 1, 2, 2})
        for (const TAB_Hero& row : g_tabSrc<TAB_Hero>())
            if (row.HeroRace == camp && !std::count(heroes.begin(), heroes.end(), row.id)) {
                heroes.push_back(row.id);
                break;
            }
    own(heroes);
    open(0);
    EXPECT_EQ(client.tap("Button_type_2").widget("ListView_hero").cells(), 2);
    client.tap("Button_battle");
    EXPECT_TRUE(has(client.widget("Image_my_camp").picture(), "race_22"));
    EXPECT_EQ(client.text("Text_line_title_1") + client.text("Text_line_title_2"), "32");
    client.tap("Image_myline").advance(.3);
    EXPECT_EQ(client.text("Text_totalbonus"), g_getStrById(230 /*阵容加成：*/) + "生命+18%攻击+13%");
    EXPECT_TRUE(client.shows("ListView_activate_att[1]/Image_activate"));
    EXPECT_FALSE(client.shows("ListView_activate_att[2]/Image_activate"));
}

TEST_F(LineEditing, OnATallPhoneTheSheetIsHigherOnlyForMoreHeroes) {
    const auto sheetOn = [this](float screen) {
        client.stage().setSize({720, screen});
        return client.advance(.1).widget("Panel_edit").size().height;
    };
    const std::vector<int64_t> one = ofTypes({1});
    own(std::vector<int64_t>(7, one[0]));
    open(0);
    const float high = sheetOn(1280);
    EXPECT_EQ(sheetOn(1600), high);
    own(std::vector<int64_t>(50, one[0]));
    EXPECT_EQ(sheetOn(1500), high + 110);
}

TEST_F(LineEditing, NoLineUpIsEditedFromNothing) {
    own(ofTypes({1, 2, 4}));
    line(MAIN_LINEUP, {1, 0, 2, 0, 3});
    for (int64_t type = MAIN_LINEUP; type <= EXPEDITION_LINEUP; type++) {
        editLineup(type);
        EXPECT_EQ(client.advance(.3).sent(), "");
        EXPECT_EQ(taken(), "1 3 5") << type;
        g_manager->findMore("UILine", 0)->closeUI();
        EXPECT_FALSE(client.isOpen("UISureAgain")) << type << ": nothing has been changed";
        client.advance(.3);
    }
    g_player.lv = 8;
    editLineup(MAIN_LINEUP, "UIMyHeroBag");  // a defence that was never edited follows the main line-up
    client.advance(.3).tap(place(5)).tap("Button_challenge").sent();
    lineup::Lineup saved = PlayerState::getEmptyLine(MAIN_LINEUP);
    saved.heroid = {1, 0, 2};
    client.answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {saved}}).tap("ListView_sort[1]");
    EXPECT_EQ(taken(), "1 3");
    g_manager->findMore("UILine", 0)->closeUI();
    EXPECT_FALSE(client.isOpen("UISureAgain"));

    editLineup(LEAGUE_LINEUP);
    client.advance(.3).tap(place(3)).tap("Button_challenge");
    EXPECT_EQ(client.sent(), "MSG_LINEUP_SAVE_REQ lineuptype: 15 formationid: 1" + grid({1, 0, 0, 0, 0, 0, 0, 0, 0}));
    line(SUPREME_LINEUP, {0, 0, 0, 2});
    open(FIGHT_TYPE_13002, {{"line_type", SUPREME_PEAK_LINEUP}});
    EXPECT_EQ(taken(), "4") << "the peak goes on with the team of the rank matches";
}

TEST_F(LineEditing, WhatIsBeingSavedIsNoChangeUnlessItIsRefused) {
    own(ofTypes({1, 2}));
    line(MAIN_LINEUP, {1, 2});
    for (const int64_t code : {0, 1012}) {
        editLineup(MAIN_LINEUP, "UIMyHeroBag");
        client.advance(.3)
            .tap(place(1))
            .tap("Button_challenge")
            .answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {g_player.lineups[MAIN_LINEUP]}});  // asked for before
        EXPECT_EQ(taken(), "2");
        if (code) client.answer(lineup::MSG_LINEUP_SAVE_RESP{.returncode = code});
        g_manager->findMore("UILine", 0)->closeUI();
        EXPECT_EQ(client.isOpen("UISureAgain"), code != 0);
        if (!code) client.answer(lineup::MSG_LINEUP_SAVE_RESP{});
        EXPECT_EQ(g_player.lineups[MAIN_LINEUP].heroid[0], code ? 1 : 0) << "the list is yet to come";
        line(MAIN_LINEUP, {1, 2});
    }
}

TEST_F(LineEditing, AModeBeginsWithACopyOfTheMainLineUp) {
    line(1, {0, 4});
    line(4, {7});
    seedLineup(GUILD_COPY_LINEUP);
    seedLineup(TOWER_LINEUP);
    EXPECT_EQ(client.sent(), "MSG_LINEUP_SAVE_REQ lineuptype: 2 formationid: 1" + grid({0, 4, 0, 0, 0, 0, 0, 0, 0}));
}

struct MarloScene : SceneTest {
    MarloScene() : SceneTest("marlo") {}
};

TEST_F(MarloScene, HidesTheMainBarWhileEditingAndTellsNoStory) {
    Pretended story("UIGuideFirst");
    client.logIn().enterCity();
    open(FIGHT_TYPE_1001);
    const Node& bar = g_manager->find("UIMainHome")->root();
    EXPECT_FALSE(bar.visible());
    EXPECT_EQ(client.tap(place(2)).text("Text_lineon_num"), g_getStrById(2392 /*上阵：%s*/, {"4/5"}));
    client.tap("Button_challenge").advance(1.7);
    EXPECT_TRUE(bar.visible());
    EXPECT_NEAR(client.widget("Image_fight_down_1").position().x, -2180. / 12 * 2, 30);
    watchToTheEnd(FIGHT_TYPE_1001);
    EXPECT_EQ(story.opened, 0);
}
