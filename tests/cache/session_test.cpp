// The session must survive if the line is cut at any message on the way into the city, or at any moment afterwards.
#include <random>

#include "app/login/start.h"
#include "cache/ActivityCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/account.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "frame/network.h"
#include "frame/state.h"
#include "kit/items.h"
#include "platform/device/store.h"
#include "platform/net/http.h"
#include "practice/world.h"
#include "practice_requests.h"
#include "proto/login.h"
#include "proto/shop.h"
#include "proto/tower.h"

namespace {
// Cuts the line at a message: `at` counts requests and the server's messages from now on. 0 means never.
struct Cut {
    int at = 0;
    bool heard = false;    // the server still gets the request
    int unreachable = 0;   // attempts that fail afterwards
    Fn instead = nullptr;  // called instead of cutting the line

    bool due() {
        if (at == 0 || --at > 0) return false;
        if (instead) instead();
        return !instead;
    }
};

struct CutLine : GameLine {
    const std::unique_ptr<GameLine> line;
    Cut cut;
    int purchases = 0;
    std::string messages;  // so far: '>' a request, '<' what comes back
    std::function<std::string(uint32_t id, std::string_view body)> garble;  // replaces the server's messages

    explicit CutLine(std::unique_ptr<GameLine> line) : line(std::move(line)) {}

    void connect(const std::string& address) override {
        line->close();
        if (cut.unreachable == 0) return line->connect(address);
        cut.unreachable--;
    }

    void close() override { line->close(); }
    State state() const override { return line->state(); }

    void send(uint32_t id, std::string_view body) override {
        const bool lost = cut.due();
        messages += '>';
        purchases += int(id) == typeOf<shop::MSG_SHOP_BUY_GOODS_REQ>().id ||
                     int(id) == typeOf<shop::MSG_SHOP_SIMPLE_BUY_REQ>().id;
        if (!lost || cut.heard) line->send(id, body);
        if (lost) line->close();
    }

    void poll(const Take& take) override {
        bool lost = false;
        line->poll([&](uint32_t id, std::string_view body) {
            lost = lost || cut.due();
            messages += '<';
            if (!lost) {
                if (garble)
                    take(id, garble(id, body));
                else
                    take(id, body);
            }
        });
        if (lost) line->close();
    }
};

// The backends answer after a while, in which much can happen.
struct SlowWeb : Http {
    std::string answer;  // to everything
    std::vector<std::pair<int, Request>> waiting;
    void request(Request wanted) override { waiting.emplace_back(8, std::move(wanted)); }

    void poll() override {
        for (auto& [frames, wanted] : std::exchange(waiting, {}))
            if (frames > 0)
                waiting.emplace_back(frames - 1, std::move(wanted));
            else
                wanted.answer(answer);
    }
};

class Session : public testing::Test {
protected:
    practice::World world{{.clock = [] { return g_server_time; }, .tutorial = false}};
    Client client;
    MyApp app;
    CutLine& line = *new CutLine(world.line());
    SlowWeb& web = *new SlowWeb;
    std::string account;
    int accounts = 0;

    Session() {
        useServer("http://127.0.0.1");
        http.reset(&web);
        NetWorkManager::sharedInstance().start(std::unique_ptr<GameLine>(&line));
        enterGame();
        pass(.1);
    }

    // Somebody opens the client for the first time.
    void begin() {
        account = "lantern" + std::to_string(++accounts);
        g_manager->cleanAll();
        AnyModule::restart();
        store = std::make_unique<Store>();
        g_account = g_passwd = "";
        NetWorkManager::sharedInstance().connect("");
    }

    static void pass(double seconds) {
        for (; seconds > 0; seconds -= .1) g_manager->frame(.1);
    }

    static bool covered() { return g_manager->root.find("LoadingImg"); }

    static std::string where() {
        std::string open = covered() ? "covered" : "";
        for (const UIBase* screen : g_manager->uiTables()) open += " " + screen->name();
        return open;
    }

    bool inCity() {  // and taps reach it
        return client.isOpen("UICity") && client.isOpen("UIMainHome") && !client.isOpen("UILoading") &&
               NetWorkManager::sharedInstance().isConnected() && !covered();
    }

