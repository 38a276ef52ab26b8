// The town: how it moves, what is open in it, and what its bars do.
#include "tables/city.h"

#include <chrono>
#include <mutex>
#include <thread>
#include <utility>

#include "app/city/gates.h"
#include "app/city/town.h"
#include "battle/make_battle.h"
#include "cache/ActivityCache.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "client.h"
#include "frame/durations.h"
#include "frame/game_user_default.h"
#include "kit/jump.h"
#include "platform/clips/clip_player.h"
#include "platform/gl/renderer.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"
#include "practice/role.h"
#include "practice/world.h"
#include "pretend.h"
#include "proto/chat.h"
#include "tables/fight.h"

namespace {
std::string rounded(const Layers& layers) {
    std::string all;
    char text[20];
    for (double x : layers) {
        snprintf(text, sizeof text, "%.2f ", x);
        all += text;
    }
    return all;
}

struct TownTest : testing::Test {
    Client client;
    const Town town{*g_tab<TAB_CityMove>(1)};
    TownDrag drag{town};
    Layers at = town.middle();

    TownDrag::Move follow(double x) {
        const TownDrag::Move move = drag.moved(at, x);
        for (size_t i = 0; i < 6; i++) at[i] += move.by[i];
        return move;
    }
};

TEST_F(TownTest, MovesEachLayerAtItsRateBehindADeadZone) {
    drag.pressed(100);
    EXPECT_EQ(rounded(follow(109).by), "0.00 0.00 0.00 0.00 0.00 0.00 ");
    EXPECT_EQ(rounded(follow(112).by), "14.40 15.84 14.26 11.40 8.55 5.56 ");
    EXPECT_EQ(rounded(follow(111).by), "-1.20 -1.32 -1.19 -0.95 -0.71 -0.46 ");
    const TownDrag::Move glide = drag.released(at);
    EXPECT_TRUE(glide.glides);
    EXPECT_EQ(rounded(glide.by), "-36.00 -39.60 -35.64 -28.51 -21.38 -13.90 ");
    drag.pressed(100);
    EXPECT_FALSE(drag.released(at).glides) << "nothing was dragged";
}

TEST_F(TownTest, StopsAtItsEndsTogetherAndBouncesOnce) {
    drag.pressed(0);
    follow(5000);
    EXPECT_NEAR(at[0], -253.47, .01);
    EXPECT_NEAR(at[5], -713.3, .5);
    EXPECT_FALSE(drag.released(at).glides);
    drag.pressed(0);
    const TownDrag::Move bounce = follow(20);
    EXPECT_TRUE(bounce.glides);
    EXPECT_NEAR(bounce.by[0], -36, .01);
    EXPECT_EQ(rounded(follow(-200).by), "0.00 0.00 0.00 0.00 0.00 0.00 ") << "the rest of this touch";
}

TEST_F(TownTest, StopsAtItsEndsTogetherOnATabletToo) {
    constexpr double MORE = 240;
    Town wide = town;
    wide.widen(MORE);
    const Layers from = wide.middle(), by = wide.moved(from, -5000);
    const double ends[] = {-1576.53, -1633.93, -1570.79, -1457.13, -1343.47, -1224.13};
    for (size_t i = 0; i < 6; i++) EXPECT_NEAR(from[i] + by[i], ends[i] + MORE, .5) << i;
}

TEST(City, OpensItsDoorsByLevelAndWorld) {
    Client client;

    const struct {
        int64_t row, lv, world;
        bool locked;
        const char* toast;
    } cases[] = {{20, 9, 0, true, "10级开启"},
                 {20, 10, 0, false, ""},
                 {27, 74, 99, true, "75级且世界等级70，或80级开启"},
                 {27, 75, 69, true, "75级且世界等级70，或80级开启"},
                 {27, 75, 70, false, ""},
                 {27, 80, 0, false, ""},
                 {25, 39, 0, true, "40级开启"}};

    for (const auto& one : cases) {
        const auto row = g_tab<TAB_OpenShow>(one.row);
        g_player.lv = one.lv;
        g_player.worldLv = one.world;
        EXPECT_EQ(doorwayOf(*row).locked, one.locked) << one.row << " at " << one.lv;
        EXPECT_EQ(refuseEntrance(*row), one.locked);
        EXPECT_EQ(client.toasts(), one.toast);
    }
    TAB_OpenShow ahead = *g_tab<TAB_OpenShow>(20);  // shows a lock up to level 30, but is open already
    g_player.lv = 10;
    ahead.BtnParms = 30;
    ahead.OpenLv = 1;
    EXPECT_TRUE(doorwayOf(ahead).lockImage && doorwayOf(ahead).level && !doorwayOf(ahead).grey);
    EXPECT_FALSE(refuseEntrance(ahead));
}

struct Home : testing::TestWithParam<const char*> {
    Client client{GetParam()};

