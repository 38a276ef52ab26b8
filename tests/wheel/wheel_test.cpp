// The lucky wheel and the advice on getting stronger.
#include "cache/ActivityCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "client.h"
#include "practice/world.h"
#include "tables/city.h"

namespace {
struct Wheel : testing::Test {
    Client client;

    void enter(bool veteran = true) {
        (veteran ? client.logInVeteran() : client.logIn()).role().give({{1004, 40}, {1005, 2}});
        if (!veteran) client.role().player.lv = 14;
        client.advance(.1).enterCity();
        tell("UICity.bringIntoView", "Button_lucky");
        client.advance(.5).tap("Button_lucky").advance(.5);
    }

    static const turntable::Table& wheel(int64_t mode) { return *ActivityCache->luckTurnTable.wheel(mode); }
    static int64_t scrolls() { return ItemCache->getItemCount(1004); }

    size_t litSlot() {
        for (size_t slot = 1; slot <= 8; slot++)
            if (client.shows(Words{"Panel_rotary", slot, "/Image_select"}.text)) return slot;
        return 0;
    }
};
}  // namespace

TEST_F(Wheel, TheLightStopsOnWhatIsWon) {
    enter(false);
    const int64_t held = scrolls();
    client.tap("Button_ten");
    EXPECT_EQ(client.toasts(), "贵族3可使用");
    client.tap("Button_one").advance(.5).tap("Button_high");
    for (int frames = 0; frames < 400 && !client.isOpen("UILuckyReward"); frames++) client.advance(0.016);
    const turntable::Reward won = wheel(1).rewardlist.at(litSlot() - 1);
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), g_tab<TAB_Item>(won.itemid)->s_Name);
    EXPECT_EQ(client.text("Text_totalpoints"), "10/1,000");
    EXPECT_EQ(client.widget("ListView_get_tips").cells(), 5);

    client.advance(.5).tap("Button_1_0").advance(.6).tap("Button_sure").advance(.5);
    EXPECT_EQ(scrolls(), held - 2);
    client.tap("Button_high");
    EXPECT_EQ(client.text("Text_totalpoints"), "0/1,000");
    EXPECT_EQ(client.widget("ListView_get_tips").cells(), 4);
}

TEST_F(Wheel, EveryDrawOfTheOrdinaryWheelCountsForItsTasks) {
    enter();
    const auto draw = [this](int64_t mode, int64_t count) {
        const int64_t before = practice::progressOf(client.role(), practice::TreasureHunt);
        send(turntable::MSG_TURNTABLE_RURN_REQ{.ttype = mode, .count = count});
        client.advance(.1);
        return practice::progressOf(client.role(), practice::TreasureHunt) - before;
    };
    EXPECT_EQ(draw(1, 10), 10);
    EXPECT_EQ(draw(2, 1), 0);
}

TEST_F(Wheel, ABoxWaitsWithItsDotsUntilItIsClaimed) {
    enter();
    client.tap("Button_ten").advance(5).tap("Button_1_0").advance(.6).tap("Button_sure").advance(.5);
    const auto dots = [&] {
        return client.widget("Panel_box_1/Button_Chest").dot().on + client.widget("Button_ordinary").dot().on +
               client.widget("Button_lucky").dot().on;
    };
    EXPECT_EQ(dots(), 3);
    const int64_t gold = g_player.gold;
    client.tap("Panel_box_1/Button_Chest").advance(.5);
    EXPECT_EQ(g_player.gold, gold + 50000);
    EXPECT_EQ(dots(), 0);
    client.logInAnew();
    EXPECT_EQ(wheel(1).boxscore, 200);
    EXPECT_EQ(wheel(1).boxmark, 1);
}

TEST_F(Wheel, ARefreshIsFreeThenPaidThenFreeAgain) {
    enter();
    const int64_t diamonds = g_player.diamond;
    client.tap("Button_refresh").advance(1);
    EXPECT_TRUE(client.shows("Text_next_time") && g_player.diamond == diamonds);
    client.tap("Button_refresh").advance(1);
    EXPECT_EQ(g_player.diamond, diamonds) << "the price is told first";
    client.tap("Button_refresh").advance(1);
    EXPECT_EQ(g_player.diamond, diamonds - 50);

    client.tap("Button_refresh").role().player.diamond = 0;  // it will be refused
    EXPECT_FALSE(client.shows("Panel_rotary1"));
    EXPECT_TRUE(client.advance(1).shows("Panel_rotary1"));
    EXPECT_TRUE(client.skip(3 * 3600).shows("Text_beFresh"));
}

TEST_F(Wheel, ARefusedAgainFreesItAndLeavingInMidSpinStillShowsTheReward) {
    if (marlo()) GTEST_SKIP() << "there the main bar is hidden at the wheel";
    enter();
    client.tap("Button_one").advance(5).tap("Button_1_0").role().pay({{1004, scrolls()}});
    client.advance(.6).role().give({{1004, 1}});
    client.tap("Button_sure").advance(.5).tap("Button_one").advance(.5).tap("Button_btn_func7").advance(.5);
    EXPECT_TRUE(client.isOpen("UILuckyReward") && !client.isOpen("UILucky"));
    EXPECT_FALSE(client.widget("Button_1_0").bright());
}

TEST(Advice, ScoresFollowTheHeroesAndRowsLeadOn) {
    Client client;
    client.logIn().role().player.lv = 12;
    const auto levelScore = [&] {
        client.advance(.5).tap("Button_btn_func9").advance(.5).tap("Button_lineup").advance(.5);
        return std::stoi(client.tap("Button_stronger_2").text("ListView_stronger[0]/Text_score"));
    };
    client.advance(.1).enterCity();
    const int before = levelScore();
    client.tap("ListView_stronger[0]/Button_go").advance(.5).tap("Button_lv_up");
    EXPECT_GT(levelScore(), before);

    client.tap("Button_stronger_3").tap("ListView_show[0]/Button_unfurl").tap("ListView_show[2]/Button_unfurl");
    EXPECT_FALSE(client.advance(.1).shows("ListView_show[0]/ListView_sources"));
    client.tap("ListView_show[2]/ListView_sources[2]/Button_goto");  // its first source stands last
    EXPECT_TRUE(client.isOpen("UITower") && !client.isOpen("UIStronger"));
}