    // One step of a player who wants to get into the city.
    void step() {
        pass(.5);
        if (covered() || inCity() || client.isOpen("UILoginNotice")) return;  // without notices it closes by itself
        if (g_manager->findMoreAny("UISureAgain") || client.isOpen("UISureAgain")) {
            client.tap("UISureAgain/Button_Sure");
        } else if (UIBase* prologue = g_manager->find("UITheFirst")) {
            prologue->closeUI();
        } else if (client.isOpen("UIRole")) {
            client.widget("TextField_name").setText(account);
            client.tap("Button_role");
        } else if (client.isOpen("UILogin")) {
            client.widget("TextField_1").setText(account);
            client.widget("TextField_2").setText("secret");
            client.tap("Button_regist");
            pass(.2);
            if (client.isOpen("UILogin") && !covered()) client.tap("Button_login");
        } else if (client.isOpen("UILoginMain")) {
            client.tap(client.shows("Panel_ready_login") ? "Button_enter_game" : "Button_login_show");
        }
    }

    void expectTheCity() {
        for (int i = 0, held = 0; i < 120 && held < 2; i++) {
            step();
            held = inCity() && wayIn.at == Way::Playing ? held + 1 : 0;
        }
        ASSERT_TRUE(inCity()) << where();
        EXPECT_FALSE(client.isOpen("UILoginMain") || client.isOpen("UIRole"));
        const practice::Role* const role = world.role(account, 1);
        ASSERT_TRUE(role);
        EXPECT_EQ(g_player.id, role->player.id);
        EXPECT_EQ(g_player.gold, role->player.gold);
        EXPECT_EQ(g_player.diamond, role->player.diamond);
        EXPECT_EQ(HeroCache->heroInfo.size(), role->heroes.size());
        EXPECT_EQ(ItemCache->itemInfo.size(), role->items.size());
    }

