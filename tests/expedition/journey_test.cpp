#include <set>

#include "../fight/as_edited.h"
#include "cache/ExpeditionCache.h"
#include "cache/FightCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "practice/world.h"
#include "tables/fight.h"

using namespace expedition;

namespace {
// The blocks of the first map.
enum : int64_t {
    LAST_CHEST = 10,
    GUARDIAN = 11,
    BEYOND = 23,
    WAY_BACK = 24,
    ROADBLOCK = 28,
    CIRCLE = 38,
    THIRD_FOE = 44,
    LEVER = 50,
    SPRING = 58,
    FIRST_FOE = 60,
    CAMP = 62,
    GLADE = 68,
    SIGNET = 76,
    THICKET = 77,
    START = 85,
    CHEST = 87
};

bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

class Expedition : public testing::Test {
protected:
    Client client;

    void tap(const Words& widget) { client.tap(widget.text).advance(.6); }
    Node& land(int64_t id) { return client.widget(Words{"Panel_land_", id}.text); }

    void touch(int64_t id) {
        Node& view = client.widget("ScrollView_1");
        const Point at = land(id).position();
        const Size all = view["Panel_map"].size();
        view.scrollTo(Point{100 * at.x / all.width, 100 - 100 * at.y / all.height});
        client.advance(.1).tap(Words{"Panel_land_", id, "/Panel_middle"}.text).advance(.1);
    }

    void touchHead(int64_t id) {  // the head, which covers the block behind it
        Node& body = land(id)["Panel_body"];
        const Point head = body.toStage({body.size().width / 2, body.size().height * .8f});
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, head);
        client.advance(.1);
    }

    void walkTo(int64_t id) {
        touch(id);
        arrive();
    }

    void arrive() {
        for (Point before; !isFigureAt(before); client.advance(.3)) before = figure();
        client.advance(.3);
    }

    Point figure() { return client.widget("Panel_map/Panel_role").position(); }
    bool isFigureAt(Point place) { return figure().x == place.x && figure().y == place.y; }
    bool standsOn(int64_t id) { return ExpeditionCache->stand == id && isFigureAt(land(id).position()); }

    int hearStory() {
        int lines = 0;
        for (; client.isOpen("UIExpedGuide") && lines < 9; lines++) tap("Panel_touch_2");
        return lines;
    }

    void openList() {
        client.enterCity();
        g_closeDlgWithName("UISureAgain");
        tap("Button_btn_func9");
        EXPECT_TRUE(client.widget("Button_Expedition").dot().on);
        tap("Button_Expedition");
        EXPECT_FALSE(client.widget("Button_Expedition").dot().on);
    }

    void setOut() {
        client.logInVeteran().open("UIExpedCity", {{"levelid", 1}}).advance(.6);
        tap("Button_go");
        hearStory();
    }

    void passSignet() {
        walkTo(SIGNET);
        hearStory();
    }

    void watchBattle() {
        ASSERT_TRUE(isSceneOpen(FIGHT_TYPE_14001));
        for (int second = 0; second < 600 && FightCache->find(FIGHT_TYPE_14001); second++) client.advance(1);
        client.advance(1);
    }

    void pickBuff(int64_t id) {
        tap("Button_sure");
        walkTo(id);
        tap("ListView_commodity[0]/Button_choose");
    }

    void beat(int64_t id) {  // skipping the battle
        walkTo(id);
        tap("Button_fight");
        pickBuff(id);
    }

    int64_t healthLost() {
        tap("Button_hero");
        tap("Panel_touch");
        int64_t lost = 0;
        for (const ExpeditionHeroHp& one : ExpeditionCache->hero) lost += FULL_HEALTH - one.hpper;
        return lost;
    }
};
}  // namespace

