#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "cache/player.h"
#include "client.h"
#include "kit/attributes.h"
#include "kit/cost.h"
#include "kit/dates.h"
#include "kit/follow.h"
#include "kit/quantity.h"
#include "kit/stand.h"
#include "kit/tabs.h"
#include "platform/clips/clip_player.h"
#include "platform/xml.h"
#include "practice/role.h"
#include "proto/item.h"
#include "tables/load.h"

static Node& show(Client& client, const std::string& layout) {
    Node& node = client.stage().root.add(readLayout(XmlFile("kit", "<Layout>" + layout + "</Layout>"))).setFill();
    client.stage().arrange();
    return node;
}

static void tap(Client& client, Node& widget) {
    client.stage().touch(Touch::Began, widget.centre());
    client.stage().touch(Touch::Ended, widget.centre());
    client.advance(.05);
}

TEST(Kit, TabsOpenPagesUnlessRefused) {
    Client client;
    Node& screen =
        show(client, R"(<Panel role="tabs" arrange="row"><Text/><Button name="Button_a"/><Button name="Button_b"/>
        <Button name="Button_c"/></Panel>)");
    std::string pages;
    Tabs tabs(
        screen, [&](int64_t page) { pages += std::to_string(page); }, [](int64_t page) { return page != 3; });
    tabs.select(1);
    for (const char* button : {"Button_b", "Button_b", "Button_c"}) tap(client, screen[button]);
    EXPECT_EQ(pages, "12");
    EXPECT_EQ(tabs.page(), 2);
    EXPECT_TRUE(screen["Button_a"].bright() && !screen["Button_b"].bright());
}

TEST(Kit, CostsAreHeldOrAskedFor) {
    Client client;
    client.answer(item::MSG_ITEM_BAG_RESP{.item = {{.id = 1, .configid = 1001, .count = 50}}});
    g_player.active_money = {0, 7};

    const struct {
        Cost cost;
        int64_t times;
        bool held;
    } cases[] = {{{}, 9, true},
                 {{{1001, 50}}, 1, true},
                 {{{1001, 50}}, 2, false},
                 {{{1001, 10}, {80032, 7}}, 1, true},
                 {{{1001, 10}, {80032, 8}}, 1, false},
                 {{{1001, INT64_MAX}}, INT64_MAX, false}};
    for (const auto& c : cases) EXPECT_EQ(holds(c.cost, c.times), c.held);

    EXPECT_FALSE(holdsOr(Short::Silent, {{1001, 51}}));
    EXPECT_FALSE(client.isOpen("UIGetAway"));
    EXPECT_FALSE(holdsOr(Short::Sources, {{1001, 51}}));
    EXPECT_TRUE(client.isOpen("UIGetAway"));

    const char* one = R"(<Panel role="cost"><Image role="picture"/><Text role="number"/></Panel>)";
    Node& panel = show(client, std::string(one) + one + one);
    drawCost(panel, {{1001, 20}, {1002, 1}}, 3);
    EXPECT_EQ(panel.children[0]->role("number")->text(), "50/60");
    EXPECT_EQ(panel.children[1]->role("number")->text(), "0/3");
    EXPECT_FALSE(panel.children[2]->visible());
    drawCost(panel, {{1001, 20}}, 1, CostLook::Price);
    EXPECT_EQ(panel.children[0]->role("number")->text(), "20");
}

TEST(Kit, WhatShowsHoldingsFollowsThem) {
    Client client;
    client.logIn();
    const int64_t held = heldOf(1001);
    Node& panel = show(client, R"(<Text name="Text_held"/>
        <Panel role="cost"><Image role="picture"/><Text role="number"/></Panel>)");
    showHeld(panel["Text_held"], 1001);
    drawCost(panel, {{1001, held + 5}});
    const Node& number = *panel.role("number");
    EXPECT_EQ(number.color()->g, RED.g);
    client.role().give({{1001, 7}});
    client.advance(.1);
    EXPECT_EQ(panel["Text_held"].text(), std::to_string(held + 7));
    EXPECT_EQ(number.text(), Words({held + 7, "/", held + 5}).text);
    EXPECT_NE(number.color()->g, RED.g);

    showHeld(panel["Text_held"], 1002);  // follows another item from now on
    client.role().give({{1001, 1}});
    client.advance(.1);
    EXPECT_EQ(panel["Text_held"].text(), std::to_string(heldOf(1002)));
}

