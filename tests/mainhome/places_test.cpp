// Wherever the player comes from, the place he goes to must lie on top and take taps, and he must find back to the
// city.
#include "places.h"

#include "activity/activities.h"
#include "cache/HeroCache.h"
#include "cache/PlanewarCache.h"
#include "kit/jump.h"
#include "kit/main_screens.h"
#include "tables/campaign.h"
#include "tables/city.h"
#include "tables/fight.h"

namespace {
struct Places : testing::TestWithParam<const char*> {
    Client client{GetParam()};

    void checkGoal(const std::string& goal) {
        const std::string wrong = whatCovers(goal);
        EXPECT_EQ(wrong, "") << goal;
        if (!wrong.empty()) g_manager->leave(Leave::ForPlace);
    }

    void goHome() {
        if (goToCity(client)) return;
        std::string open;
        for (const UIBase* screen : g_manager->screens) open += " " + screen->name();
        ADD_FAILURE() << "no way to the city from" << open;
        g_manager->leave(Leave::ForPlace);
        client.advance(.2);
    }

    // Each destination once. Of several rows with the same command it is the one that opens first.
    static std::vector<const TAB_Source*> sources() {
        std::map<std::string_view, const TAB_Source*> all;
        for (const TAB_Source& row : g_tabSrc<TAB_Source>()) {
            const TAB_Source*& known = all.emplace(row.s_OpenInter, &row).first->second;
            if (row.NeedPlayerLv < known->NeedPlayerLv) known = &row;
        }
        std::vector<const TAB_Source*> rows;
        for (const auto& [command, row] : all) rows.push_back(row);
        return rows;
    }