    void logInElsewhere() {
        practice::World::Session other(world);
        other.account = account;
        world.kickOthers(other);
    }
};

TEST_F(Session, HoldsWhateverHappensOnTheWayIntoTheCity) {
    const std::pair<const char*, Cut> happenings[] = {
        {"lost before the server has it", {.heard = false}},
        {"lost with the answer", {.heard = true}},
        {"logged in elsewhere", {.instead = [this] { logInElsewhere(); }}},
        {"midnight", {.instead = [] { startClock(deviceTime() + 86400); }}}};
    begin();
    line.messages = "";
    expectTheCity();
    const std::string way = line.messages;
    EXPECT_GT(way.size(), 100u);
    for (size_t at = 0; at < way.size(); at++) {
        // Of requests that are sent together, only the first and the last are tested. None is answered before the cut.
        const bool request = way[at] == '>', amid = at > 0 && way.substr(at - 1, 3) == ">>>";
        for (const auto& [what, cut] : happenings) {
            const bool midnight = &cut == &happenings[3].second;
            if (cut.instead && at % 4 != 3) continue;  // these take longer
            if ((amid && !midnight) || (cut.heard && !request)) continue;
            SCOPED_TRACE(std::string(what) + " at message " + std::to_string(at + 1));
            begin();
            line.cut = cut;
            line.cut.at = int(at) + 1;
            line.cut.unreachable = cut.instead ? 0 : int(at + 1) % 7;
            expectTheCity();
            if (HasFatalFailure()) return;
        }
    }
}

// One answer during the login, or during the login after a lost line, is empty, unreadable or has absurd numbers.
TEST_F(Session, LeadsBackInAfterNonsenseAndALostLine) {
    onReport = nullptr;
    for (unsigned seed = 0; seed < 120; seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        std::mt19937 random(seed);
        const int64_t numbers[] = {0, 0, 0, 1, -1, 7, INT32_MAX, INT64_MAX};
        int wanted = 1 + int(seed % 7);
        begin();
        line.garble = [&](uint32_t id, std::string_view body) {
            const MessageType& type = *MessageType::find(int(id));
            const bool onTheWay = !strncmp(type.name, "login.", 6) || strstr(type.name, "ENTER_SECEN");
            if (!onTheWay || --wanted != 0) return std::string(body);
            int field = 0;  // the first field is the returncode, and mostly 0
            const auto any = [&] { return field++ == 0 && seed % 5 ? 0 : numbers[random() % std::size(numbers)]; };
            return seed % 3 ? filledRequest(type, any, random() % 3) : std::string(seed % 9 / 3 * 20, '\xff');
        };
        for (int i = 0; i < 12 && !inCity(); i++) step();
        pass(.5);
        world.drop();
        pass(2);
        line.garble = nullptr;
        for (int i = 0; i < 80 && !inCity(); i++) step();
        EXPECT_TRUE(inCity()) << where();
    }
}

// Buys, reads mail, looks around, while the line is cut, the day changes or somebody else logs in.
struct AnyMoment : Session, testing::WithParamInterface<unsigned> {};

TEST_P(AnyMoment, Holds) {
    const auto tapIn = [this](const char* screen, const Value& args, const char* button) {
        client.open(screen, args).advance(.5);
        if (covered() || !client.isOpen(screen) || client.isOpen("UISureAgain") ||
            g_manager->findMoreAny("UISureAgain"))
            return;  // a lost line or a reminder came before the tap
        client.tap(button);
    };
    for (unsigned seed = GetParam(); seed < GetParam() + 250; seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        std::mt19937 random(seed);
        const auto any = [&](int count) { return int(random() % unsigned(count)); };
        if (seed % 50 == 1) {
            begin();
            expectTheCity();
        }
        line.cut = {1 + any(40), any(2) == 1, any(3) ? 0 : any(8)};
        line.purchases = 0;
        int taps = 0;
        for (int i = any(6); i >= 0 && inCity(); i--) {
            for (const auto layer : {DlgManager::_window, DlgManager::_border, DlgManager::_tips})
                g_manager->cleanUp(layer);
            switch (any(7)) {
                case 0:
                case 1:
                    taps++;
                    tapIn("UIArenaBuy", {{"buyid", 1007}}, "Button_buy");
                    break;
                case 2:
                    taps++;
                    tapIn("UIFastBuy", Value::list({1007}), "Button_buy");
                    break;
                case 3:
                    tapIn("UIMail", {}, "Button_mail_draw");
                    break;
                case 4:
                    if (!any(4)) startClock(deviceTime() + 86400);
                    break;
                case 5:
                    if (!any(10)) logInElsewhere();
                    break;
                default:
                    world.drop();
            }
            pass((1 + any(10)) / 10.);
        }
        expectTheCity();
        EXPECT_LE(line.purchases, taps) << "bought by itself";
        if (HasFatalFailure()) return;
    }
}

INSTANTIATE_TEST_SUITE_P(From, AnyMoment, testing::Values(1u, 251u, 501u, 751u));

namespace {
// Asks for what it shows when it opens.
struct UITestAsker : UIBase {
    static inline int answers = 0;