TEST_F(Expedition, FromTheCityToTheLastChest) {
    client.logInVeteran();
    openList();
    tap("ListView_city[1]");
    EXPECT_TRUE(has(client.toasts(), "401"));
    tap("ListView_city[0]");
    EXPECT_EQ(client.text("Text_num"), "0/6");
    tap("Button_box");
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), g_tab<TAB_Item>(1701101)->s_Name);
    tap("Button_Sure");
    tap("Button_go");
    EXPECT_EQ(hearStory(), 1);

    walkTo(THICKET);
    walkTo(LEVER);
    EXPECT_EQ(client.toasts(), "此路不通\n现在还不能过去");
    walkTo(FIRST_FOE);  // the signet is in the way
    EXPECT_TRUE(standsOn(SIGNET) && client.shows("Panel_add") && !client.isOpen("UIExpedFight"));
    EXPECT_TRUE(has(client.toasts(), "累计50%"));
    EXPECT_EQ(hearStory(), 1);

    touchHead(FIRST_FOE);
    arrive();
    tap("CheckBox_1");
    tap("Button_fight");
    watchBattle();
    pickBuff(FIRST_FOE);
    EXPECT_EQ(client.toasts(), g_getStrById(3185 /*已获得祝福*/));
    tap("Button_box");
    EXPECT_EQ(client.widget("ListView_commodity").cells(), 1);
    tap("Panel_touch");
    const int64_t wounds = healthLost();
    EXPECT_GT(wounds, 0);
    walkTo(SPRING);
    tap("Button_challenge");
    EXPECT_LT(healthLost(), wounds);
    walkTo(LEVER);
    tap("Button_challenge");
    EXPECT_EQ(hearStory(), 1);
    EXPECT_FALSE(land(ROADBLOCK)["Image_prop"].visible());

    walkTo(CAMP);
    tap("ListView_reward[2]/Button_choose");
    const int64_t lent = ExpeditionCache->assistance.at(2).hero->id;
    walkTo(THIRD_FOE);
    lineup::Lineup line = g_player.lineups[EXPEDITION_LINEUP];
    *std::find_if(line.heroid.rbegin(), line.heroid.rend(), [](int64_t id) { return id > 0; }) = lent;
    saveLineup(line);
    tap("Button_team");
    fightAsEdited(client, FIGHT_TYPE_14001);
    client.advance(1);
    pickBuff(THIRD_FOE);
    EXPECT_TRUE(holds(client.role().lineup(EXPEDITION_LINEUP), lent));
    EXPECT_FALSE(HeroCache->getHeroInfo(lent));
    walkTo(CIRCLE);
    EXPECT_TRUE(standsOn(BEYOND));

    const int64_t lost = healthLost();
    client.logInAnew();
    openList();
    EXPECT_TRUE(client.shows("ListView_city[0]/Image_fighting"));
    tap("ListView_city[0]");
    tap("Button_goon");
    EXPECT_TRUE(standsOn(BEYOND) && !client.isOpen("UIExpedGuide"));
    EXPECT_EQ(healthLost(), lost);

    walkTo(WAY_BACK);
    beat(GUARDIAN);
    const int64_t cards = client.role().held(1701101);
    walkTo(LAST_CHEST);
    EXPECT_EQ(client.role().held(1701101), cards + 1);
    ASSERT_TRUE(client.isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    tap("Button_menu");
    EXPECT_EQ(client.text("Text_num"), "1/6");
    tap("Button_back");
    tap("Button_Sure");
    EXPECT_TRUE(client.isOpen("UIExpedList") && !client.isOpen("UIExpedition"));
    tap("ListView_city[0]");
    tap("Button_go");
    EXPECT_EQ(hearStory(), 1);
    EXPECT_TRUE(standsOn(START) && !ExpeditionCache->isOpened(FIRST_FOE) && ExpeditionCache->isOpened(LAST_CHEST));
}

TEST_F(Expedition, TheNextStepsAreOutlinedWhereverHeStands) {
    const auto outlined = [this] {
        std::set<int64_t> lands;
        for (const auto& tile : client.widget("Panel_map").role("tiles")->children)
            for (int64_t id = 1; tile->name == "Image_step" && tile->visible() && id <= 96; id++)
                if (Node* const here = client.widget("Panel_map").find(Words{"Panel_land_", id}.text))
                    if (here->position().x == tile->position().x && here->position().y == tile->position().y)
                        lands.insert(id);
        return lands;
    };
    setOut();
    EXPECT_EQ(outlined(), (std::set<int64_t>{76, 84, 86}));  // what lies around him besides woods and crags
    touch(86);
    client.advance(.1);
    EXPECT_EQ(outlined(), std::set<int64_t>());
    arrive();
    EXPECT_EQ(outlined(), (std::set<int64_t>{78, START, CHEST}));
}