    Home() {
        client.logIn();
        for (const char* name : {"UIMainHomeTitle", "UIMainHome"}) g_openDlgWithName(name);
        g_openDlgWithName("UICity", DlgManager::_view);
        g_openDlgWithName("UIMainHomeChat");
        client.advance(.2);
        client.toasts();
    }

    void reach(int64_t level) {
        player::MSG_PLAYER_UPDATE_RESP push{.player = g_player};
        push.player.lv = level;
        client.answer(push);
        client.toasts();
    }
};

INSTANTIATE_TEST_SUITE_P(All, Home, testing::Values("", "marlo"));

TEST_P(Home, ADragOverABuildingOpensNothing) {
    client.drag("Button_call", -60).advance(.5);
    EXPECT_EQ(client.toasts(), "");
    client.tap("Button_mall");
    EXPECT_EQ(client.toasts(), "5级开启");
}

// Collects the names of the buildings that are on the screen. "Panel_mall" stands for the sign that holds "Text_mall".
static void addBuildingNames(Node& node, std::vector<std::string>& all) {
    if (!node.visible()) return;
    const float left = node.toStage({0, 0}).x, right = left + node.size().width;
    const bool seen = left >= 0 && right <= g_manager->root.size().width;
    const std::string stem = node.name.rfind("Panel_", 0) == 0 ? node.name.substr(6) : "";
    if (seen && !stem.empty() && node.parent->name == "Image_" + stem) all.push_back(node.name);
    for (const auto& child : node.children) addBuildingNames(*child, all);
}

static std::vector<std::string> buildingNames() {
    std::vector<std::string> all;
    addBuildingNames(g_manager->find("UICity")->root(), all);
    EXPECT_GT(all.size(), 5u);
    return all;
}

// No building is so high that it takes the taps of the name above it.
TEST_P(Home, TheNameOfABuildingIsItsOwnDoor) {
    client.advance(1);
    for (const std::string& building : buildingNames()) {
        const Node& name = client.widget("UICity/" + building);
        for (const float part : {.1f, .5f, .9f}) {
            const Point at = name.toStage({name.size().width * part, name.size().height * part});
            const Node* hit = client.stage().hit(at);
            while (hit && hit != name.parent) hit = hit->parent;
            EXPECT_TRUE(hit) << building << " at " << part;
        }
    }
}

TEST_P(Home, ABuildingOpensAtEveryEdgeOfItsNameThoughItGrowsUnderTheFinger) {
    client.advance(1);
    const std::vector<UIBase*> home = g_manager->screens;
    for (const std::string& building : buildingNames())
        for (const bool top : {false, true}) {
            const Node& name = client.widget("UICity/" + building);
            const Size size = name.size();
            const Point finger = name.toStage({size.width / 2, top ? size.height - 2 : 2});
            const int64_t taps = g_manager->taps;
            client.stage().touch(Touch::Began, finger);
            client.advance(.15);
            client.stage().touch(Touch::Ended, finger);
            client.advance(.5);
            EXPECT_EQ(g_manager->taps, taps + 1) << building << (top ? " at the top" : " at the foot");
            for (UIBase* screen : g_manager->uiTables())
                if (std::find(home.begin(), home.end(), screen) == home.end()) screen->close();
            client.advance(1);  // he sees the town again
            if (HasFailure()) return;
        }
}

TEST(MarloBars, GiveWayToThePagesThatTakeTheirRoom) {
    Client client("marlo");
    client.logInVeteran().enterCity();
    for (const char* page : {"UIArenaMain", "UIGuildCopies"}) {
        SCOPED_TRACE(page);
        g_openDlgWithName(page, DlgManager::_ui);
        client.advance(.5);
        for (const char* bar : {"UIMainHome", "UIMainHomeTitle"}) EXPECT_FALSE(g_manager->find(bar)->root().visible());
        g_closeDlgWithName(page);
        client.advance(.5);
        for (const char* bar : {"UIMainHome", "UIMainHomeTitle"}) EXPECT_TRUE(g_manager->find(bar)->root().visible());
    }
}

TEST_P(Home, ButtonsUnlockWithTheLevel) {
    EXPECT_EQ(client.text("Button_btn_func12/Text_openlv"), "4级开启");
    EXPECT_TRUE(client.shows("Button_btn_func12/Panel_openlv"));
    reach(4);
    EXPECT_FALSE(client.shows("Button_btn_func12/Panel_openlv"));
    EXPECT_TRUE(client.tap("Button_btn_func12").isOpen("UIMagic"));
}

TEST_P(Home, TheTownLeadsToWhatHasOpenedAndWhatWaitsBeyondItsEdges) {
    const auto x = [&](const char* building) { return client.widget(building).centre().x; };
    const auto inSight = [&](const char* building) { return x(building) > 0 && x(building) < 720; };
    client.advance(1);
    ASSERT_FALSE(inSight("Button_lucky"));
    reach(14);
    client.advance(2);
    EXPECT_TRUE(inSight("Button_lucky")) << "it has just opened";

    const char* const back = client.shows("Button_town_left") ? "Button_town_left" : "Button_town_right";
    ASSERT_TRUE(client.shows(back));
    client.tap(back).advance(1);
    EXPECT_FALSE(inSight("Button_lucky"));
}

TEST_P(Home, TheCityButtonClosesWhatLiesOverTheCity) {
    client.tap("Button_keep").advance(.3).tap("Button_system_UIMail").advance(.3);
    ASSERT_TRUE(client.isOpen("UIMail"));
    client.tap("Button_btn_func6");
    EXPECT_FALSE(client.isOpen("UIMail"));
    EXPECT_TRUE(client.isOpen("UICity") && client.isOpen("UIMainHomeTitle") && client.isOpen("UIMainHomeChat"));
}

TEST_P(Home, WhoIsLedToABattleThatGoesOnSeesItInsteadOfItsEnd) {
    reach(20);
    fightInBackground(makeBattle(7, {FIGHT_TYPE_5000, 1, 0}), {.type = FIGHT_TYPE_5000});
    client.tap("Button_btn_func7").advance(.3).sounds();
    goToPlace(source::Arena);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_5000));
    EXPECT_FALSE(client.isOpen("UIArena"));
    EXPECT_EQ(client.advance(.3).sounds().find("pick"), std::string::npos) << "the town opens behind the battle";
}

