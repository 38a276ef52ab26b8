#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "platform/widgets/stage.h"
#include "platform/xml.h"

namespace {
struct Layouts : testing::Test {
    Stage stage;
    std::vector<std::string> reports;

    Layouts() {
        onReport = [this](const std::string& problem) { reports.push_back(problem); };
    }

    ~Layouts() override { onReport = nullptr; }

    Node& show(const std::string& layout) {
        stage.root.clear();
        Node& shown = stage.root.add(readLayout(XmlFile("test.xml", layout))).setFill();
        stage.arrange();
        return shown;
    }
};

std::string boxOf(const Node& node) {
    const Point at = node.toStage({0, 0});
    char text[60];
    snprintf(text, sizeof text, "%g,%g %gx%g", at.x, at.y, node.size().width, node.size().height);
    return text;
}
}  // namespace

TEST_F(Layouts, ArrangeWhatPanelsHold) {
    const struct {
        const char *panel, *a, *b, *c;  // the expected places of three widgets
    } cases[] = {
        {R"(arrange="row" gap="10")", "10,60 50x20", "70,50 30x40", "110,60 60x20"},
        {R"(arrange="row" gap="10" align="left" padding="0 0 0 5")", "5,60 50x20", "65,50 30x40", "105,60 60x20"},
        {R"(arrange="column" gap="5" padding="10")", "65,95 50x20", "75,50 30x40", "60,25 60x20"},
        {R"(arrange="column" align="top")", "65,120 50x20", "75,80 30x40", "60,60 60x20"},
        {R"(arrange="row" wrap="true" gap="30" align="left")", "0,110 50x20", "80,100 30x40", "0,50 60x20"},
        {"", "65,60 50x20", "75,50 30x40", "60,60 60x20"},
    };

    for (const auto& c : cases) {
        Node& layout =
            show(std::string("<Layout><Panel align='left bottom'><Panel width='180' height='140' ") + c.panel + R"(>
            <Panel name="a" width="50" height="20"/><Panel name="hidden" width="99" height="99" hidden="true"/>
            <Panel name="b" width="30" height="40"/><Panel name="c" width="60" height="20"/></Panel></Panel></Layout>)");
        EXPECT_EQ(boxOf(layout["a"]), c.a) << c.panel;
        EXPECT_EQ(boxOf(layout["b"]), c.b) << c.panel;
        EXPECT_EQ(boxOf(layout["c"]), c.c) << c.panel;
        EXPECT_FLOAT_EQ(layout["hidden"].size().width, 99);
    }
}

TEST_F(Layouts, ShareTheRoomThatIsLeft) {
    Node& layout = show(R"(<Layout><Panel arrange="column" fill="true" padding="20">
        <Panel name="head" height="100"/><Panel name="list" grow="1"/>
        <Panel name="foot" arrange="row" gap="10"><Panel name="l" grow="1" height="50"/><Panel name="r" grow="3" height="50"/></Panel>
        </Panel></Layout>)");
    EXPECT_EQ(boxOf(layout["list"]), "20,70 680x1090");
    EXPECT_EQ(boxOf(layout["r"]), "197.5,20 502.5x50");
    stage.setSize({800, 1280});  // a wider window
    EXPECT_EQ(boxOf(layout["list"]), "20,70 760x1090");
}

TEST_F(Layouts, WhatHasAHeightAndGrowsTakesItsPartBesides) {
    Node& layout = show(R"(<Layout><Panel arrange="column" fill="true">
        <Panel name="a" height="800" grow="1"><Panel name="icon" style="fitted" width="300" height="600"/></Panel>
        <Panel name="b" height="480" grow="3"/></Panel></Layout>)");

    const struct {
        float high;
        const char *a, *b, *icon;
    } cases[] = {{1280, "0,480 720x800", "0,0 720x480", "160,480"},
                 {1680, "0,780 720x900", "0,0 720x780", "135,780"},
                 {2080, "0,1080 720x1000", "0,0 720x1080", "135,1130"},
                 {1080, "0,330 720x750", "0,0 720x330", "172.5,330"}};

    for (const auto& c : cases) {
        stage.setSize({720, c.high});
        EXPECT_EQ(boxOf(layout["a"]), c.a);
        EXPECT_EQ(boxOf(layout["b"]), c.b);
        EXPECT_EQ(boxOf(layout["icon"]), std::string(c.icon) + " 300x600");
    }
}

