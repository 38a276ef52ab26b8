// Short games of the restless player; tools/play has the long ones.
#include "restless.h"

#include "client.h"

namespace {
class Restless : public testing::TestWithParam<std::tuple<std::string, bool>> {};

// A screen that takes every tap and can't be left.
struct UITestTrap : UIBase {
    void onInit() override { _root.setTouchable(true).setFill(); }
};
LAYOUT(UITestTrap, "")
SCREEN(UITestTrap)
}  // namespace

INSTANTIATE_TEST_SUITE_P(All, Restless, testing::Combine(testing::Values("", "marlo"), testing::Bool()));

TEST_P(Restless, FindsNothingWrong) {
    RestlessPlayer player(
        {.steps = 240, .days = 3, .veteran = std::get<1>(GetParam()), .edition = std::get<0>(GetParam())});
    player.play();
    for (const auto& [problem, steps] : player.problems) ADD_FAILURE() << problem << "\n" << steps;
    EXPECT_GT(player.reached.size(), 10u);
}

TEST(RestlessPlayer, TellsOfATrap) {
    RestlessPlayer player({.steps = 1, .days = 0});
    g_manager->after(.25, [] { g_openDlgWithName("UITestTrap", DlgManager::_study); });
    g_manager->frame(.3);
    player.play();
    ASSERT_EQ(player.problems.size(), 1u);
    EXPECT_NE(player.problems.begin()->first.find("UITestTrap"), std::string::npos);
}