TEST_P(Home, SideButtonsFoldAndStayFolded) {
    reach(20);
    g_closeDlgWithName("UICity");
    g_openDlgWithName("UICity", DlgManager::_view);
    g_manager->frame(0);
    EXPECT_EQ(client.widget("UICity/ListView_sys_1").opacity(), 0) << "in its first picture";
    EXPECT_TRUE(client.widget("Button_keep").dot().on) << "it tells of the mail that it hides";
    client.advance(.5);
    client.tapFast("Button_keep", 2, .2).advance(.5);
    EXPECT_FALSE(client.widget("Button_keep").dot().on) << "the second tap of a double tap folds nothing";
    EXPECT_GT(client.widget("Button_system_UIMail").dot().number, 0);
    EXPECT_LT(client.widget("Button_system_UIMail").dot().dx, 0) << "the list would cut it off";
    EXPECT_EQ(client.text("ListView_sys_2[0]/Text_system"), "排行");
    EXPECT_EQ(GameUserDefault::getString(Words{"action_ui_state_", g_player.id}.text), "2");
}

TEST_P(Home, TheChatButtonCoversNoButtonOfAPage) {
    const auto covers = [this](const char* widget) {
        const Node &button = client.widget("Button_chat"), &other = client.widget(widget);
        const Point apart{button.centre().x - other.centre().x, button.centre().y - other.centre().y};
        return std::abs(apart.x) < (button.size().width + other.size().width) / 2 &&
               std::abs(apart.y) < (button.size().height + other.size().height) / 2;
    };
    g_openDlgWithName("UIGuildCreate", DlgManager::_ui);
    client.advance(1).tap("Button_guildcreate").advance(1);
    for (const char* button : {"Button_test_minus", "Button_demands_minus"})
        EXPECT_FALSE(covers(button)) << button << " of another tab";
    g_closeDlgWithName("UIGuildCreate");
    client.role().player.lv = 10;
    client.advance(1);
    g_openDlgWithName("UIWelfareTitle", DlgManager::_ui, {{"guide", true}, {"activityid", 1031}});
    client.advance(1);
    for (const char* day : {"Panel_item_6", "Panel_item_11", "Panel_item_16"})
        EXPECT_FALSE(covers(day)) << day << " of a page in its category";
    g_closeDlgWithName("UIWelfareTitle");
    client.advance(1);

    g_openDlgWithName("UITreasure", DlgManager::_ui);
    client.advance(.05);
    const Point back = client.widget("UITreasure/Button_back").centre(), now = client.widget("Button_chat").centre();
    client.drag("Button_chat", back.x - now.x, back.y - now.y);
    ASSERT_TRUE(covers("UITreasure/Button_back")) << "where the player has put it";
    g_closeDlgWithName("UITreasure");
    client.advance(1);
    g_openDlgWithName("UITreasure", DlgManager::_ui);
    client.advance(0);
    EXPECT_FALSE(covers("UITreasure/Button_back")) << "when the page is first seen";
    client.advance(1);
    EXPECT_FALSE(covers("UITreasure/Button_back"));
    g_closeDlgWithName("UITreasure");
    client.advance(1);
    for (const std::string& name : buildingNames())
        EXPECT_FALSE(covers(("UICity/" + name).c_str())) << name << " in the town";
}

