#include <gtest/gtest.h>

#include <numeric>

#include "platform/widgets/stage.h"
#include "platform/xml.h"

namespace {
struct Lists : testing::Test {
    Stage stage;
    int drawn = 0;

    Node& show(const std::string& list) {
        stage.root.clear();
        Node& shown = stage.root.add(readLayout(XmlFile("test.xml", "<Layout>" + list + "</Layout>")));
        shown.setFill();
        stage.arrange();
        return *shown.children[0];
    }

    void fill(Node& list, int count) {
        std::vector<int> data(static_cast<size_t>(count));
        std::iota(data.begin(), data.end(), 0);
        list.fill(std::move(data), [this](Node& cell, int datum) {
            cell["Text_n"].setText(datum);
            drawn++;
        });
        stage.frame(0);
    }

    void drag(Point from, float dy, int frames = 6) {
        stage.touch(Touch::Began, from);
        for (int i = 1; i <= frames; i++) {
            stage.touch(Touch::Moved, {from.x, from.y + dy * float(i) / float(frames)});
            stage.frame(1 / 60.);
        }
        stage.touch(Touch::Ended, {from.x, from.y + dy});
        stage.frame(1 / 60.);
    }

    void rest() {
        for (int i = 0; i < 300; i++) stage.frame(1 / 60.);
    }
};

constexpr const char* LIST = R"(<ListView name="ListView_a" width="400" height="500" gap="10">
    <Panel height="90" touch="true"><Text name="Text_n"/></Panel></ListView>)";
}  // namespace

TEST_F(Lists, DrawOnlyWhatIsNear) {
    Node& list = show(LIST);
    fill(list, 2000);
    EXPECT_LE(drawn, 8);
    EXPECT_FALSE(list.cell(100));
    list.showRow(1000);
    stage.frame(0);
    ASSERT_TRUE(list.cell(1000));
    EXPECT_EQ((*list.cell(1000))["Text_n"].text(), "1000");
    EXPECT_FLOAT_EQ(list.cell(1000)->toStage({0, 90}).y, list.toStage({0, 500}).y);  // first in view
    EXPECT_LE(list.children.size(), 10u);
    list.scrollTo(100);
    stage.frame(0);
    EXPECT_FLOAT_EQ(list.cell(1999)->toStage({0, 0}).y, list.toStage({0, 0}).y);
    EXPECT_DOUBLE_EQ(list.scrolled(), 100);
    fill(list, 3);  // fewer: the content is back in view
    EXPECT_DOUBLE_EQ(list.scrolled(), 0);
    EXPECT_TRUE(list.cell(2) && !list.cell(3));
}

TEST_F(Lists, FollowTheFingerSlideOnAndComeBack) {
    Node& list = show(LIST);
    fill(list, 100);
    int taps = 0;
    const auto tapped = [&] { taps++; };
    list.cell(2)->onTap(tapped);
    const Point middle = list.cell(2)->centre();
    drag(middle, 120);
    const double let = list.scrolled();
    EXPECT_GT(let, 0);
    stage.touch(Touch::Began, middle);  // stops it, and taps nothing
    stage.touch(Touch::Ended, middle);
    stage.frame(0);
    EXPECT_EQ(taps, 0);
    drag(middle, 200);
    for (int i = 0; i < 90; i++) stage.frame(1 / 60.);  // it still moves, but too slowly to see
    int index = 0;
    while (!list.cell(index) || !list.cell(index)->covers(middle)) index++;
    list.cell(index)->onTap(tapped);
    stage.touch(Touch::Began, middle);
    stage.touch(Touch::Ended, middle);
    stage.frame(0);
    EXPECT_EQ(taps, 1);
    drag(middle, 200);
    rest();
    EXPECT_GT(list.scrolled(), let);
    list.scrollTo(0);
    drag(middle, -200);
    EXPECT_LT(list.scrolled(), 0);  // beyond the end
    rest();
    EXPECT_DOUBLE_EQ(list.scrolled(), 0);
    list.setTouchable(false);
    drag(middle, 200);
    EXPECT_DOUBLE_EQ(list.scrolled(), 0);
    list.scrollTo(100, .3);
    rest();
    EXPECT_DOUBLE_EQ(list.scrolled(), 100);
}