    bool go(const TAB_Source& source) {  // false: it was closed
        SCOPED_TRACE("source " + std::to_string(source.id));
        const std::vector<UIBase*> before = g_manager->uiTables();
        client.toasts();
        if (goToPlace(source.id)) {
            client.advance(.5);
            checkGoal(goalOf(source.id));
            return true;
        }
        EXPECT_NE(client.toasts(), "");
        for (const UIBase* screen : g_manager->screens)
            EXPECT_TRUE(std::count(before.begin(), before.end(), screen) || screen->name() == "UITipsList")
                << screen->name();
        for (const UIBase* screen : before) EXPECT_TRUE(screen->isOpen()) << screen->name();
        return false;
    }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Editions, Places, testing::Values("", "marlo"));

TEST_P(Places, FromTheCityAndFromOneAnother) {
    client.logInVeteran().enterCity();
    for (const TAB_Source* source : sources()) {
        go(*source);
        goHome();
    }
    // Goes to each place from the one before, with a popup open.
    for (const TAB_Source* source : sources()) {
        if (source->s_Belong.empty()) continue;  // a popup, which opens above who asks
        g_openDlgWithName("UIGetAway", DlgManager::_border, Value::list({1007}));
        go(*source);
    }
    goHome();
}

TEST_P(Places, FromTheResultOfABattle) {
    client.logInVeteran().enterCity();
    for (const char* result : {"UIWin", "UILose"})
        // The result of a battle that was watched, and of one in the background.
        for (const auto layer : {DlgManager::_window, DlgManager::_tips})
            for (const TAB_Source* source : sources()) {
                if (source->s_Belong.empty()) continue;
                SCOPED_TRACE(result);
                g_openDlgWithNameMore(result, layer, sampleOf(result));
                client.advance(.1);
                go(*source);
                EXPECT_FALSE(g_manager->findMoreAny(result)) << "over " << goalOf(source->id);
            }
    goHome();
}

TEST_P(Places, AClosedOneSaysSoAndChangesNothing) {
    client.logIn().enterCity();
    g_openDlgWithName("UIStronger");
    int closed = 0;
    for (const TAB_Source* source : sources()) {
        if (closedGate(*source, playerProgress()) == Gate::Open) continue;
        EXPECT_FALSE(go(*source)) << source->id;
        closed++;
    }
    EXPECT_GT(closed, 20);
}

TEST_P(Places, OfReminders) {
    client.logInVeteran().enterCity();
    std::vector<Value> all;
    for (const TAB_MainReminder& row : g_tabSrc<TAB_MainReminder>()) all.push_back(row.id);
    for (size_t row = 0; row < all.size(); row++) {
        g_openDlgWithName("UICityTips", DlgManager::_window, {{"active", Value::list(all)}, {"pos", {{"y", 300}}}});
        client.advance(.4).tap(Words{"ListView_btn[", row, "]/Button_btn"}.text).advance(.5);
        EXPECT_FALSE(client.isOpen("UICityTips"));
        checkGoal(goalOf(g_tab<TAB_MainReminder>(all[row].toInt())->JumpId));
        goHome();
    }
    for (const auto& [reminder, source] :
         {std::pair{"UIArenaHighTips", 102}, {"UIContestTip", 121}, {"UISupremeFinalTips", 163}}) {
        client.open(reminder).advance(.4).tap("Button_go").advance(.5);
        EXPECT_FALSE(client.isOpen(reminder));
        checkGoal(goalOf(source));
        goHome();
    }
}

// Adds an activity to the client's data, without a server. Its two steps are needed by some kinds of activities.
static void publishAlone(const TAB_ActivityDescribe& row, int64_t outside) {
    const auto data =
        activityOf({row.Activityid, row.Photoid}, {step(1, VIP_4012, {1}, 1), step(2, 1007, {1}, 1)}, outside);
    const auto record = std::make_shared<ActivityRecord>();
    static_cast<activity::ActivityData&>(*record) = data;
    if (row.Activityid >= 6000)
        record->sinfo = {
            .gmid = data.gmid, .activityid = row.Activityid, .outside = outside, .status = 1, .picture = row.Photoid};
    ActivityCache->actlist = {{.gmid = data.gmid, .activityid = data.activityid, .outside = outside, .inside = 1}};
    ActivityCache->datacaches = {{data.gmid, record}};
}

TEST_P(Places, OfActivities) {
    g_player.lv = 150;
    g_player.vipLv = 15;
    g_player.id = 7;
    client.skipTo("sat");  // some run on weekends only
    openMainScreens();
    client.advance(.5);
    cityActivityBar()->zoomChargeArea(true);  // all of them are seen
    enum Way { InACategory = 2, OnTheTopRow = 60, OnTheRight = 600, AfterTheLogin = 300 };

    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>()) {
        if (row.Difference || row.Activityid < 1000) continue;
        for (const Way way : {InACategory, OnTheTopRow, OnTheRight, AfterTheLogin}) {
            const std::string page(row.s_activity);
            SCOPED_TRACE(page + " " + std::to_string(row.Activityid) + " " + std::to_string(way));
            publishAlone(row, way);
            if (way == AfterTheLogin) {
                ActivityCache->g_openfirst_popup = {{&row}};
                ActivityCache->openNextPopup();
            } else {
                cityActivityBar()->drawEventsAct();
                const char* const list = way == OnTheRight ? "ListView_recharge" : "ListView_activity";
                Node& buttons = g_manager->find("UICityActivity")->root()[list];
                const std::string wanted =
                    way == InACategory ? "Panel_activity_2" : Words{"Panel_activity_", row.Activityid}.text;
                Node* const cell = buttons.find(wanted);
                if (!cell) {
                    ADD_FAILURE() << "no button";
                    continue;
                }
                Node& button = *cell->role("button");
                const Point at = button.centre();
                client.stage().touch(Touch::Began, at);
                client.stage().touch(Touch::Ended, at);
            }
            client.advance(.5);
            if (!g_manager->find(page)) {
                ADD_FAILURE() << "does not open";
                continue;
            }
            g_manager->find(page)->show();  // one page stays hidden until it gets an answer
            checkGoal(page);
            goHome();
        }
    }
}

TEST(Ways, GearKeepsItsActions) {
    Client client("");
    client.logInVeteran().enterCity();
    const auto offers = [&](const Value& args) {
        client.open("UITipsEquip", args).advance(.4);
        std::string names;
        for (const auto& button : g_manager->find("UITipsEquip")->root().role("actions")->children)
            if (button->visible()) names += button->name + " ";
        g_closeDlgWithName("UITipsEquip");
        return names;
    };
    const HeroPtr hero = HeroCache->heroInfo.at(0);
    const Value worn{{"configid", 1401111}, {"hero", {{"equipIndex", 1}, {"heroData", hero}}}};
    g_openDlgWithName("UIMyHero", DlgManager::_ui, {{"allDatas", Value::list({hero})}, {"heroData", hero}});
    EXPECT_EQ(offers(worn), "Button_unloads Button_change ") << "over the city, as from the resonance tower";

    for (const char* place : {"UIArenaMain", "UIIsland", "UIHighCall"}) {  // in each the town is closed
        SCOPED_TRACE(place);
        g_manager->leave(Leave::ForPlace);
        g_openDlgWithName(place, DlgManager::_ui);
        client.advance(.5).tap("Button_btn_func8").advance(.5);
        ASSERT_TRUE(client.isOpen("UIBag"));
        EXPECT_FALSE(client.isOpen("UICity"));
        EXPECT_EQ(offers({{"configid", 1401111}, {"data", {{"configid", 1401111}, {"count", 1}}}}),
                  "Button_sell Button_put ");
        client.tap("Button_btn_func6").advance(.3);
        g_openDlgWithName(place, DlgManager::_ui);
        g_manager->find("UICity")->close();
        g_closeDlgWithName(place);
        EXPECT_TRUE(client.advance(.3).isOpen("UICity")) << "the way back leads into the town";
    }
}