TEST(Kit, DoorsOpenWhileThePlayerLooksAtThem) {
    for (const char* hall : {"UIIsland", "UISeverFightMain", "UITreasure"}) {
        Client client;
        client.logIn().open(hall).advance(.5);
        EXPECT_TRUE(client.shows("Image_noopen")) << hall;
        g_player.lv = g_player.worldLv = g_player.svropenday = 300;
        EXPECT_FALSE(client.advance(.1).shows("Image_noopen")) << hall;
    }
}

TEST(Kit, AttributesShowWhatTheyGain) {
    Client client;
    Node& list = show(client, R"(<ListView name="ListView_a" width="400" height="400"><Panel height="30">
        <Text role="line"/><Text role="next"/><Text role="gain"/></Panel></ListView>)")["ListView_a"];
    drawAttributes(list, change(attributesOf({{2, 100}, {3, 10}, {2, 50}}), attributesOf({{2, 400}, {106, 250}})));
    client.advance(.1);
    std::string all;
    for (int i = 0; i < list.cells(); i++) {
        for (const char* role : {"line", "next", "gain"})
            if (Node* text = list.cell(i)->role(role); text->visible()) all += text->text() + " ";
        all += "| ";
    }
    EXPECT_EQ(all, "生命 150 400 +250 | 攻击 10 0 -10 | 暴伤 0% 2.5% +2.5% | ");
}

TEST(Kit, QuantityStaysInItsRange) {
    Client client;
    Node& screen = show(client, R"(<Panel arrange="row"><Button role="minus" name="Button_minus"/>
        <Button role="plus" name="Button_plus"/><Button role="most" name="Button_most"/>
        <Panel width="90" height="60"><Text role="number" name="Text_n"/>
        <TextField role="field" name="TextField_n" label="Text_n" fill="true"/></Panel></Panel>)");
    int changes = 0;
    Quantity amount(screen, [&] { changes++; });
    amount.lowToast = 1100 /*不能再少了*/;
    amount.highToast = 1101 /*不能再多了*/;
    amount.stepsTell = true;
    amount.range(1, 12);
    EXPECT_TRUE(amount.value() == 1 && screen["Button_minus"].grey() && !screen["Button_plus"].grey());
    for (const char* button : {"Button_plus", "Button_plus"}) tap(client, screen[button]);
    EXPECT_EQ(screen["Text_n"].text(), "3");
    EXPECT_EQ(client.toasts(), "");
    for (const char* button : {"Button_most", "Button_plus"}) tap(client, screen[button]);
    EXPECT_EQ(amount.value(), 12);
    EXPECT_EQ(client.toasts(), g_getStrById(1101 /*不能再多了*/));
    const std::pair<const char*, int64_t> typed[] = {
        {"5", 5}, {"0", 1}, {"99999999999999999999", 12}, {"", 1}, {"40", 12}};
    for (const auto& [text, value] : typed) {
        tap(client, screen["TextField_n"]);
        for (int i = 0; i < 3; i++) client.stage().key(Key::Backspace);
        client.stage().typeText(text);
        client.stage().key(Key::Enter);
        client.advance(.05);
        EXPECT_EQ(amount.value(), value) << text;
    }
    amount.range(1, 4);
    EXPECT_EQ(amount.value(), 4);
    amount.range(1, 0);  // nothing can be had
    EXPECT_EQ(amount.value(), 1);
    EXPECT_GT(changes, 8);
}

TEST(Dates, TellTheYearOnlyFromAfar) {
    Client client;
    const auto at = [](int month, int year) { return g_getAppointTimestamp(7, 5, 9, 3, month, year); };
    setServerTime(at(1, 2026));
    EXPECT_EQ(momentText(at(12, 2025)), "12月3日 09:05");
    EXPECT_EQ(periodText(at(3, 2025), at(3, 2026)), "2025年3月3日 - 3月3日");
    EXPECT_EQ(momentText(0), "");
}

TEST(Figure, StandsOnItsCloudInTheMarloEditionOnly) {
    const std::string folder = testing::TempDir() + "cloud_rows" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/TAB_ModelInfo_1") << "TAB_ModelInfo[-1]={\"Cloud\"}\nTAB_ModelInfo[987]={2}\n";
    ASSERT_EQ(loadTables({folder}, "TAB_ModelInfo"), std::vector<std::string>());
    std::filesystem::remove_all(folder);
    {
        Client client("");
        EXPECT_TRUE(makeFigure("987")->children.empty());
    }
    Client client("marlo");
    EXPECT_TRUE(makeFigure("986")->children.empty());
    const auto figure = makeFigure("987");
    ASSERT_EQ(figure->children.size(), 1u);
    EXPECT_EQ(ClipPlayer::of(*figure->children[0])->clip(), "animation2");
}