TEST_P(Home, ATapOnTheActivityBarCountsThoughTheWindowIsPulledMeanwhile) {
    reach(20);
    g_openDlgWithName("UICityActivity", DlgManager::_ui, {}, 999);
    client.advance(1);
    const auto entry = [&] {
        for (const char* list : {"ListView_activity", "ListView_recharge"})
            for (const auto& cell : client.widget(list).children)
                if (const auto at = placeToTouch(*cell->role("button"))) return at;
        return std::optional<Point>();
    }();
    ASSERT_TRUE(entry);
    const int64_t taps = g_manager->taps;
    client.stage().touch(Touch::Began, *entry);
    client.advance(0);
    cityActivityBar()->drawEventsAct();  // as with each change of the size, and many an answer
    client.advance(0);
    client.stage().touch(Touch::Ended, *entry);
    client.advance(0);
    EXPECT_EQ(g_manager->taps, taps + 1);
}

TEST_P(Home, TheChatButtonCoversNothingOfAPopupOfTheTown) {
    const Node& chat = client.widget("Button_chat");
    g_openDlgWithName("UIOpenSystem", DlgManager::_ui);
    client.advance(1);
    for (int i = 0; i < 6; i++) {
        const Node& picture = client.widget({"ListView_sys[" + std::to_string(i) + "]/Image_func_icon"});
        const Point apart{std::abs(chat.centre().x - picture.centre().x),
                          std::abs(chat.centre().y - picture.centre().y)};
        EXPECT_TRUE(apart.x >= (chat.size().width + picture.size().width) / 2 ||
                    apart.y >= (chat.size().height + picture.size().height) / 2)
            << i;
    }
}