TEST_F(Layouts, FollowTextsAndVisibilityButNotWhatCodeHasMoved) {
    Node& layout = show(R"(<Layout><Panel arrange="row" gap="10" align="left bottom"><Text name="Text_a" text="1"/>
        <Panel name="b" width="10" height="10"/><Panel name="moved" width="10" height="10"/></Panel></Layout>)");
    layout["moved"].setPosition(300, 5);
    const float before = layout["b"].position().x;
    layout["Text_a"].setText("1234567");
    stage.arrange();
    EXPECT_GT(layout["b"].position().x, before + 40);
    layout["Text_a"].setVisible(false);
    stage.arrange();
    EXPECT_FLOAT_EQ(layout["b"].position().x, 0);
    EXPECT_FLOAT_EQ(layout["moved"].position().x, 300);
}

TEST_F(Layouts, TextsWrapShrinkAndAreCutInTheirBoxes) {
    Node& layout = show(R"(<Layout><Panel arrange="column" width="300">
        <Text name="Text_wrap" wrap="true" size="24" text="每天上线都能领到一份礼物，连续七天还有大奖等着你。"/>
        <Text name="Text_long" size="24" text="每天上线都能领到一份礼物"/>
        <Text name="Text_cut" size="24" text="每天上线都能领到一份礼物，连续七天还有大奖"/></Panel></Layout>)");
    EXPECT_EQ(layout["Text_wrap"].pieces().size(), 3u);
    EXPECT_GE(layout["Text_wrap"].size().height, 3 * 24);
    EXPECT_FALSE(layout["Text_long"].cut());
    EXPECT_TRUE(layout["Text_cut"].cut());
}

TEST_F(Layouts, RunsOfSeveralStylesFlowAroundPicturesAndWidgets) {
    Node& layout = show(R"(<Layout><Text name="Text_rich" width="200" wrap="true" size="20"/></Layout>)");
    Node& text = layout["Text_rich"];
    int taps = 0;
    std::vector<::Run> runs;
    runs.push_back({"获得"});
    runs.push_back({"圣光骑士的碎片", {255, 0, 0}, true});
    runs.push_back({});
    runs.back().picture = "res/icon/Item/item_1.png";
    runs.back().box = {40, 40};
    runs.push_back({});
    runs.back().node = std::make_unique<Node>();
    runs.back().node->setSize(30, 30).name = "inside";
    runs.back().box = {30, 30};
    runs.push_back({"查看"});
    runs.back().tap = [&] { taps++; };
    text.setRuns(std::move(runs));
    stage.frame(0);
    EXPECT_EQ(text.text(), "获得圣光骑士的碎片查看");
    ASSERT_EQ(text.pieces().size(), 5u);
    EXPECT_EQ(text.pieces()[1].run->color.r, 255);
    EXPECT_LT(text.pieces()[2].at.y, text.pieces()[1].at.y);  // the second line
    EXPECT_GT(text.size().height, 60);
    const Point widget = layout["inside"].toStage({0, 0}), own = text.toStage(text.pieces()[3].at);
    EXPECT_FLOAT_EQ(widget.x, own.x);
    EXPECT_FLOAT_EQ(widget.y, own.y);
    const Piece& link = text.pieces()[4];
    stage.touch(Touch::Began, text.toStage({link.at.x + 5, link.at.y + 5}));
    stage.touch(Touch::Ended, text.toStage({link.at.x + 5, link.at.y + 5}));
    stage.frame(0);
    EXPECT_EQ(taps, 1);
    text.setText("都没有了");
    EXPECT_FALSE(layout.find("inside"));
}