TEST_F(Lists, PlaceTheirCells) {
    // Five places of 80 with a gap of 5: a cell of 60 stands in the middle of its place.
    Node& grid = show(R"(<ListView columns="5" width="420" height="300" gap="5" centre="true">
        <Panel width="60" height="60"><Text name="Text_n"/></Panel></ListView>)");
    fill(grid, 7);
    EXPECT_FLOAT_EQ(grid.cell(0)->position().x, 10);
    EXPECT_FLOAT_EQ(grid.cell(6)->position().x, 95);
    EXPECT_FLOAT_EQ(grid.cell(6)->position().y, 300 - 2 * 60 - 5);
    fill(grid, 3);  // one short row stands in the middle
    EXPECT_FLOAT_EQ(grid.cell(1)->position().x + 30, 210);

    Node& row = show(R"(<ListView across="true" width="420" height="100" gap="20" centre="true">
        <Panel width="100" height="80"><Text name="Text_n"/></Panel></ListView>)");
    fill(row, 2);
    EXPECT_FLOAT_EQ(row.cell(0)->position().x, 100);
    EXPECT_FLOAT_EQ(row.cell(0)->position().y, 10);
    fill(row, 9);
    row.scrollTo(100);
    stage.frame(0);
    EXPECT_FLOAT_EQ(row.cell(8)->toStage({100, 0}).x, row.toStage({420, 0}).x);
}

TEST_F(Lists, HaveMoreColumnsOnATabletWhereTheyAreWiderThere) {
    const auto columns = [this](const char* width, const char* cell) {
        Node& grid = show(Words{R"(<ListView columns="5" height="300" gap="10" width=")", width, "\"><Panel ", cell,
                                R"( height="60"><Text name="Text_n"/></Panel></ListView>)"}
                              .text.c_str());
        fill(grid, 20);
        int first = 0;
        while (grid.cell(first + 1)->position().y == grid.cell(0)->position().y) first++;
        return first + 1;
    };
    EXPECT_EQ(columns("660", R"(width="120")"), 5);
    stage.setSize({960, 1280});
    EXPECT_EQ(columns("900", R"(width="120")"), 6);
    EXPECT_EQ(columns("560", R"(width="60")"), 5) << "in a window, which is as wide as on a phone";
    EXPECT_EQ(columns("900", ""), 5) << "these grow";
}

TEST_F(Lists, ARowIsAsWideAsAllItsCells) {
    for (const char* width : {R"(width="30")", ""}) {  // with a fixed width, or with that of their texts
        Node& around = show(R"(<Panel arrange="row"><ListView across="true" height="40" gap="10" padding="0 5 0 5">
            <Panel )" + std::string(width) +
                            R"( height="40"><Text name="Text_n" width="30"/></Panel></ListView></Panel>)");
        fill(*around.children[0], 9);
        for (int i = 0; i < 3; i++) stage.frame(0);
        EXPECT_FLOAT_EQ(around.children[0]->size().width, 5 + 9 * 30 + 8 * 10 + 5) << width;
    }
}

TEST_F(Lists, RowsMayBeOfDifferentHeight) {
    Node& list = show(R"(<ListView width="400" height="500" gap="10"><Panel arrange="column">
        <Text name="Text_n" wrap="true"/></Panel></ListView>)");
    std::vector<std::string> words;
    for (int i = 0; i < 100; i++) {
        words.emplace_back();
        for (int n = i % 7; n >= 0; n--) words.back() += "一行大约十五个字左右，所以这些字需要好几行。";
    }
    list.fill(words, [](Node& cell, const std::string& text) { cell["Text_n"].setText(text); });
    const auto check = [&](int from, int to) {
        for (int i = from; i < to; i++) {
            ASSERT_TRUE(list.cell(i) && list.cell(i + 1)) << i;
            EXPECT_NEAR(list.cell(i)->position().y,
                        list.cell(i + 1)->position().y + list.cell(i + 1)->size().height + 10, .1);
        }
    };
    stage.frame(0);
    check(0, 3);
    EXPECT_GT(list.cell(1)->size().height, list.cell(0)->size().height + 20);
    list.scrollTo(100);
    stage.frame(0);
    check(97, 99);
    EXPECT_NEAR(list.cell(99)->toStage({0, 0}).y, list.toStage({0, 0}).y, 1);
}

TEST_F(Lists, AreAsHighAsTheirRows) {
    Node& list = show(R"(<ListView name="ListView_a" width="400" gap="10">
        <Panel arrange="column"><Panel name="Panel_long" height="300"/><Panel height="50"/></Panel></ListView>)");
    list.fill(std::vector<bool>{false, true, false},
              [](Node& cell, bool isLong) { cell["Panel_long"].setVisible(isLong); });
    stage.frame(0);
    EXPECT_FLOAT_EQ(list.size().height, 50 + 10 + 350 + 10 + 50);
}