TEST(ChatButton, TakesNoTapOfAPageThatHasJustOpened) {
    Client client;
    client.logInVeteran().enterCity();
    Node& chat = client.widget("Button_chat");
    const std::function<void(const Node&)> check = [&](const Node& node) {
        if (!node.visible()) return;
        if (node.taps() && client.stage().hit(node.centre()) == &chat) {
            chat.setVisible(false);
            EXPECT_NE(client.stage().hit(node.centre()), &node) << node.name;
            chat.setVisible(true);
        }
        for (const auto& child : node.children) check(*child);
    };
    for (const char* page :
         {"UIMartialArts", "UIHook", "UIMyHeroBag", "UIBag", "UIMagic", "UIArenaMain", "UITreasure"}) {
        SCOPED_TRACE(page);
        g_openDlgWithName(page, DlgManager::_ui);
        client.advance(0);
        check(g_manager->find(page)->root());
        client.advance(1);
        if (Node* const defence = g_manager->find(page)->root().find("Button_line"); defence && defence->visible()) {
            client.tap("Button_line");
            for (int frame = 0; frame < 30; frame++)
                if (UIBase* const scene = g_manager->findMoreAny("UILine")) {
                    check(scene->root());
                    client.advance(1 / 60.);
                }
            client.advance(1);
            if (UIBase* const scene = g_manager->findMoreAny("UILine")) scene->closeUI();
        }
        g_closeDlgWithName(page);
        for (int frame = 0; frame < 30; frame++) {
            client.advance(1 / 60.);
            check(g_manager->find("UICityActivity")->root());
        }
        client.advance(1);
    }
}

TEST(ChatButton, MakesRoomForWhatAnAnswerOrATabBrings) {
    Client client;
    const auto covers = [&](const char* other) {
        if (!client.shows(other)) return false;
        const Node &chat = client.widget("Button_chat"), &widget = client.widget(other);
        const Point apart{chat.centre().x - widget.centre().x, chat.centre().y - widget.centre().y};
        return std::abs(apart.x) < (chat.size().width + widget.size().width) / 2 &&
               std::abs(apart.y) < (chat.size().height + widget.size().height) / 2;
    };
    client.logInVeteran().enterCity();
    g_openDlgWithName("UIShopCentre", DlgManager::_ui);
    const float place = client.advance(1).widget("Button_chat").centre().x;
    for (const char* tab : {"Button_type_4", "Button_type_1", "Button_type_3", "Button_type_5", "Button_type_2"}) {
        client.tap(tab).advance(1);
        EXPECT_EQ(client.widget("Button_chat").centre().x, place) << tab;
        for (const char* button : {"Button_refresh_free", "Button_refresh", "Button_reset"})
            EXPECT_FALSE(covers(button)) << button << " on " << tab;
    }

    client.stage().setSize({720, 1600});
    client.skipTo("wed 21:10").logInAnew().enterCity().advance(1).answersAfter(1.5);
    g_openDlgWithName("UIArenaHigh", DlgManager::_ui);
    client.advance(2);
    EXPECT_FALSE(covers("Panel_blue_line/Image_head"));
    EXPECT_TRUE(client.shows("Panel_blue_line/Image_head"));
}

TEST(ChatButton, CoversNoLongText) {
    Client client;
    client.stage().setSize({720, 1600});
    client.logInVeteran().enterCity();
    g_openDlgWithName("UIActivityTitleHang", DlgManager::_ui, sampleOf("UIActivityTitleHang"));
    const Node &chat = client.advance(1).widget("Button_chat"), &rules = client.widget("Text_rule");
    ASSERT_GT(rules.size().height, 260);
    const float apart = std::abs(chat.centre().y - rules.centre().y);
    EXPECT_GE(apart, (chat.size().height + rules.size().height) / 2);
}

TEST(ChatButton, StaysWhileThePlayerGoesThroughAList) {
    Client client;
    client.logInVeteran().enterCity();
    g_openDlgWithName("UIShopCentre", DlgManager::_ui);
    const Node &chat = client.advance(1).widget("Button_chat"), &list = client.widget("ListView_shop");
    client.drag("Button_chat", list.centre().x - chat.centre().x, list.centre().y - chat.centre().y);
    const Point place = chat.centre();
    for (int i = 0; i < 3; i++) {
        client.drag("ListView_shop[1]/Text_item_name", 0, i == 1 ? -90 : 90).advance(1);
        client.answer(chat::MSG_CHAT_INIT_RESP{}).advance(.5);
        EXPECT_EQ(chat.centre().y, place.y) << i;
    }
}