TEST_F(Layouts, TellMistakesByLineAndShowTheRest) {
    show(
        "<Layout>\n<Text name=\"Text_a\" widht=\"3\"/>\n<Slider/>\n<Panel width=\"wide\" arrange=\"ring\" "
        "align=\"up\"/>\n"
        "<Text color=\"rot\" hidden=\"yes\" padding=\"1 2 3\"/>\n</Layout>");
    EXPECT_EQ(reports, (std::vector<std::string>{"test.xml:2: no attribute widht", "test.xml:3: no widget kind Slider",
                                                 "test.xml:4: no number: width=wide", "test.xml:4: no arrangement ring",
                                                 "test.xml:4: no side up", "test.xml:5: no colour rot",
                                                 "test.xml:5: neither true nor false: hidden=yes",
                                                 "test.xml:5: padding takes 1, 2 or 4 numbers: 1 2 3"}));
    reports.clear();
    Node& broken = show("<Layout>\n<Panel>\n</Layout>");
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].compare(0, 10, "test.xml:3"), 0) << reports[0];
    EXPECT_TRUE(broken.find("Panel_touch"));  // a notice that can be closed
    reports.clear();
    EXPECT_TRUE(loadLayout("res/ccs/UINobody.csb"));
    EXPECT_EQ(reports.size(), 1u);
}

TEST_F(Layouts, ListsShareACell) {
    Node& layout =
        show(R"(<Layout><ListView name="ListView_a"><Panel name="Panel_row"><Text name="Text_a"/></Panel></ListView>
        <ListView name="ListView_b" cell="Panel_row"/></Layout>)");
    layout["ListView_b"].fill(std::vector<int>{7}, [](Node& cell, int number) { cell["Text_a"].setText(number); });
    EXPECT_EQ(layout["Text_a"].text(), "7");
    EXPECT_TRUE(reports.empty());
    // Cells that hold themselves, or each other again and again, come to an end.
    std::string cells;
    for (int i = 0; i < 60; i++) {
        const std::string next = std::to_string((i + 1) % 60);
        cells += "<Panel name='" + std::to_string(i) + "'><ListView cell='" + next + "'/><ListView cell='" + next +
                 "'/></Panel>";
    }
    for (const std::string& layout : {std::string("<Panel name='a'><ListView cell='a'/></Panel>"), cells}) {
        reports.clear();
        show("<Layout>" + layout + "</Layout>");
        EXPECT_FALSE(reports.empty());
    }
}

TEST_F(Layouts, AnEditionLaysItsOwnOverTheStandardOnes) {
    folders = {};
    EXPECT_FALSE(loadLayout("res/ccs/UIArenaBuy.csb")->find("Button_slippage"));
    folders.edition = "marlo";
    EXPECT_TRUE(loadLayout("res/ccs/UIArenaBuy.csb")->find("Button_slippage"));
    EXPECT_TRUE(loadLayout("res/ccs/UIMail.csb")->find("ListView_mail"));
    folders.edition.clear();
}

TEST_F(Layouts, AnUnknownStyleIsToldWithItsPlaceEachTime) {
    Node& shown = show("<Layout>\n<Button name='one' style='small purple'/>\n<Button style='small purple'/></Layout>");
    EXPECT_EQ(reports,
              (std::vector<std::string>{"test.xml:2: no style Button purple", "test.xml:3: no style Button purple"}));
    EXPECT_EQ(shown["one"].size().height, 54) << "its other styles hold";
}

TEST_F(Layouts, AWidgetCanBelongToOneEdition) {
    const char* layout =
        "<Layout><Text name='price' text='gems' edition='standard'/>"
        "<Text name='price' text='coins' edition='marlo'/></Layout>";
    EXPECT_EQ(show(layout)["price"].text(), "gems");
    folders.edition = "marlo";
    EXPECT_EQ(show(layout)["price"].text(), "coins");
    folders.edition = "";
    show("<Layout><Text edition='merlo'/></Layout>");
    EXPECT_EQ(reports, std::vector<std::string>{"test.xml:1: no edition merlo"});
}

TEST_F(Layouts, AStyleCanBelongToOneEdition) {
    const char* layout = "<Layout><Panel name='page' style='page marlo.barless'/></Layout>";
    const float withBars = show(layout)["page"].arrangement().bottom;
    folders.edition = "marlo";
    EXPECT_LT(show(layout)["page"].arrangement().bottom, withBars);
    folders.edition = "";
}

