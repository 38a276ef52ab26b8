#include "client.h"
#include "proto/player.h"

static int64_t unread, asked;

namespace {
class UITestDots : public UIBase {
    Node& button(const char* name) {
        Node& made = _root.add(std::make_unique<Node>(Node::Kind::Button));
        made.name = name;
        return made.onTap([] {}).setSize(90, 60).setPosition(float(_root.children.size()) * 100, 600);
    }

    void onInit() override {
        const auto shown = [](const RedDot&) {
            asked++;
            return unread;
        };
        addReddot(button("plain"), shown);
        addReddot(button("login"), [](const RedDot& dot) { return unread && !dot.seenThisLogin(); },
                  {.pushType = RedDot::Login, .clickArg = "7"});
        addReddot(button("number"), shown, {.pushType = RedDot::Number});
        on([this](const player::MSG_PLAYER_ONLINE_TIME_RESP&) { lockReddot(nodes["plain"], true); });
    }
};
LAYOUT(UITestDots, "")
SCREEN(UITestDots)
}  // namespace

static std::string dots(Client& client) {
    std::string all;
    for (const char* name : {"plain", "login", "number"})
        if (const Node::Dot dot = client.widget(name).dot(); dot.on)
            all += (all.empty() ? "" : " ") + std::string(name) + (dot.number ? std::to_string(dot.number) : "");
    return all;
}

TEST(RedDots, FollowTheirQuestionsOnceAFrame) {
    Client client;
    unread = 3;
    client.open("UITestDots");
    EXPECT_EQ(dots(client), "plain login number3");
    unread = asked = 0;
    client.advance(.1);
    EXPECT_EQ(dots(client), "plain login number3");
    for (const char* screen : {"", "UITestDots", "UIOther", ""}) PushManager::push(screen);
    client.advance(0);
    EXPECT_EQ(dots(client), "");
    EXPECT_EQ(asked, 2);
    unread = 1;
    client.answer(player::MSG_PLAYER_ONLINE_TIME_RESP{});
    EXPECT_EQ(dots(client), "login number1");
    unread = 2;
    client.answer(player::MSG_PLAYER_PLAN_RESP{});
    EXPECT_EQ(dots(client), "login number2") << "whatever has come may have changed it";
    unread = 0;
    client.skip(60);
    EXPECT_EQ(dots(client), "") << "and so may the clock";
}

TEST(RedDots, ATapTakesAwayWhatIsShownOnceALogin) {
    Client client;
    unread = 1;
    PushManager::player = 42;
    PushManager::entertimes = 2;
    client.open("UITestDots").tap("login").tap("plain");
    EXPECT_EQ(dots(client), "plain number1");
    PushManager::push();
    EXPECT_EQ(dots(client.advance(0)), "plain number1");
    const RedDot sameDay{.clickArg = "7", .screen = "UITestDots", .widget = "login"};
    EXPECT_TRUE(sameDay.seenToday() && sameDay.seenThisLogin());
    PushManager::entertimes = 3;
    PushManager::push("UITestDots");
    EXPECT_EQ(dots(client.advance(0)), "plain login number1");
    EXPECT_TRUE(sameDay.seenToday());
    client.advance(0);
    startClock(deviceTime() + 86400);
    PushManager::entertimes = 2;
    EXPECT_FALSE(sameDay.seenToday() || sameDay.seenThisLogin()) << "the second login of another day";
}
