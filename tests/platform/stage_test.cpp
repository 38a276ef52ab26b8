#include "platform/widgets/stage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "platform/xml.h"

namespace {
struct Playground : testing::Test {
    Stage stage;
    std::string did;
    std::vector<std::string> reports;

    Playground() {
        onReport = [this](const std::string& problem) { reports.push_back(problem); };
    }

    ~Playground() override { onReport = nullptr; }

    Node& show(const char* layout) {
        Node& shown = stage.root.add(readLayout(XmlFile("test.xml", layout))).setFill();
        stage.arrange();
        return shown;
    }

    Fn note(const char* word) {
        return [this, word] { did += word; };
    }

    std::string take() { return std::exchange(did, ""); }

    void advance(double seconds) {
        for (int i = int(std::lround(seconds * 60)); i > 0; i--) stage.frame(1 / 60.);
    }

    void tap(Point at) {
        stage.touch(Touch::Began, at);
        stage.touch(Touch::Ended, at);
        stage.frame(0);
    }

    void drag(Point from, Point by, int frames = 10) {
        stage.touch(Touch::Began, from);
        for (int i = 1; i <= frames; i++) {
            stage.touch(Touch::Moved,
                        {from.x + by.x * float(i) / float(frames), from.y + by.y * float(i) / float(frames)});
            stage.frame(1 / 60.);
        }
        stage.touch(Touch::Ended, {from.x + by.x, from.y + by.y});
        stage.frame(0);
    }
};

using Time = Playground;
using Touches = Playground;
}  // namespace

// --- time ----------------------------------------------------------------------------------------------------------
TEST_F(Time, StepsRunWhenTheyAreDueAndPassOnWhatIsLeft) {
    Node& a = stage.root.add(std::make_unique<Node>());
    Node& b = stage.root.add(std::make_unique<Node>());
    std::vector<double> times;
    const auto clock = [&] { times.push_back(stage.now()); };
    a.run(sequence({wait(.3), call(note("a1 ")), wait(.3), call(note("a2 ")), call(clock)}));
    b.after(.45, note("b "));
    b.every(.25, note("e "));
    stage.frame(1);  // one long frame
    EXPECT_EQ(take(), "e a1 b e a2 e e ");
    EXPECT_EQ(times, std::vector<double>{.6});
    b.stopAll();
    a.run(repeat(sequence({wait(.1), call(note("x"))}), 3), 7);
    advance(.2);
    EXPECT_EQ(take(), "xx");
    a.stop(7);
    advance(1);
    EXPECT_EQ(take(), "");
}

TEST_F(Time, WhatTakesNoTimeWaitsForTheNextFrame) {
    Node& node = stage.root.add(std::make_unique<Node>());
    node.after(0, [&] {
        did += "1";
        node.after(0, note("2"));
    });
    node.every(0, note("."));
    EXPECT_EQ(take(), "");
    stage.frame(0);
    EXPECT_EQ(take(), "1.");
    stage.frame(5);
    EXPECT_EQ(take(), "2.");
    stage.frame(0);
    EXPECT_EQ(take(), ".");
}

TEST_F(Time, MovementsEndExactly) {
    Node& node = stage.root.add(std::make_unique<Node>());
    node.run(together({moveTo({100, 50}, 1), sequence({scaleTo(2, .5), fadeTo(0, .5)}), rotateTo(90, 2)}));
    node.run(moveBy({0, 10}, .5));  // adds up with the other
    advance(.5);
    EXPECT_NEAR(node.position().x, 50, .01);
    EXPECT_NEAR(node.scale().x, 2, .01);
    advance(1.5);
    EXPECT_FLOAT_EQ(node.position().x, 100);
    EXPECT_FLOAT_EQ(node.opacity(), 0);
    EXPECT_FLOAT_EQ(node.rotation(), 90);
    node.run(curveTo({100, 150}, {0, 150}, {0, 50}, 1));
    advance(.5);
    EXPECT_NEAR(node.position().x, 50, .01);
    EXPECT_NEAR(node.position().y, 125, .01);
}

TEST_F(Time, AllEndsWithTheWidget) {
    Node& panel = stage.root.add(std::make_unique<Node>());
    Node& node = panel.add(std::make_unique<Node>());
    node.companion = std::shared_ptr<void>(nullptr, [this](void*) { did += "freed "; });
    node.after(.1, [&] {
        panel.remove();
        did += node.name + "removed ";  // still there until the frame ends
        node.after(0, note("never"));
    });
    node.after(.2, note("never"));
    stage.frame(1);
    stage.frame(1);
    EXPECT_EQ(take(), "removed freed ");
}

TEST_F(Time, ACallbackThatThrowsIsReportedAndTheRestGoesOn) {
    Node& node = stage.root.add(std::make_unique<Node>());
    node.name = "Panel_odd";
    node.every(.1, [] { throw std::runtime_error("odd"); });
    node.every(.1, note("."));
    stage.update = [](double) { throw 7; };
    advance(.3);
    EXPECT_EQ(take(), "...");
    ASSERT_GE(reports.size(), 2u);
    EXPECT_EQ(reports[0], "a callback of the screens failed");
    EXPECT_EQ(std::count(reports.begin(), reports.end(), "a callback of Panel_odd failed: odd"), 1);
}