TEST_F(Lists, HoldRowsThatCodeAddsToo) {
    Node& list = show(R"(<ListView width="400" height="100" gap="10"/>)");
    for (int i = 0; i < 3; i++) list.add(std::make_unique<Node>()).setSize(100, float(30 + 10 * i));
    stage.frame(0);
    EXPECT_FLOAT_EQ(list.children[0]->toStage({0, 30}).y, list.toStage({0, 100}).y);
    list.scrollTo(100);
    EXPECT_FLOAT_EQ(list.children[2]->toStage({0, 0}).y, list.toStage({0, 0}).y);
    list.clear();
    list.add(std::make_unique<Node>()).setSize(100, 30);
    stage.frame(0);
    EXPECT_FLOAT_EQ(list.children[0]->toStage({0, 30}).y, list.toStage({0, 100}).y);
}

TEST_F(Lists, ATapMayFillThemAnew) {
    Node& list = show(LIST);
    std::function<void(int)> draw = [&](int count) {
        list.fill(std::vector<int>(size_t(count)),
                  [&, count](Node& cell, int) { cell.onTap([&] { draw(count - 1); }); });
    };
    draw(6);
    for (int left = 5; left >= 0; left--) {
        const Point at = list.cell(0)->centre();
        stage.touch(Touch::Began, at);
        stage.touch(Touch::Ended, at);
        stage.frame(0);
        EXPECT_EQ(list.cells(), left);
    }
}

TEST_F(Lists, AFingerThatSlipsTapsAndOneThatDragsMovesThemFromWhereTheyStand) {
    Node& list = show(LIST);
    int taps = 0;
    list.fill(std::vector<int>(30), [&](Node& cell, int) { cell.onTap([&] { taps++; }); });
    stage.frame(0);
    const Point from = list.cell(0)->centre();
    const auto moved = [&] { return list.cell(0)->centre().y - from.y; };
    const auto drag = [&](float way) {
        float most = 0;  // the furthest that the list moves in one frame
        stage.touch(Touch::Began, from);
        for (float by = 2; by <= way; by += 2) {
            const float before = moved();
            stage.touch(Touch::Moved, {from.x, from.y + by});
            stage.frame(1 / 60.);
            most = std::max(most, moved() - before);
        }
        stage.touch(Touch::Ended, {from.x, from.y + way});
        stage.frame(0);
        return most;
    };
    EXPECT_EQ(drag(12), 0);
    EXPECT_EQ(taps, 1);
    EXPECT_FLOAT_EQ(drag(60), 2);
    EXPECT_GT(moved(), 40);
    EXPECT_EQ(taps, 1);
}

TEST_F(Lists, PagesSnap) {
    Node& pages = show(R"(<PageView width="300" height="200"><Panel/><Panel/><Panel/></PageView>)");
    int moved = 0;
    pages.onMoved([&] { moved++; });
    const Point from = pages.centre();
    stage.touch(Touch::Began, from);
    for (int i = 1; i < 8; i++) {
        stage.touch(Touch::Moved, {from.x - 12 * float(i), from.y});
        stage.frame(1 / 60.);
    }
    stage.touch(Touch::Ended, {from.x - 84, from.y});  // not half a page, but quick
    rest();
    EXPECT_EQ(pages.page(), 1);
    EXPECT_FLOAT_EQ(pages.children[1]->toStage({0, 0}).x, pages.toStage({0, 0}).x);
    pages.showPage(2);
    rest();
    EXPECT_EQ(pages.page(), 2);
    EXPECT_GT(moved, 5);
}

TEST_F(Lists, AScrollViewMovesBothWays) {
    Node& view = show(R"(<ScrollView width="300" height="200"><Panel width="1000" height="900"/></ScrollView>)");
    view.scrollTo({100, 0});
    EXPECT_FLOAT_EQ(view.children[0]->toStage({1000, 900}).x, view.toStage({300, 200}).x);
    EXPECT_FLOAT_EQ(view.children[0]->toStage({1000, 900}).y, view.toStage({300, 200}).y);
    view.scrollTo({0, 100});
    EXPECT_FLOAT_EQ(view.children[0]->toStage({0, 0}).y, view.toStage({0, 0}).y);
    EXPECT_FLOAT_EQ(view.scrolledBoth().y, 100);
}
