// Mistakes in the use of src/frame, made on purpose: each is reported with its place.
#include "client.h"
#include "frame/state.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "pretend.h"
#include "proto/resonate.h"
#include "proto/shop.h"

namespace {
class UITestReader : public UIBase {
    const int64_t level = _args["level"].toInt(), first = _args[0].toInt();
    void onInit() override { _args.ignore("from"); }
};
LAYOUT(UITestReader, "")
SCREEN(UITestReader)

// Returns what `mistake` reports. "HERE" stands for a line of this file.
std::string reportsOf(const Fn& mistake) {
    static std::string told;
    const auto failure = onClientFailure;
    onReport = onClientFailure = [](const std::string& problem) { told += problem; };
    mistake();
    onReport = onClientFailure = failure;
    const std::string here = "tests/frame/mistakes_test.cpp:";
    for (size_t at; (at = told.find(here)) != told.npos;)
        told.replace(at, told.find_first_not_of("0123456789", at + here.size()) - at, "HERE");
    return std::exchange(told, "");
}

void openAndClose(const Value& args) { g_openDlgWithName("UITestReader", DlgManager::_window, args).close(); }
}  // namespace

TEST(Mistakes, AreReportedWithTheirPlace) {
    Client client;

    const struct {
        Fn mistake;
        const char* told;
    } cases[] = {
        {[] {
             openAndClose({{"level", 1}, {"from", "UIMail"}, {"none", Value()}});
         },
         ""},
        {[] {
             openAndClose({{"levl", 1}, {"page", 2}});
         },
         "HERE: UITestReader has never read its argument levl, page"},
        {[] {
             openAndClose(Value::list({1, 2}));
         },
         "HERE: UITestReader has never read its argument [1]"},
        {[] {
             openAndClose(Value{{"levl", 1}}.offered().with("page", 2));
         },
         ""},
        {[] { Value(std::make_shared<int>()).to<std::string>(); }, "HERE: to<T>() of a value that holds no T"},
        {[] { ask("GuideCache.screenOpen"); }, "HERE: GuideCache.screenOpen has no ANSWER"},
        {[] { g_openDlgWithName("UIMial"); }, "HERE: no screen is called UIMial"},
        {[] { g_submit(resonate::MSG_RESONATE_GRID_REQ{}); }, "resonate.MSG_RESONATE_GRID_REQ has no answer: send it"},
        {[&] { client.isOpen("UIMial"); }, "no screen is called UIMial"},
        {[&] { client.open("UIRule", Value::list({17})).shows("Text_titel"); }, "no open screen has Text_titel"},
        {[&] { client.shows("ListView_explain[99]/Text_title"); }, ""},
        {[&] { client.shows("ListView_none[0]/Text_title"); }, "no open screen has ListView_none"},
    };

    for (const auto& one : cases) EXPECT_EQ(reportsOf(one.mistake), one.told);
}

TEST(Mistakes, ASecondOneOfANameIsReportedWithBothPlacesAndTheFirstStays) {
    Client client;
    const size_t known = registeredTwice().size();
    EXPECT_EQ(reportsOf([] { ScreenClass("UITestReader", []() -> UIBase* { return nullptr; }); }),
              "HERE: a second SCREEN UITestReader, the first is at HERE");
    EXPECT_EQ(reportsOf([] {
                  Answer("GuideCache.screenOpened", [](const Value&) -> Value { return 99; });
              }).find("HERE: a second ANSWER GuideCache.screenOpened, the first is at src/cache/GuideCache.cpp:"),
              0u);
    EXPECT_EQ(ask("GuideCache.screenOpened").toInt(), 0);
    EXPECT_EQ(registeredTwice().size(), known + 2);
    registeredTwice().resize(known);
}

TEST(Mistakes, ATabThatTheBarLacksIsReportedAndInert) {
    Client client;
    Node bar(Node::Kind::Panel);
    bar.name = "Panel_tabs";
    bar.add(std::make_unique<Node>(Node::Kind::Button));
    Tabs tabs(bar, [](int64_t) {});
    EXPECT_EQ(reportsOf([&] { tabs.button(1).setGrey(true); }), "");
    EXPECT_EQ(reportsOf([&] { tabs.button(2).setGrey(true); }), "Panel_tabs has no widget Button_of_page_2");
}

TEST(Mistakes, AKeptScreenTakesCallsAfterItHasGone) {
    Client client;
    const ScreenRef absent = g_manager->find("UIThreeStar"), closed = g_openDlgWithName("UITestReader");
    EXPECT_TRUE(closed && closed.as<UITestReader>() && !absent);
    closed->close();
    client.advance(.1);
    for (const ScreenRef& gone : {absent, closed}) {
        gone->hide();
        gone->drawUI();
        gone->close();
        EXPECT_FALSE(gone || gone.as<UITestReader>());
    }
}

TEST(Mistakes, NoNumberOfTheServerEndsADivision) {
    const shop::MSG_SHOP_SIMPLE_BUY_RESP sent{.award = {{.count = INT64_MIN + 1}}};
    std::string bytes = encode(typeOf(&sent), &sent);
    bytes[bytes.find("\x81\x80")] = '\x80';  // the least number of all, which the client itself never sends
    shop::MSG_SHOP_SIMPLE_BUY_RESP got;
    ASSERT_TRUE(decode(typeOf(&got), bytes, &got));
    EXPECT_EQ(got.award.at(0).count, -INT64_MAX);

    volatile int64_t zero = 0, minusOne = -1;
    EXPECT_EQ(divided(7, zero) + remainderOf(7, zero) + remainderOf(INT64_MIN, minusOne) + percentOf(7, zero), 0);
    EXPECT_EQ(divided(INT64_MIN, minusOne), INT64_MIN);
}

TEST(Popups, TypedOpenersFillTheirScreens) {
    Client client;
    const auto shown = [&](const char* widget) {
        const std::string text = client.advance(0).text(widget);
        g_manager->cleanAll();
        return text;
    };
    g_openRule(17 /*格斗道场*/);
    EXPECT_NE(shown("ListView_explain[0]/Text_title"), "");
    g_openRuleText("一|二");
    EXPECT_EQ(shown("ListView_explain[2]/Text_explain"), "二");
    g_openRewardBox({{.configid = 1003, .count = 2}}, "前三名");
    EXPECT_EQ(client.widget("ListView_reward").cells(), 1);
    EXPECT_EQ(shown("Text_7"), "前三名");
    bool bought = false;
    g_openAddBuy({.needMoney = 50, .funcDes = "一次", .buyMaxNum = 5, .buyNum = 2, .call = [&] { bought = true; }});
    EXPECT_EQ(client.advance(.3).text("Text_buy_num"), "3/5");
    client.tap("Button_sure");
    EXPECT_TRUE(bought);
}