TEST_F(Expedition, OnlyTheLastBlockIsReportedAndARefusedOneIsLeft) {
    setOut();
    passSignet();
    client.sent();
    touch(CHEST);
    walkTo(GLADE);  // during the walk
    EXPECT_EQ(client.sent(), "MSG_EXPEDITION_STAND_REQ blockid: 86\nMSG_EXPEDITION_CLICK_REQ blockid: 87");
    g_closeDlgWithName("UIReward");
    client.world().answer(MSG_EXPEDITION_STAND_RESP{.returncode = 4401});
    walkTo(GLADE);
    EXPECT_TRUE(standsOn(86));
}

TEST_F(Expedition, ATapWhileTheServerIsStillAskedLeadsToTheNextWalk) {
    setOut();
    client.answersAfter(3);
    walkTo(86);
    touch(START);
    EXPECT_NE(ExpeditionCache->stand, 86);
    client.advance(3);
    arrive();
    client.advance(3);
    EXPECT_TRUE(standsOn(START));
}

TEST_F(Expedition, WhoTapsOnTakesNoHeroThatHeHasNotSeen) {
    setOut();
    passSignet();
    beat(FIRST_FOE);
    walkTo(CAMP);
    const std::string choice = "ListView_reward[1]/Button_choose";
    const Point there = client.widget(choice).centre();
    const auto touchThere = [&] {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, there);
    };
    g_manager->cleanAll();
    client.advance(1).answersAfter(.1);
    touchThere();
    client.open("UIExpedSelectHero", {{"blockid", CAMP}}).advance(.5).sent();
    ASSERT_TRUE(client.shows(choice));
    touchThere();
    EXPECT_EQ(client.advance(.2).sent(), "");
    EXPECT_TRUE(has(client.tap(choice).advance(.2).sent(), "MSG_EXPEDITION_SELECT_REQ"));
}

TEST_F(Expedition, RefusalsShowNoSuccessAndLeaveNoHiddenPopup) {
    setOut();
    passSignet();
    client.toasts();
    client.answer(MSG_EXPEDITION_BLOCK_RESP{.block = {{.blockid = CHEST, .opened = 1}}});
    EXPECT_EQ(client.toasts(), "");  // nothing more about the signet

    client.open("UIExpedUseBuild", {{"block", {{"blockid", SPRING}, {"type", 2}}}}).advance(.6);
    tap("Button_challenge");  // from afar
    EXPECT_EQ(client.toasts(), "现在还到不了那里");
    client.world().answer(MSG_EXPEDITION_BUFFER_LIST_RESP{.returncode = 4401});
    tap("Button_box");
    EXPECT_FALSE(client.isOpen("UIExpedMonsterBox"));

    client.world().answer(MSG_EXPEDITION_RESET_LEVEL_RESP{.returncode = 4401});
    tap("Button_menu");
    tap("Button_back");
    tap("Button_Sure");
    EXPECT_FALSE(has(client.toasts(), g_getStrById(3216 /*地图已重置*/)));
    EXPECT_TRUE(client.isOpen("UIExpedCity") && ExpeditionCache->levelid == 1);
}

TEST_F(Expedition, AnotherLevelOpensOnceTheFirstIsReset) {
    setOut();
    client.role().player.levelid = 516;
    tap("Button_back");
    tap("ListView_city[5]");
    tap("Button_go");
    client.sent();
    tap("Button_Sure");
    EXPECT_TRUE(has(client.sent(), "RESET_LEVEL_REQ levelid: 1\nMSG_EXPEDITION_ENTER_REQ levelid: 6"));
    EXPECT_EQ(client.text("Text_city"), g_tab<TAB_ExpeditionLevel>(6)->s_Name);
    tap("Panel_touch_2");
    EXPECT_EQ(client.text("ListView_history[0]/Text_guide_des"), g_tab<TAB_ExpeditionStory>(10)->s_Story);
    EXPECT_EQ(hearStory(), 1);
}