TEST_F(Layouts, AWindowShowsHowItIsClosed) {
    const auto window = [&](const std::string& attributes, const std::string& content) -> Node& {
        return show("<Layout><Panel name='Panel_touch' style='backdrop'/><Panel name='window' style='window' " +
                    attributes + "><Panel height='200'/>" + content + "</Panel></Layout>");
    };
    Node& plain = window("", "");
    EXPECT_LT(plain["closing_hint"].centre().y, plain["window"].toStage({0, 0}).y);
    const float height = plain["window"].size().height;
    EXPECT_FALSE(window("hint=''", "").find("closing_hint"));
    EXPECT_FALSE(window("", "<Button name='Button_cancel'/>").find("closing_hint"));
    EXPECT_TRUE(window("", "<Button style='close' edition='marlo'/>").find("closing_hint"));

    Node& crossed = window("", "<Button name='cross' style='close'/>");
    EXPECT_FALSE(crossed.find("closing_hint"));
    EXPECT_EQ(crossed["window"].size().height, height) << "the button takes no room";
    EXPECT_EQ(stage.hit(crossed["window"].toStage({625, height - 15})), &crossed["cross"]);
}

TEST_F(Layouts, RowsThatGrowShareTheRoomOfTheirListUpToTheirLimit) {
    Node& list = show(
        "<Layout><ListView name='list' width='200' height='560' gap='20'><Panel height='100' grow='.5'/></ListView>"
        "</Layout>")["list"];
    for (const auto& [rows, height] : {std::pair(2, 150), {4, 125}, {9, 100}}) {
        list.fillCells(size_t(rows), [](Node&, int) {});
        stage.arrange();
        EXPECT_EQ(list.cell(0)->size().height, height) << rows;
    }
}

TEST_F(Layouts, AListIsAsHighAsItsRowsWithinLimitsAndSaysWhenItIsEmpty) {
    Node& shown = show(
        "<Layout><Panel style='window'><ListView name='list' gap='0' shortest='80' tallest='300' "
        "empty='nothing'><Panel height='50'/></ListView></Panel></Layout>");
    Node& list = shown.add(shown.children[0]->clone())["list"];
    EXPECT_EQ(list.text(), "") << "not before its data have come";
    for (const auto& [rows, height] : {std::pair(0, 230), {1, 80}, {4, 200}, {40, 300}}) {
        list.fillCells(size_t(rows), [](Node&, int) {});
        stage.arrange();
        EXPECT_EQ(list.size().height, height) << rows;
        EXPECT_EQ(list.text(), rows ? "" : "nothing");
    }
}

TEST_F(Layouts, CopyWidgetsWithTheirOwnWordsAndChildren) {
    Node& layout = show(R"(<Layout>
        <Panel name="a" width="10"><Text name="word" text="一"/><Panel name="deep" like="c"/></Panel>
        <Panel name="b" like="a" width="20"><Text name="own" text="二"/></Panel>
        <Panel name="c"><Text name="last" text="三"/></Panel>
        <Panel name="field" like="BattleField:Panel_heros"/></Layout>)");
    EXPECT_EQ(layout["b"]["word"].text() + layout["b"]["own"].text() + layout["b"]["deep"]["last"].text(), "一二三");
    EXPECT_EQ(layout["a"].size().width + layout["b"].size().width, 30);
    EXPECT_FALSE(layout["a"].find("own"));
    EXPECT_EQ(layout["field"]["Panel_hero_18"].position().x, 585);
    EXPECT_TRUE(reports.empty()) << reports.front();

    std::string many = "<Panel name='0'/>";
    for (int i = 1; i < 40; i++) {
        const std::string one = "<Panel like='" + std::to_string(i - 1) + "'/>";
        many += "<Panel name='" + std::to_string(i) + "'>" + one + one + "</Panel>";
    }
    for (const std::string& wrong :
         {std::string("<Panel name='a'>\n<Panel like='a'/></Panel>"), std::string("\n<Panel like='nobody'/>"),
          std::string("\n<Panel like='No:body'/>"), many}) {
        reports.clear();
        show("<Layout>" + wrong + "</Layout>");
        EXPECT_FALSE(reports.empty());
        if (wrong != many) EXPECT_EQ(reports.back().substr(0, 11), "test.xml:2:") << reports.back();
    }
}
