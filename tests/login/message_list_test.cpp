// Messages that concern the whole login.
#include "cache/FightCache.h"
#include "cache/player.h"
#include "client.h"
#include "kit/marquee.h"
#include "proto/activity.h"
#include "proto/chapter.h"
#include "proto/faction.h"
#include "proto/zone.h"

TEST(MessageList, FillsTheLinesOfTheMarquee) {
    Client client;
    const TAB_Item& item = *g_tab<TAB_Item>(1007);
    const std::string color = "#C(#" + std::string(g_tab<TAB_Color>(item.Quality + 1)->s_Color) + ")";

    const struct {
        int64_t configid;
        std::string content, line;
    } cases[] = {{1, "小满=1007", "恭喜小满召唤到" + color + std::string(item.s_Name)},
                 {2, "小满=FF0000=木灯", "恭喜小满获得#C(#FF0000)木灯"},
                 {3, "1007", "1007登上了格斗道场第一名！"},
                 {4, "小满=星光", "小满的公会【星光】通关了公会副本！"},
                 {4, "小满", "小满的公会【"},
                 {3, "甲=乙", "甲登上了格斗道场第一名！乙"},
                 {999, "随便=说说", "随便=说说"}};
    for (const auto& one : cases) EXPECT_EQ(bulletinLine(one.configid, one.content), one.line) << one.content;
    EXPECT_EQ(bulletinLine(3, "#C(#ff0000)红").find("#C(#ff"), std::string::npos)
        << "players bring no colours with them";
}

TEST(MessageList, AReplayFromTheStatisticsDoesNotOpenTheChatEarly) {
    Client client;
    client.enterCity();
    client.openSample("UIFightData").advance(.5);
    client.widget("Button_video").setVisible(true);  // as with tables that open replays before the chat
    client.advance(.1).tap("Button_video").advance(.5);
    EXPECT_TRUE(client.isOpen("UIFight") && client.isOpen("UIMainHomeChat"));
    EXPECT_FALSE(client.shows("Button_chat"));
}

TEST(MessageList, RemindsOfIdleRewardsBeforeTheyStopGrowing) {
    Client client;
    const player::MSG_PLAYER_GETGUIDE_RESP finished{.guide1 = 99999};
    g_player.lv = 1;
    g_player.vipLv = 2;  // the idle rewards grow for twelve hours
    for (const int hours : {9, 10}) {
        g_player.boxaward_time = g_server_time - hours * 3600 - 1;
        client.answer(finished);
        EXPECT_EQ(client.isOpen("UISureAgain"), hours == 10);
    }
    client.answer(player::MSG_PLAYER_GETGUIDE_RESP{});
    EXPECT_EQ(g_learn_id, 1001);
    EXPECT_TRUE(client.advance(1).isOpen("UIGuide"));
}

TEST(MessageList, TellsWhatHasCome) {
    Client client;
    client.answer(activity::MSG_ACTIVITY_GETCDK_RESP{.award = {{.configid = 1007, .count = 1}}});
    EXPECT_TRUE(client.isOpen("UIReward"));
    client.answer(faction::MSG_FACTION_ACTIVE_UPDATE_RESP{.num = 5})
        .answer(player::MSG_PLAYER_NOTICE_RESP{.notice = "灯会"});
    EXPECT_EQ(client.toasts(), g_getStrById(752 /*公会活跃*/) + "+5\n灯会");
    client.sent();
    client.answer(lineup::MSG_LINEUP_SAVE_RESP{.returncode = 1026});
    EXPECT_EQ(client.sent(), "MSG_LINEUP_LIST_REQ");
}