TEST_F(Expedition, AMonstersReturnIsToldOnceTheBattleSceneHasClosed) {
    client.logInVeteran().role().player.levelid = 516;
    client.advance(0).logInAnew().open("UIExpedCity", {{"levelid", 6}}).advance(.6);
    tap("Button_go");
    hearStory();
    const Board board = Board::ofLevel(6);
    const auto revives = [](const Block& block) { return block.kind() == Kind::RevivalMonster; };
    const int64_t monster = std::find_if(board.blocks.begin(), board.blocks.end(), revives)->blockid;
    client.answer(MSG_EXPEDITION_UPDATE_STAND_RESP{.blockid = monster - 1});
    for (const int lines : {1, 0}) {  // its story only the first time
        walkTo(monster);
        tap("Button_team");
        client.toasts();
        client.answer(MSG_EXPEDITION_BLOCK_RESP{.block = {{.blockid = monster}}}).advance(.2);
        EXPECT_TRUE(client.toasts().empty() && !client.isOpen("UIExpedGuide"));
        g_closeMoreDlgWithName("UILine", FIGHT_TYPE_14001);
        EXPECT_EQ(client.advance(.2).toasts(), g_getStrById(3203 /*前方的怪物又回来了*/));
        EXPECT_EQ(hearStory(), lines);
    }
}

TEST_F(Expedition, ContinueResumesABattleThatWasLeft) {
    setOut();
    passSignet();
    walkTo(FIRST_FOE);
    tap("CheckBox_1");
    tap("Button_fight");
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_14001);
    client.advance(.2);
    walkTo(FIRST_FOE);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_14001)) << "what its victory offers waits for its end";
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_14001);
    client.advance(.2);
    tap("Button_back");
    tap("ListView_city[0]");
    tap("Button_goon");
    watchBattle();
    EXPECT_TRUE(client.isOpen("UIExpedWin") && client.isOpen("UIExpedition"));
    EXPECT_NE(client.text("UIExpedWin/Text_fight_fun"), "");
}

TEST_F(Expedition, TheLastMagicCircleOfAColourTellsItsStory) {
    client.logInVeteran().role().player.levelid = 516;
    client.advance(0).logInAnew().open("UIExpedCity", {{"levelid", 3}}).advance(.6);
    tap("Button_go");
    hearStory();
    std::vector<int> lines;
    for (const Block& block : Board::ofLevel(3).blocks) {
        if (block.kind() != Kind::MagicCircle || block.event()->SubType != 1) continue;
        client.answer(MSG_EXPEDITION_UPDATE_STAND_RESP{.blockid = block.blockid});
        walkTo(block.blockid);
        ASSERT_TRUE(client.isOpen("UIExpedUseBuild")) << block.blockid;
        g_closeDlgWithName("UIExpedUseBuild");
        client.answer(MSG_EXPEDITION_BLOCK_RESP{.block = {{.blockid = block.blockid, .opened = 1}}}).advance(.6);
        lines.push_back(hearStory());
    }
    ASSERT_GT(lines.size(), 1u);
    EXPECT_GT(lines.back(), 0);
    EXPECT_EQ(std::count(lines.begin(), lines.end(), 0), int(lines.size()) - 1);
}

TEST_F(Expedition, TheSpringIsLeftForLaterWhileNobodyIsHurt) {
    setOut();
    passSignet();
    beat(FIRST_FOE);
    EXPECT_GT(healthLost(), 0);
    for (const ExpeditionHeroHp& one : std::vector(ExpeditionCache->hero))
        if (one.hpper < FULL_HEALTH) client.role().remove(one.heroid);
    walkTo(SPRING);
    tap("Button_challenge");
    EXPECT_FALSE(ExpeditionCache->isOpened(SPRING));
}