TEST_F(Time, AWidgetThatThrowsWhileItIsArrangedCostsOnlyItself) {
    static bool fails;

    struct Odd {
        Odd() = default;

        Odd(const Odd&) {
            if (fails) throw std::runtime_error("odd");
        }

        void operator()() const {}
    };

    Node& layout = show(R"(<Layout><Panel arrange="column">
        <ScrollView name="odd" width="100" height="100"><Panel width="100" height="300"/></ScrollView>
        <Text name="text" text="a"/></Panel></Layout>)");
    layout["odd"].onMoved(Odd()).scrollTo(100);
    fails = true;
    layout["odd"].children[0]->setSize(100, 150);  // the view must scroll now, and copies its callback, which throws
    const float before = layout["text"].size().width;
    layout["text"].setText("much longer than the view above it");
    stage.frame(0);
    fails = false;
    EXPECT_GT(layout["text"].size().width, before);
    EXPECT_EQ(reports, std::vector<std::string>{"the arrangement of odd failed: odd"});
}

TEST_F(Time, TimelinesMoveWidgetsAndTellTheirEvents) {
    Node& layout = show(R"(<Layout><Panel name="Panel_a" width="10" height="10"/>
        <Timeline name="open" length="1"><Event at=".5" name="half"/><Event at="1" name="open_over"/>
          <Move widget="Panel_a" at="0" x="-100" opacity="0"/><Move widget="Panel_a" at="1"/></Timeline></Layout>)");
    const auto event = [this](const std::string& name) { did += name + " "; };
    const Point home = layout["Panel_a"].toStage({0, 0});
    EXPECT_TRUE(layout.play("open", event));
    EXPECT_FLOAT_EQ(layout["Panel_a"].toStage({0, 0}).x, home.x - 100);
    advance(.5);
    EXPECT_EQ(take(), "half ");
    EXPECT_NEAR(layout["Panel_a"].opacity(), .5, .01);
    advance(1);
    EXPECT_EQ(take(), "open_over ");
    EXPECT_FLOAT_EQ(layout["Panel_a"].toStage({0, 0}).x, home.x);
    EXPECT_FALSE(layout.play("close", event));
    EXPECT_TRUE(layout.play("open", event, true));
    advance(2);
    EXPECT_EQ(take(), "half open_over half open_over ");
}

// --- touches -------------------------------------------------------------------------------------------------------
TEST_F(Touches, ATapCountsOnWhatTheFingerWentDownOn) {
    Node& layout = show(R"(<Layout><ListView name="list" width="300" height="200" align="left bottom">
        <Panel name="row" height="100"/></ListView>
        <Panel name="sign" touch="true" width="100" height="40" align="left bottom" x="400"/></Layout>)");
    Node &list = layout["list"], &sign = layout["sign"];
    list.fillCells(5, [this](Node& row, int index) {
        row.setTouchable(true).onTap([this, index] { did += "row" + std::to_string(index) + " "; });
    });
    sign.onTap(note("sign "));
    stage.frame(0);
    const Point place = sign.position();

    const struct {
        const char* what;
        Point finger;
        Fn meanwhile;
        Point leaves;
        const char* tapped;
    } cases[] = {
        {"it slides", {410, 35}, [&] { sign.setPosition(place.x, place.y - 30); }, {410, 35}, "sign "},
        {"it grows", {410, 5}, [&] { sign.setAnchor(0, 0).setScale(1, -1); }, {410, 5}, "sign "},
        {"the finger leaves", {410, 35}, [] {}, {410, 60}, ""},
        {"it is hidden", {410, 35}, [&] { sign.setVisible(false); }, {410, 35}, ""},
        {"its window is", {410, 35}, [&] { layout.setVisible(false); }, {410, 35}, ""},
        {"it is locked", {410, 35}, [&] { sign.setTouchable(false); }, {410, 35}, ""},
        {"its list scrolls", {50, 150}, [&] { list.scrollTo(100); }, {50, 150}, ""},
        {"its list scrolls a little", {50, 150}, [&] { list.scrollTo(5); }, {50, 150}, "row0 "},
    };

    for (const auto& one : cases) {
        stage.touch(Touch::Began, one.finger);
        stage.frame(0);
        one.meanwhile();
        stage.frame(0);
        stage.touch(Touch::Ended, one.leaves);
        stage.frame(0);
        EXPECT_EQ(take(), one.tapped) << one.what;
        layout.setVisible(true);
        sign.setVisible(true).setTouchable(true).setScale(1).setPosition(place);
        list.scrollTo(0);
        stage.frame(0);
    }
}

