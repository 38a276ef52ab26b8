#include "client.h"
#include "proto/player.h"
#include "tables/campaign.h"

TEST(OnlineRewards, OpenWithTheTimeOfTheDayAndAreTakenOnce) {
    Client client;
    const auto online = [](int64_t seconds, int64_t taken) {
        return player::OnlineFlag{.times = seconds, .flag = taken};
    };
    client.answer(player::MSG_PLAYER_ONLINE_TIME_RESP{.flag = online(29, 0)});
    client.open("UILineReward");
    EXPECT_EQ(client.text("Text_today_fight_num"), "00:00:01");
    client.tap("ListView_goods[0]");
    EXPECT_TRUE(client.isOpen("UITipsItem")) << "too early: it only tells what it is";
    g_closeDlgWithName("UITipsItem");
    EXPECT_FALSE(client.widget("ListView_goods[0]").dot().on);
    client.advance(1);
    EXPECT_TRUE(client.widget("ListView_goods[0]").dot().on);
    client.tap("ListView_goods[0]");
    EXPECT_EQ(client.sent(), "MSG_PLAYER_ONLINE_AWARD_REQ configid: 1");
    EXPECT_EQ(client.text("Text_today_fight_num"), "00:01:30");

    client.answer(
        player::MSG_PLAYER_ONLINE_AWARD_RESP{.flag = online(30, 1), .award = {{.configid = 8002, .count = 50}}});
    EXPECT_TRUE(client.isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    client.tap("ListView_goods[0]");
    EXPECT_EQ(client.sent(), "");
    EXPECT_TRUE(client.shows("ListView_goods[0]/Image_get"));

    const RowsOf<TAB_HangupTime> rows = g_tabSrc<TAB_HangupTime>();
    const int64_t last = rows[rows.size() - 1].Time;
    client.answer(player::MSG_PLAYER_ONLINE_TIME_RESP{.flag = online(last - 3599, 1)}).advance(0);
    EXPECT_EQ(client.text("Text_today_fight_num"), "00:59:59");
    client.answer(player::MSG_PLAYER_ONLINE_TIME_RESP{.flag = online(last, 1)}).advance(0);
    EXPECT_FALSE(client.shows("Text_today_fight_num"));
}