TEST(ChatButton, LeavesTheFightersOfTheIdleStageAndTheLineUpAlone) {
    Client client;
    client.logInVeteran().enterCity();
    std::vector<const Node*> figures;
    const std::function<void(const Node&)> find = [&](const Node& node) {
        const auto* clip = dynamic_cast<const ClipPlayer*>(node.painter());
        if (clip && clip->kind() == ClipKind::Anim) figures.push_back(&node);
        for (const auto& child : node.children)
            if (child->visible()) find(*child);
    };
    const auto check = [&](const char* screen, const Size& window) {
        client.stage().setSize(window);
        client.advance(4);  // until figures that were away have come back
        figures.clear();
        for (UIBase* open : g_manager->screens)
            if (open->name() == screen) find(open->root());
        ASSERT_GE(figures.size(), 3) << screen;
        const Point chat = client.widget("Button_chat").centre();
        for (const Node* figure : figures) {
            const Rect box = dynamic_cast<const ClipPlayer*>(figure->painter())->box();
            const Point at = figure->fromStage(chat);
            EXPECT_FALSE(at.x > box.x && at.x < box.x + box.width && at.y > box.y && at.y < box.y + box.height)
                << screen << " " << window.height;
        }
    };
    for (const auto& [way, screen] : {std::pair("Button_btn_func9", "UIHook"), {"Button_challenge", "UILine"}}) {
        client.tap(way).advance(3);
        check(screen, {720, 1600});
        check(screen, {720, 1280});
    }
    client.tap("Button_challenge").advance(3);
    const Point still = client.widget("Button_chat").centre();
    int ultimates = 0, combos = 0;
    for (int tenths = 0; tenths < 300; tenths++) {
        client.advance(.1);
        if (!g_manager->findMoreAny("UICombat")) break;  // it is over
        const UIBase* const portrait = g_manager->findMoreAny("UIBigMove");
        if (portrait && client.shows("UIBigMove/Image_hero_icon")) {
            ultimates++;
            EXPECT_FALSE(client.widget("UIBigMove/Panel_portrait").covers(still));
        }
        for (const char* told : {"UICombat/Panel_punch", "UICombat/Panel_all", "UICombat/Panel_treat"})
            if (client.shows(told)) {
                combos++;
                EXPECT_FALSE(client.widget(told).covers(still)) << told;
            }
        ASSERT_EQ(client.widget("Button_chat").centre().y, still.y) << "in the middle of a battle";
    }
    EXPECT_GT(ultimates, 0);
    EXPECT_GT(combos, 0);
}

TEST(ChatButton, StandsClearOfAllThatTheTownUnfolds) {
    for (const char* edition : {"", "marlo"})
        for (const float height : {1280.f, 1600.f}) {
            SCOPED_TRACE((Words{edition, " ", int64_t(height)}.text));
            Client client(edition);
            client.stage().setSize({720, height});
            // Contests have an entry in the bar then. A new role's 限时礼包 has ended after a day. In the sparse game
            // its entry would fill the fourth line, which then touches the chat button by a few pixels.
            client.logInVeteran().skip(DAY).skipTo("sat 20:05").logInAnew();
            client.role().player.boxaward_time = client.world().now();
            client.logInAnew().enterCity().advance(1).tap("Button_retract_out").advance(1);
            const auto boxOf = [](const Node& node) {
                const Point low = node.toStage({0, 0}), high = node.toStage({node.size().width, node.size().height});
                return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
            };
            const auto meet = [](const Rect& one, const Rect& other) {
                return one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height &&
                       other.y < one.y + one.height;
            };
            const std::vector<std::string> signs = buildingNames();
            const Rect chat = boxOf(client.widget("Button_chat"));
            const std::function<void(Node&)> check = [&](Node& node) {
                if (!node.visible() || node.opacity() == 0) return;
                if (!node.text().empty() || node.kind == Node::Kind::Button) {  // the boxes around them may overlap
                    EXPECT_FALSE(meet(boxOf(node), chat)) << node.name;
                    for (const std::string& sign : signs)
                        EXPECT_FALSE(meet(boxOf(node), boxOf(client.widget("UICity/" + sign)))) << node.name << sign;
                }
                for (const auto& child : node.children) check(*child);
            };
            check(g_manager->find("UICityActivity")->root());
            EXPECT_FALSE(meet(boxOf(client.widget("ListView_sys_1")), chat));
            EXPECT_FALSE(meet(boxOf(client.widget("ListView_sys_2")), chat));
            client.tap("Button_keep").advance(1);
            EXPECT_LT(client.widget("Button_chat").centre().x, chat.x) << "it goes with the menu";
        }
}