    void onInit() override {
        if (_args.toBool()) return void(submit(tower::MSG_TOWER_INFO_REQ{}, [] { answers++; }));
        on([](const tower::MSG_TOWER_INFO_RESP&) { answers++; });
        send(tower::MSG_TOWER_INFO_REQ{});
    }
};
LAYOUT(UITestAsker, "")
SCREEN(UITestAsker)
}  // namespace

TEST_F(Session, AScreenThatWaitedForItsAnswerAsksAnew) {
    begin();
    expectTheCity();
    world.answer(tower::MSG_TOWER_INFO_RESP{});
    for (const auto& [heard, submits] : {std::pair{false, false}, {true, false}, {false, true}, {true, true}}) {
        line.cut = {1, heard, 2};
        UITestAsker::answers = 0;
        client.open("UITestAsker", submits);
        pass(.1);
        EXPECT_TRUE(covered());
        pass(20);
        EXPECT_TRUE(inCity());
        EXPECT_EQ(UITestAsker::answers, 1);
        g_closeDlgWithName("UITestAsker");
    }
    client.open("UIMail");
    UIBase* const mail = g_manager->find("UIMail");
    world.drop();
    pass(5);
    EXPECT_EQ(g_manager->find("UIMail"), mail) << "who waits for nothing stays as he is";
}

TEST_F(Session, NothingComesOverALineUpWhoseChallengeWasLost) {
    begin();
    expectTheCity();
    client.tap("Button_btn_func9").advance(.5).tap("Button_challenge").advance(.5);
    line.cut.at = 1;
    client.tap("Button_challenge");
    pass(5);
    EXPECT_TRUE(client.isOpen("UIHook") && client.shows("Panel_edit")) << where();
    EXPECT_FALSE(client.isOpen("UIHookFunction"));
}

TEST_F(Session, WhoeverIsThrownOutByHimselfElsewhereDecidesWhenToComeBack) {
    begin();
    expectTheCity();
    world.push(login::MSG_LOGIN_CKLICOFFLINE_NOTICE{.returncode = 1002});
    pass(2);
    EXPECT_TRUE(inCity());
    client.toasts();
    logInElsewhere();
    world.drop();
    pass(1);
    EXPECT_TRUE(client.isOpen("Logo")) << where();
    EXPECT_FALSE(client.isOpen("UICity") || covered());
    pass(60);
    EXPECT_EQ(client.text("UISureAgain/Text_tips"), "账号已在其他设备登录");
    EXPECT_TRUE(client.isOpen("UILoginMain")) << where();
    EXPECT_FALSE(client.shows("Panel_ready_login"));
    expectTheCity();
}

TEST_F(Session, AnOutdatedClientBeginsAnewAfterALostLine) {
    begin();
    expectTheCity();
    web.answer = R"({"res":0,"up_program":true})";
    world.drop();
    pass(3);
    EXPECT_EQ(client.text("Text_tips"), g_getStrById(2369 /*发现新版本，需要重新启动…*/));
    client.tap("Button_Sure");
    EXPECT_TRUE(client.isOpen("Logo") && !client.isOpen("UICity"));
    EXPECT_FALSE(NetWorkManager::sharedInstance().isConnected());
}

TEST_F(Session, WhatTheClientAsksByItselfCanBeAnsweredOverWhateverBlocksThePlayer) {
    const struct {
        const char* question;
        Fn happens;
    } cases[] = {{"无法连接到服务器",
                  [this] {
                      line.cut.unreachable = 99;
                      world.drop();
                  }},
                 {"发现新版本",
                  [this] {
                      web.answer = R"({"res":0,"up_program":true})";
                      world.drop();
                  }},
                 {"账号已在其他设备登录", [this] { logInElsewhere(); }}};
    begin();
    for (const char* blocker : {"UILoading", "UIGuide"})
        for (const auto& [question, happens] : cases) {
            SCOPED_TRACE(std::string(blocker) + ": " + question);
            expectTheCity();
            g_confirm("?", [] {}, {.layer = DlgManager::_window});  // an open question keeps its place
            g_openDlgWithName(blocker, DlgManager::_study, sampleOf(blocker).offered());
            happens();
            for (int i = 0; i < 60 && !g_manager->findMoreAny("UISureAgain"); i++) pass(.5);
            pass(.5);
            EXPECT_EQ(client.text("UISureAgain/Text_tips").find(question), 0u);
            line.cut.unreachable = 0;
            web.answer = "";
            client.tap("UISureAgain/Button_Sure");
            pass(.1);
            EXPECT_FALSE(g_manager->findMoreAny("UISureAgain"));
            if (question == cases[0].question) EXPECT_TRUE(g_manager->find("UISureAgain"));
            g_closeDlgWithName(blocker);
            g_closeDlgWithName("UISureAgain");
        }
}

// A page of an activity.
namespace {
class UITestActivity : public UIBase {
    void onInit() override { ActivityCache->openlist.push_back(name()); }
};
LAYOUT(UITestActivity, "")
SCREEN(UITestActivity)
}  // namespace

TEST_F(Session, ANewDayClosesActivitiesAlsoWhileTheLineIsLost) {
    begin();
    expectTheCity();
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost);
        client.open("UITestActivity").open("UIMail").toasts();
        g_player.entertimes = 3;
        if (lost) {
            line.cut = {0, false, 3};
            world.drop();
            pass(1);
        }
        startClock(deviceTime() + 86400);
        pass(20);
        EXPECT_TRUE(inCity()) << where();
        EXPECT_FALSE(client.isOpen("UITestActivity") || client.isOpen("UIMail"));
        EXPECT_EQ(client.toasts(), g_getStrById(2598 /*新的一天开始了*/));
        EXPECT_EQ(g_player.entertimes, 0);
        client.open("UIMail");
        startClock(deviceTime() + 86400);
        pass(20);
        EXPECT_TRUE(client.isOpen("UIMail")) << "no activity was open";
        g_closeDlgWithName("UIMail");
    }
}
}  // namespace