TEST(Ways, ANewChaptersMapLeavesThePlayerWhereHeIs) {
    Client client;
    client.logInVeteran().enterCity();
    for (const bool back : {false, true}) {
        client.open("UIMap", {{"needGuide", true}}).advance(4);
        if (back) g_closeDlgWithName("UIMapDes");
        client.tap(back ? "Button_back" : "Button_go").advance(.3);
        EXPECT_FALSE(client.isOpen("UIMap") || client.isOpen("UIHook"));
        EXPECT_TRUE(reachesCity());
    }
}

TEST(Ways, AReplayLeavesTheResultAndWhatFollowsThatComesAfterIt) {
    Client client;
    client.logInVeteran().enterCity();
    for (g_player.levelid = 1; g_tab<TAB_Level>(g_player.levelid)->ChapterId == 1;) g_player.levelid++;
    PlanewarCache->mapData = {{.location = 3}};
    PlanewarCache->mapData[0].skillids = {5, 6};
    const Value title = std::make_shared<player::Appearance>(player::Appearance{.appearancetype = 3, .configid = 201});
    const Value won = sampleOf("UIWin"), relic = won.with("fight_type", FIGHT_TYPE_3002).with("position", 3);
    const auto news = [&] {
        std::string open;
        for (const char* screen : {"UILevelUp", "UIMap", "UITempleReward", "UIChampionSelect"})
            if (client.isOpen(screen)) open += Words{screen, " "}.text;
        return open;
    };

    struct Case {
        const char* result;
        Value args;
        const char* news;
    };

    for (const Case& one : {Case{"UIWin", won.with("appearanceData", title), "UILevelUp UIMap UITempleReward "},
                            {"UIWin", relic.with("planewar_g_type", 1), "UILevelUp UIChampionSelect "},
                            {"UILose", sampleOf("UILose"), ""}})
        for (const auto layer : {DlgManager::_window, DlgManager::_tips}) {
            SCOPED_TRACE(one.news);
            g_player.last_lv = g_player.lv - 1;
            g_openDlgWithNameMore(one.result, layer, one.args);
            client.advance(1).tap("Button_data").advance(.5).tap("UIFightData/Button_video").advance(.5);
            EXPECT_EQ(whatCovers("UIFight"), "");
            EXPECT_FALSE(g_manager->findMoreAny(one.result));
            EXPECT_EQ(news(), "");
            client.tap("UIFight/Button_skip").advance(.5);
            EXPECT_TRUE(client.isOpen("UIFightData"));
            EXPECT_EQ(news(), one.news);
            g_player.last_lv = g_player.lv;  // he has seen the new level
            g_manager->leave(Leave::ForPlace);
            client.advance(.1);
        }
    g_openDlgWithNameMore("UILose", DlgManager::_tips, sampleOf("UILose"));
    g_openDlgWithName("UIWarVideoList", DlgManager::_tips, sampleOf("UIWarVideoList"));
    client.advance(.5).tap("UIWarVideoList/ListView_list[0]/Button_round").advance(.5);
    EXPECT_EQ(whatCovers("UIFight"), "");

    goBack();
    g_openDlgWithName("UIDaily", DlgManager::_tips);
    g_openDlgWithName("UIWarVideoList", DlgManager::_tips, sampleOf("UIWarVideoList"));
    client.advance(.5).tap("UIWarVideoList/ListView_list[0]/Button_round").advance(.5);
    EXPECT_EQ(whatCovers("UIFight"), "");
}
