#include "client.h"
#include "pretend.h"
#include "proto/mail.h"

static std::string did;

namespace {
class UITestProbe : public UIBase {
    void onInit() override {
        did += "init ";
        if (_args["closeAtOnce"].toBool()) return close();
        delayFunc([] { did += "later "; }, 1);
        Node& button = _root.add(std::make_unique<Node>(Node::Kind::Button)).setSize(100, 60);
        button.name = "Button_ask";
        button.onTap([this] { confirm("?", [] { did += "yes "; }); });
        on([this](const mail::MSG_MAIL_NEW_RESP&) {
            close();
            did += "mail ";
        });
        onAny([](const mail::MSG_MAIL_READ_RESP& answer) { did += "any" + std::to_string(answer.returncode) + " "; });
    }

    void onEnter() override { did += "enter "; }
    void onExit() override { did += "exit "; }
};
LAYOUT(UITestProbe, "")
SCREEN(UITestProbe)
}  // namespace

static std::string take() { return std::exchange(did, ""); }

TEST(Lifetime, EverythingEndsWithTheScreen) {
    Client client;
    take();
    client.open("UITestProbe").open("UITestProbe").advance(1.1);
    EXPECT_EQ(take(), "init enter later ");
    client.answer(mail::MSG_MAIL_READ_RESP{.returncode = ERR_PLAYER_NO_EXIST});
    EXPECT_EQ(take(), "any1006 ");
    client.tap("Button_ask").tap("Button_Sure");
    EXPECT_EQ(take(), "yes ");
    client.tap("Button_ask").answer(mail::MSG_MAIL_NEW_RESP{.returncode = ERR_PLAYER_NO_EXIST});
    EXPECT_EQ(take(), "");
    client.answer(mail::MSG_MAIL_NEW_RESP{}).advance(2).answer(mail::MSG_MAIL_READ_RESP{});
    EXPECT_EQ(take(), "exit mail ");
    EXPECT_FALSE(client.isOpen("UISureAgain")) << "it asks for nobody";
    client.open("UITestProbe").open("UITestProbe", {});
    g_closeDlgWithName("UITestProbe");
    client.advance(2);
    EXPECT_EQ(take(), "init enter exit ");
    client.open("UITestProbe", {{"closeAtOnce", true}});
    EXPECT_EQ(take(), "init exit ");
}

TEST(Lifetime, InstancesAreFoundByNameOrKey) {
    Client client;
    UIBase& one = g_openDlgWithName("UITestProbe");
    EXPECT_EQ(&g_openDlgWithName("UITestProbe", DlgManager::_ui), &one);
    g_openDlgWithNameMore("UITestProbe", DlgManager::_border).moreUIType = 8000;
    g_openDlgWithNameMore("UITestProbe", DlgManager::_border).moreUIType = "b";
    EXPECT_EQ(g_manager->find("UITestProbe"), &one);
    EXPECT_TRUE(g_manager->findMore("UITestProbe", 8000) && g_manager->findMoreAny("UITestProbe"));
    g_closeMoreDlgWithName("UITestProbe", 8000);
    g_closeMoreDlgWithName("UITestProbe", 8000);
    EXPECT_FALSE(g_manager->findMore("UITestProbe", 8000));
    g_manager->cleanUp(DlgManager::_border);
    EXPECT_EQ(g_manager->uiTables(), std::vector<UIBase*>{&one});
    g_closeDlgWithName("UITestProbe");
    g_closeDlgWithName("UITestProbe");
    EXPECT_FALSE(g_manager->find("UITestProbe") || g_manager->findMoreAny("UITestProbe"));
}

namespace {
class UITestPlain : public UIBase {
    void onInit() override { _root.setTouchable(true); }
};
LAYOUT(UITestPlain, "")
SCREEN(UITestPlain)
}  // namespace

static void expectOrder(Client& client, const std::vector<UIBase*>& fromTheFront) {
    client.advance(0);
    for (UIBase* screen : fromTheFront) {
        const Node* hit = client.stage().hit({360, 640});
        while (hit && hit != &screen->root()) hit = hit->parent;
        EXPECT_TRUE(hit);
        screen->close();
    }
}

TEST(Lifetime, HigherLayersAndNumbersLieInFront) {
    Client client;
    UIBase& tips = g_openDlgWithNameMore("UITestPlain", DlgManager::_tips);
    UIBase& high = g_openDlgWithNameMore("UITestPlain", DlgManager::_window, {}, 9999);
    UIBase& low = g_openDlgWithNameMore("UITestPlain", DlgManager::_window);
    expectOrder(client, {&tips, &high, &low});
}

TEST(Lifetime, APopupLiesOverTheOneThatOpensIt) {
    Client client;
    UIBase& probe = g_openDlgWithName("UITestProbe", DlgManager::_border, {}, 999);
    probe.root().setTouchable(true);  // covers all that lies below
    g_openDlgWithName("UISureAgain");
    client.tap("Button_ask").advance(.5).tap("Button_Sure");  // an open question below it comes up
    client.tap("Button_ask").tap("Button_Sure");              // the dialog's own layer is lower
    UIBase& notice = g_openDlgWithName("UISureAgain", DlgManager::_tips);
    UIBase& byItself = g_openDlgWithName("UIItemTip");
    expectOrder(client, {&notice, &probe, &byItself});
}

