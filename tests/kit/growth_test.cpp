#include "kit/growth.h"

#include "cache/player.h"
#include "client.h"
#include "kit/returns_popup.h"
#include "kit/selection.h"

TEST(Selection, KeepsItsLimitAndItsKind) {
    using Result = Selection::Result;
    Selection alike(2, [](int64_t id) { return id / 10; });
    const std::pair<int64_t, Result> taps[] = {{11, Result::Added}, {21, Result::OtherKind}, {12, Result::Added},
                                               {13, Result::Full},  {11, Result::Removed},   {13, Result::Added}};
    for (const auto& [id, result] : taps) EXPECT_EQ(alike.toggle(id), result) << id;
    EXPECT_EQ(alike.ids(), (std::vector<int64_t>{12, 13}));

    Selection one(1);
    one.toggle(1);
    EXPECT_EQ(one.toggle(2), Result::Moved);
    EXPECT_EQ(one.ids(), std::vector<int64_t>{2});
}

TEST(Returns, AddUpInTheOrderOfTheirFirstAppearance) {
    Awards all;
    addReturns(all, {{8005, 100}, {1001, 2}});
    addReturns(all, {{8015, 10}, {8005, 500}}, 2);
    std::string seen;
    for (const item::Award& one : all) seen += Words{one.configid, "x", one.count, " "}.text;
    EXPECT_EQ(seen, "8005x1100 1001x2 8015x20 ");
}

TEST(GrowthButton, RepeatsUntilSomethingStandsInTheWay) {
    Client client;
    Node& button = g_manager->root.add(std::make_unique<Node>(Node::Kind::Button)).setSize(100, 100);
    int64_t level = 0, top = 3;
    g_player.gold = 50;
    const auto step = [&] { return GrowthStep{{{8001, 10}}, level >= top}; };
    GrowthButton raise(
        button, step,
        [&] {
            level++;
            g_player.gold -= 10;
        },
        Short::Silent);

    raise.repeat(GrowthButton::Repeat::Timed, .4);
    raise.start();
    client.advance(3);
    EXPECT_EQ(level, 3);
    EXPECT_EQ(client.toasts(), "已满级");

    top = 10;
    raise.repeat(GrowthButton::Repeat::AfterAnswer, .2);
    raise.start();
    client.advance(1);
    EXPECT_EQ(level, 4);  // it waits for the answer
    for (int answers = 0; answers < 3; answers++) {
        raise.answered();
        client.advance(.3);
    }
    EXPECT_EQ(level, 5);  // the gold is gone
    EXPECT_FALSE(raise.running());
}
