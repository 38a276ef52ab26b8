#include "cache/player.h"
#include "client.h"
#include "kit/video_row.h"

using namespace warreport;

TEST(BattleReports, RefusalsChangeNoRowAndLeaveTheLibraryOpen) {
    Client client;
    client.open("UIVideo", {{"_type", 26}});
    client.answer(MSG_WARREPORT_LIST_RESP{
        .fighttype = 26,
        .recordlist = {{.id = 4, .praise = 2, .ack = {.name = "晨羽", .serverid = 2, .server_flag = "S2"}}}});
    EXPECT_EQ(client.text("Panel_line_show/Text_player_name"), "(S2)晨羽");
    client.tap("Button_click").answer(MSG_WARREPORT_PRAISE_RESP{.returncode = 1019});
    client.tap("Button_collect").answer(MSG_WARREPORT_COLLECTION_RESP{.returncode = 1019});
    client.tap("Button_round").answer(player::MSG_PLAYER_PLAY_BACK_RESP{.returncode = 1009});
    EXPECT_EQ(client.text("Text_click_num") + client.text("Text_collect") + client.text("Text_playit_num"), "2收藏0");
    EXPECT_FALSE(VideoCache->collectTimes);

    client.toasts();
    client.sent();
    VideoCache->collectTimes = 20;
    VideoCache->praise = 5;
    client.tap("Button_click").tap("Button_collect");
    EXPECT_EQ(client.toasts() + client.sent(),
              g_getStrById(1611 /*今日点赞次数已用完*/) + "\n" + g_getStrById(1494 /*收藏已满，请先取消一些收…*/));
}

TEST(BattleReports, StatisticsReplayTheBattleOfTheRowsServer) {
    Client client;
    g_player.lv = 100;
    client.open("UIVideo", {{"_type", 26}});
    client.answer(MSG_WARREPORT_LIST_RESP{
        .fighttype = 26, .recordlist = {{.id = 4, .battleid = 77, .instance = 9, .note = {{.atk = 1}}}}});
    client.sent();
    const std::string asked = client.tap("Button_round").sent();
    EXPECT_NE(asked.find("battleid: 77"), asked.npos);
    client.answer(player::MSG_PLAYER_PLAY_BACK_RESP{.returncode = 1009});
    client.tap("Button_data").advance(.3).tap("UIFightData/Button_video");
    EXPECT_EQ(client.sent(), asked);
}

TEST(BattleReports, PraisedCollectedReplayedSharedAndPlayedFromTheChat) {
    Client client;
    client.logInVeteran()
        .enterCity()
        .advance(.5)
        .tap("Button_system_UIVideo")
        .advance(.4)
        .tap("Button_myfriend_3")
        .advance(.1);
    const int64_t gold = g_player.gold, shares = std::stoll(client.text("Text_share_num"));
    client.tap("Button_click").advance(.1).tapFast("Button_collect", 2);  // the second tap takes nothing back
    EXPECT_GT(g_player.gold, gold);
    EXPECT_EQ(client.text("Text_clickit"), g_getStrById(999 /*今日已点赞：%s*/, {"1/5"}));
    client.tap("Button_collect_show").advance(.4);
    EXPECT_EQ(client.text("Text_collect_num"), g_getStrById(1009 /*已收藏：%s*/, {"1/20"}));
    client.tap("Button_collect").advance(.1);
    g_closeDlgWithName("UIVideoCollect");
    EXPECT_EQ(client.text("Text_collect"), g_getStrById(980 /*收藏*/));

    client.tap("Button_round").advance(.5);
    EXPECT_TRUE(client.isOpen("UIFight") && !client.isOpen("UIVideo"));
    g_manager->find("UIFight")->closeUI();
    EXPECT_FALSE(client.advance(.4).widget("Button_myfriend_3").bright());
    client.tap("Button_share").advance(.4).tap("Button_world").advance(.2);
    EXPECT_EQ(client.text("Text_share_num"), std::to_string(shares + 1));

    client.skipTo("00:01").advance(1.2);
    EXPECT_EQ(client.text("Text_clickit"), g_getStrById(999 /*今日已点赞：%s*/, {"0/5"}));
    client.tap("Button_back").tap("Button_chat").advance(.4).tap("ListView_world[5]/Image_bg").advance(.2);
    EXPECT_TRUE(client.isOpen("UIFight") && !client.isOpen("UIChat"));
}

TEST(BattleReports, AnOwnBattleIsListedAndItsReplayLeadsBackToTheList) {
    Client client;
    client.logInVeteran().enterCity();
    send(player::MSG_PLAYER_PLAY_REQ{.playerid = 1100, .linetype = 1});
    client.open("UIVideo", {{"_type", 18}}).tap("Button_records_show").advance(.4);
    EXPECT_EQ(client.text("Panel_line_show/Text_player_name"), g_player.name);
    client.tap("Button_round").advance(.5);
    g_manager->find("UIFight")->closeUI();
    EXPECT_TRUE(client.advance(.4).isOpen("UIVideoRecords"));
}
