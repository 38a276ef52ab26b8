#include "client.h"

// What is shown, from the top.
static std::string lines(Client& client) {
    UIBase* const list = g_manager->find("UITipsList");
    if (!list) return "";
    std::vector<std::pair<float, std::string>> shown;
    for (auto& line : list->root()["Panel_tips"].children)
        if (line->visible()) shown.push_back({-line->position().y, (*line)["Text_des"].text()});
    std::sort(shown.begin(), shown.end());
    std::string all;
    for (const auto& line : shown) all += line.second + " ";
    client.toasts();
    return all;
}

TEST(Toasts, LiftEachOtherAndLeaveFromTheTop) {
    Client client;
    g_openTips("一");
    client.advance(1.75);
    EXPECT_EQ(lines(client), "一 ");
    client.advance(.1);
    EXPECT_FALSE(client.isOpen("UITipsList"));

    for (const char* text : {"一", "二", "三", "四"}) {
        g_openTips(text);
        client.advance(.2);
    }
    EXPECT_EQ(lines(client), "二 三 四 ");
    client.advance(1.55);  // 1.75 seconds after the last one
    EXPECT_EQ(lines(client), "二 三 四 ");
    client.advance(.1);
    EXPECT_EQ(lines(client), "三 四 ");
    client.advance(.4);
    EXPECT_EQ(lines(client), "四 ");
    client.advance(.4);
    EXPECT_FALSE(client.isOpen("UITipsList"));
}

TEST(Toasts, ARepeatedOneReplacesTheFormerOneButNotThatOfAnotherItem) {
    Client client;
    for (const int64_t item : {GOLD, DIAMONDS, GOLD}) g_showListTips(g_getStrById(1564 /*获得%s%s*/, {item, 10}));
    EXPECT_EQ(lines(client), "获得10 获得10 ");
}

TEST(Toasts, OnlyRichOnesReadMarkup) {
    Client client;
    g_openTips("#C(#FF0000)红");
    g_showListTips("#C(#FF0000)红");
    g_showTipsById(1621 /*%s级开启*/, {999});
    EXPECT_EQ(lines(client), "#C(#FF0000)红 红 暂未开放 ");
}

TEST(Toasts, TheSingleOneFillsItsSlotsAndFoldsAway) {
    const struct {
        Value said;
        const char* text;
    } cases[] = {{Value::list({"a%sb%sc"}), "a%sb%sc"},
                 {Value::list({"a%sb%sc", 1}), "a1bc"},
                 {Value::list({"a%sb", 1, 2, 3}), "a1b2"},
                 {Value::list({"a%sb%s", Value::list({"x"})}), "axb"}};

    for (const auto& c : cases) {
        Client client;
        g_openDlgWithName("UITips").setData(c.said);
        EXPECT_EQ(client.advance(.7).text("Text_des"), c.text);
        EXPECT_FALSE(client.advance(.2).isOpen("UITips"));
    }
}