TEST_F(Touches, WhatIsMadeAnewUnderTheFingerIsStillTapped) {
    Node& rows = show(R"(<Layout><Panel name="rows"/></Layout>)")["rows"].setFill();
    const auto make = [&](const char* name, const char* words) {
        rows.clear();
        Node& row = rows.add(std::make_unique<Node>()).setSize(200, 100);
        row.name = name;
        row.add(std::make_unique<Node>(Node::Kind::Text)).setText(words);
        Node& buy = row.add(std::make_unique<Node>()).setSize(100, 100);
        buy.name = "buy";
        buy.onTap(note(words));
    };

    const struct {
        const char *name, *words, *tapped;
        float way;
    } cases[] = {{"row", "tea", "tea", 0}, {"row", "rice", "", 0}, {"shelf", "tea", "", 0}, {"row", "tea", "", 120}};

    for (const auto& one : cases) {
        make("row", "tea");
        stage.frame(0);
        const Point finger = rows["buy"].centre();
        stage.touch(Touch::Began, finger);
        stage.frame(0);
        make(one.name, one.words);
        stage.frame(0);
        stage.touch(Touch::Ended, {finger.x + one.way, finger.y});
        stage.frame(0);
        EXPECT_EQ(take(), one.tapped) << one.name << " " << one.words << " " << one.way;
    }
}

TEST_F(Touches, ASwipeToARowThatReadsTheSameTapsNeither) {
    Node& rows = stage.root.add(std::make_unique<Node>()).setFill();
    const auto make = [&] {
        rows.clear();
        for (const float y : {100.f, 300.f}) {
            Node& row = rows.add(std::make_unique<Node>()).setSize(200, 100).setPosition(100, y).onTap(note("row "));
            row.name = "row";
        }
        stage.frame(0);
    };
    for (const float leaves : {100.f, 300.f}) {
        make();
        stage.touch(Touch::Began, {100, 100});
        stage.frame(0);
        make();
        stage.touch(Touch::Ended, {100, leaves});
        stage.frame(0);
        EXPECT_EQ(take(), leaves == 100 ? "row " : "");
    }
}

TEST_F(Touches, TheFrontMostWidgetTakesThem) {
    Node& back = stage.root.add(std::make_unique<Node>()).setSize(200, 200).onTap(note("back "));
    Node& front = stage.root.add(std::make_unique<Node>()).setSize(100, 100).setPosition(0, 0).onTap(note("front "));
    back.setPosition(0, 0);
    stage.frame(0);
    tap({50, 50});
    tap({150, 50});
    tap({250, 50});
    EXPECT_EQ(take(), "front back ");
    back.setZ(1);
    tap({50, 50});
    front.setZ(2).setScale(.4f);
    tap({50, 50});
    tap({30, 30});
    back.setRotation(45).setAnchor(.5f, .5f).setPosition(400, 400);
    tap({305, 305});  // a corner that has turned away
    tap({400, 270});
    EXPECT_EQ(take(), "back back front back ");
    back.setVisible(false);
    tap({400, 400});
    EXPECT_EQ(take(), "");
}

TEST_F(Touches, AFilterSeesThemFirstAndMayKeepThem) {
    Node& button = stage.root.add(std::make_unique<Node>()).setSize(100, 100).setPosition(0, 0).onTap(note("tap "));
    Node& guide = stage.root.add(std::make_unique<Node>());
    bool pass = false;
    stage.setFilter(guide, [&](const Touch& touch) {
        did += touch.phase == Touch::Began ? "began " : "ended ";
        return pass;
    });
    tap({50, 50});
    pass = true;
    tap({50, 50});
    guide.remove();
    tap({50, 50});
    EXPECT_EQ(take(), "began began ended tap tap ");
    EXPECT_FALSE(button.pressed());
}

TEST_F(Touches, AKnobFollowsTheFingerAndAHandlerMayRemoveIt) {
    Node& knob = stage.root.add(std::make_unique<Node>(Node::Kind::Button)).setSize(40, 40).setPosition(100, 100);
    knob.onTouch([&](const Touch& touch) {
        if (touch.phase == Touch::Moved) knob.setPosition(touch.at.x, 100);
        if (touch.phase == Touch::Ended) knob.remove();
    });
    knob.onTap(note("never"));
    drag({100, 100}, {300, 40});
    EXPECT_EQ(take(), "");
    EXPECT_TRUE(stage.root.children.empty());
}

TEST_F(Touches, ACheckBoxTellsWhatThePlayerChanged) {
    Node& box = stage.root.add(std::make_unique<Node>(Node::Kind::CheckBox)).setSize(40, 40).setPosition(20, 20);
    box.onChecked([this](bool on) { did += on ? "on " : "off "; });
    tap({20, 20});
    box.setChecked(true);
    tap({20, 20});
    EXPECT_EQ(take(), "on off ");
}

TEST_F(Touches, TheWordsAfterABoxTickIt) {
    Node& row = show(
        R"(<Layout><Panel arrange="row"><CheckBox name="box"/><Text name="words" text="words"/></Panel></Layout>)");
    tap(row["words"].centre());
    EXPECT_TRUE(row["box"].checked());
}