TEST_P(Home, TheChatButtonRestsWhereAPageKeepsItsPlace) {
    const auto rests = [this](Point at) {
        const Point now = client.advance(2).widget("Button_chat").centre();
        return std::hypot(now.x - at.x, now.y - at.y) < 1;
    };
    const Point inTown = client.advance(2).widget("Button_chat").centre();
    UIBase& tabs = g_openDlgWithName("UIWelfareTitle", DlgManager::_ui);
    EXPECT_TRUE(rests(tabs.root().role("chat")->centre()));
    tabs.close();
    EXPECT_TRUE(rests(inTown));
}

TEST_P(Home, TheChatButtonStaysWhereItIsDropped) {
    reach(5);  // opens the chat
    const Point before = client.widget("Button_chat").position();
    EXPECT_FLOAT_EQ(before.y, 640);
    client.drag("Button_chat", 200, 2000);
    const Point dropped = client.widget("Button_chat").position();
    EXPECT_FLOAT_EQ(dropped.x, before.x + 200);
    EXPECT_FLOAT_EQ(dropped.y, 1280 - 100 - client.widget("Button_chat").size().height / 2);
    EXPECT_EQ(client.toasts(), "") << "a drag is no tap";
    g_closeDlgWithName("UIMainHomeChat");
    g_openDlgWithName("UIMainHomeChat");
    client.advance(0);
    EXPECT_NEAR(client.widget("Button_chat").position().y, dropped.y, 1);

    const Point now = client.widget("Button_chat").centre(), house = client.widget("Button_call").centre();
    client.drag("Button_chat", house.x - now.x, house.y - now.y);
    UIBase& page = g_openDlgWithName("UIBag", DlgManager::_ui);
    client.advance(1);
    page.close();
    EXPECT_EQ(client.advance(1).widget("Button_chat").centre().y, house.y) << "a house can be tapped beside it";
}

std::mutex painting;
std::vector<std::string> largePainted;

TEST_P(Home, WhatOpensNextIsPaintedWhileNothingHappens) {
    Canvas canvas;
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; i++) {
            client.advance(1 / 60.);
            canvas.begin(client.stage().size(), 1);
            draw(client.stage().root, canvas);
            canvas.end();
        }
    };
    const auto takePainted = [] {
        const std::lock_guard lock(painting);
        return std::exchange(largePainted, {});
    };
    static const auto paint = drawMissing;

    struct Case {
        const char* from;
        std::vector<const char*> next;
        // Only pictures with this prefix are checked. The town may already paint those of other places ahead.
        const char* pictures;
    };

    for (const Case& one :
         {Case{"UILoginMain", {"UICity"}, "place/town/"}, {"UICity", {"UIHook", "UIMap", "UICall"}, ""}}) {
        g_manager->cleanAll();
        client.open(one.from);
        play(2);
        Renderer::lost();  // frees the letters of other tests, which would take up many pages
        for (int i = 0, ready = 0; i < 2000 && ready < 60; i++) {
            play(1);
            ready += Renderer::rests() && Renderer::get().pages.isComplete();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        takePainted();  // drops the pictures that the page before has started
        drawMissing = [](std::string_view path, float density) {
            Drawing drawing = paint(path, density);
            drawing.then([path = std::string(path)](const Bitmap& painted) {
                constexpr int LARGE = 500 * 500;
                const std::lock_guard lock(painting);
                if (painted.width * painted.height > LARGE) largePainted.push_back(path);
            });
            return drawing;
        };
        for (const char* place : one.next) {
            client.open(place);
            play(1);
            for (const std::string& path : takePainted())
                EXPECT_NE(path.find(one.pictures), 0u) << path << " in " << place;
        }
        drawMissing = paint;
    }
}
}  // namespace
