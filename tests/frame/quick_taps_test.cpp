// Quick taps in one place take effect, as long as the player can know what is under his finger.
#include "cache/FriendCache.h"
#include "client.h"

namespace {
class QuickTaps : public testing::TestWithParam<double> {  // seconds from tap to tap
protected:
    Client client;
    QuickTaps() { client.logInVeteran().enterCity(); }
    void tapOn(const char* widget, int taps) { client.advance(.5).tapFast(widget, taps, GetParam()); }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Every, QuickTaps, testing::Values(.15, .2, .28, .35));

TEST_P(QuickTaps, LeadBackThroughAllPages) {
    for (const char* page : {"UIMail", "UIFriend", "UIArena"}) client.open(page);
    tapOn("UIArena/Button_back", 3);
    for (const char* page : {"UIMail", "UIFriend", "UIArena"}) EXPECT_FALSE(client.isOpen(page)) << page;
}

TEST_P(QuickTaps, AcceptOneRequestAfterTheOther) {
    client.open("UIFriend").tap("Button_myfriend_3");
    const size_t applicants = FriendCache->myApplyList.size();
    tapOn("ListView_apply[0]/Button_accept_apply", int(applicants) + 1);  // the second may count as a double tap
    EXPECT_EQ(FriendCache->myApplyList.size(), 0u);
}

TEST_P(QuickTaps, FoldAMenuAgainWhoseWindowGrows) {
    client.open("UIHeroRaceCreate");
    for (const int taps : {2, 3}) {
        tapOn("Button_fight", taps);
        EXPECT_EQ(client.shows("Panel_fight_list"), taps == 3);
    }
}

TEST_P(QuickTaps, TakeBackNothing) {
    client.openSample("UIMyHero").advance(.5).toasts();
    tapOn("Button_lock", 2);
    EXPECT_EQ(client.toasts(), "英雄已锁定");
    client.tap("Button_equip").advance(.5);
    if (client.text("Text_equip_up") == "一键卸下") client.tap("Button_equip_up");
    tapOn("Button_equip_up", 2);
    EXPECT_EQ(client.advance(.5).text("Text_equip_up"), "一键卸下");
}

TEST(TwoTaps, OpenAWindowAndCloseItThoughItHasMoved) {
    Client client;
    client.logInVeteran().enterCity().openSample("UIMyHeroSkill").advance(.5);
    const Point finger = client.widget("Panel_skill_icon").centre();
    for (const bool opens : {true, false}) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        EXPECT_EQ(client.advance(.8).isOpen("UITipsSkill"), opens);
    }
}

namespace {
struct Finger {
    Client& client;

    void tap(Point at, double pause) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, at);
        client.advance(pause);
    }

    Point on(const char* widget) { return client.widget(widget).centre(); }
};

constexpr Point AT_THE_EDGE{60, 200};
}  // namespace

TEST(TwoPlaces, HearWhoKnowsHisWay) {
    Client client;
    Finger finger{client};
    int answers = 0;
    for (int round = 1; round <= 3; round++) {
        finger.tap(AT_THE_EDGE, 0);
        g_confirm("?", [&] { answers++; });
        client.advance(.35);
        finger.tap(finger.on("Button_Sure"), .35);
        EXPECT_EQ(answers, round);
    }
}

TEST(OnePlace, LeadsOnFromThePageThatHeHasGoneBackTo) {
    Client client;
    client.stage().setSize({720, 1600});
    Finger finger{client.logInVeteran().enterCity().advance(1).tap("Button_btn_func11").advance(1)};
    const Point town = finger.on("Button_btn_func6");
    client.open("UIGuildGame").advance(1);
    finger.tap(finger.on("UIGuildGame/Button_back"), .7);
    finger.tap(town, 0);
    EXPECT_TRUE(client.isOpen("UICity"));
}

TEST(TwoPlaces, AnswerNothingThatHasOnlyJustOpened) {
    const struct {
        double late;  // seconds from the last tap to the question
        const char* button;
    } cases[] = {{0, "Button_Sure"}, {0, "Button_Close"}, {2, "Button_Sure"}, {2, "Button_Close"}};

    for (const auto& one : cases) {
        SCOPED_TRACE(one.button);
        Client client;
        Finger finger{client};
        finger.tap(AT_THE_EDGE, one.late);
        g_confirm("?", [] {});
        client.advance(.15);
        finger.tap(finger.on(one.button), .5);
        EXPECT_TRUE(client.isOpen("UISureAgain"));
        finger.tap(finger.on(one.button), 0);
        EXPECT_FALSE(client.isOpen("UISureAgain"));
    }
}

TEST(TwoPlaces, TouchNothingOnAPageThatHasOpenedByItself) {
    Client client;
    Finger finger{client.logIn()};
    finger.tap(AT_THE_EDGE, 1);
    client.open("UIDaily").advance(.05);
    const Point tab = finger.on("Button_daily_2");
    for (int taps = 0; taps < 2; taps++) finger.tap(tab, .1);
    EXPECT_FALSE(client.shows("Panel_achievement"));
    client.advance(.1);
    finger.tap(tab, 0);
    EXPECT_TRUE(client.shows("Panel_achievement"));
}

TEST(TwoPlaces, CloseOneRewardAfterTheOther) {
    Client client;
    Finger finger{client.logIn().enterCity().advance(1)};
    double read = .7;
    for (const Point at : {AT_THE_EDGE, Point{660, 200}, AT_THE_EDGE}) {
        client.open("UIReward", Value::list({{{"configid", GOLD}, {"count", 1}}})).advance(std::exchange(read, .35));
        finger.tap(at, .4);
        EXPECT_FALSE(client.isOpen("UIReward"));
    }
}

TEST(OnePlace, AnswersOneQuestionAtATime) {  // the second one is below the first
    Client client;
    Finger finger{client};
    std::string answers;
    g_confirm("?", [&] { answers += "below"; });
    g_confirm("?", [&] { answers += "above "; }, {.key = 7});
    const Point ok = finger.on("Button_Sure");
    client.advance(1);
    for (int taps = 0; taps < 2; taps++) finger.tap(ok, .25);
    EXPECT_EQ(answers, "above ");
    client.advance(.45);
    finger.tap(ok, 0);
    EXPECT_EQ(answers, "above below");
}

TEST(OnePlace, TellsWhyAQuestionThatHasOpenedThereTakesNoAnswerYet) {
    Client client;
    Finger finger{client};
    bool agreed = false;
    g_confirm("?", [] {});
    const Point ok = finger.on("Button_Sure");
    g_manager->cleanAll();
    finger.tap(ok, 0);
    g_confirm("?", [&] { agreed = true; });
    client.advance(.45);
    finger.tap(ok, .7);
    EXPECT_EQ(client.toasts(), "点得太快了，请看清后再点");
    EXPECT_FALSE(agreed);
    finger.tap(ok, 0);
    EXPECT_TRUE(agreed);
}