TEST(Lifetime, OnlyTheUppermostWindowSaysHowItIsClosed) {
    for (const DlgManager::Layer layer : {DlgManager::_ui, DlgManager::_window}) {
        Client client("");  // the other edition closes them with a cross
        client.logInVeteran();
        g_openDlgWithName("UIMagicMagically", layer, 1);
        client.advance(.5);
        const Node& exit = client.widget("UIMagicMagically/closing_hint");
        EXPECT_EQ(exit.opacity(), 1);
        client.tap("Button_fuse").advance(.5);
        EXPECT_TRUE(exit.opacity() == 0 && client.widget("UIMagicSmelt/closing_hint").opacity() == 1);
        g_closeDlgWithName("UIMagicSmelt");
        EXPECT_EQ(exit.opacity(), 1);
    }
}

TEST(Lifetime, ANameThatNoScreenHasIsReportedAndThePlayerIsTold) {
    Client client;
    std::string said;
    onReport = [&](const std::string& problem) { said += problem; };
    g_openDlgWithName("UINowhere").closeUI();
    client.advance(0);
    EXPECT_NE(said.find("no screen is called UINowhere"), said.npos);
    EXPECT_EQ(client.toasts(), "暂未开放");
}

static bool ordering;

static void told(const char* who) {
    if (ordering) did += who;
}

// A module, another one that gets all messages before it, and a screen that gets them last.
namespace {
struct OrderState : Listener {
    int64_t mails = 0;

    OrderState() {
        on([this](const mail::MSG_MAIL_NEW_RESP& answer) {
            mails += int64_t(answer.mail.size());
            told("state ");
        });
    }

    int64_t twice() const { return mails * 2; }
    bool more(const Value& than) const { return mails > than.toInt(); }
};

static Module<OrderState> OrderCache;
ANSWER(OrderCache, twice)
ANSWER(OrderCache, more)

struct EarlyState : Listener {
    EarlyState() {
        on([](const mail::MSG_MAIL_NEW_RESP&) { told("early "); });
    }
};

static Module<EarlyState> EarlyCache(AnyModule::First);
}  // namespace

TEST(Lifetime, MessagesReachModulesFirstAndAThrowingHandlerStopsNobody) {
    Client client;
    std::string said;
    onReport = [&](const std::string& problem) { said += problem; };

    class UITestThrower : public UIBase {
        void onInit() override {
            on([](const mail::MSG_MAIL_NEW_RESP&) {
                if (ordering) throw std::runtime_error("nonsense");
            });
        }
    };

    static const ScreenClass thrower("UITestThrower", []() -> UIBase* { return new UITestThrower; });
    static const ScreenClass plain("UITestThrower", "");
    client.open("UITestThrower").open("UITestProbe");
    take();
    ordering = true;
    client.answer(mail::MSG_MAIL_NEW_RESP{.mail = {{.id = 1}, {.id = 2}}});
    ordering = false;
    EXPECT_EQ(take(), "early state exit mail ");
    EXPECT_NE(said.find("nonsense"), said.npos);
    EXPECT_EQ(ask("OrderCache.twice").toInt(), 4);
    EXPECT_TRUE(ask("OrderCache.more", 1).toBool() && !ask("OrderCache.more", 2).toBool());
}

TEST(Lifetime, AScreenThatCannotBeMadeLeavesNothingInTheWay) {
    Client client;
    onReport = nullptr;

    class UITestBroken : public UIBase {
        const int first = std::vector<int>().at(0);
    };

    static const ScreenClass broken("UITestBroken", []() -> UIBase* { return new UITestBroken; });
    static const ScreenClass popup("UITestBroken", "UISureAgain");
    g_openDlgWithName("UITestBroken").drawUI();
    client.advance(0);
    EXPECT_TRUE(g_manager->screens.empty());
    EXPECT_FALSE(client.stage().hit({360, 640}));
}

TEST(Lifetime, AnswersOfTheWebEndWithTheScreenThatAsked) {
    Client client;

    class UITestWeb : public UIBase {
        void onInit() override {
            request("http://console/get?id=1", [](const std::string& body) { did += "got " + body; });
        }
    };

    static const ScreenClass asker("UITestWeb", []() -> UIBase* { return new UITestWeb; });
    static const ScreenClass plain("UITestWeb", "");
    client.web("http://console/get", "ok");
    take();
    client.open("UITestWeb").advance(.1);
    EXPECT_EQ(take(), "got ok");
    EXPECT_EQ(client.sent(), "GET http://console/get?id=1");
    g_closeDlgWithName("UITestWeb");
    g_openDlgWithName("UITestWeb").close();
    client.advance(.1);
    EXPECT_EQ(take(), "");
}
