#include "cache/ArenaCache.h"
#include "cache/RankCache.h"
#include "cache/player.h"
#include "client.h"
#include "practice/world.h"

using namespace ranking;

TEST(Ranks, TheOwnRowAndThePodiumFollowTheAnswer) {
    Client client;
    g_player.id = 1;
    client.open("UITowerRank");
    EXPECT_EQ(client.sent(), "MSG_RANKING_INFO_REQ rank: 5");
    EXPECT_EQ(client.text("Panel_my_rank/Text_rank_all"), g_getStrById(624 /*未上榜*/));
    client.answer(MSG_RANKING_INFO_RESP{.ranker = {{.id = 2, .name = "晨羽", .param = 90}, {.id = 1, .param = 80}}});
    EXPECT_EQ(client.widget("Panel_my_rank/Image_rank_all").picture(), "number_2.png");
    EXPECT_EQ(client.text("Panel_my_rank/Text_total_num"), "80");
    EXPECT_EQ(client.text("Panel_hero_3/Text_player_name"), g_getStrById(620 /*虚位以待*/));
    client.tap("Panel_hero_1/Panel_hero");
    EXPECT_EQ(client.sent(), "MSG_PLAYER_LOOK_REQ playerid: 2 linetype: 1");
}

TEST(Ranks, TheEditionOffersTheBoxesOnItsLists) {
    Client client("marlo");
    client.answer(MSG_RANKING_BOX_RESP{.ranktype = 5, .list = {{.boxindex = 1, .list = {{.id = 2}}}}});
    EXPECT_TRUE(client.open("UITowerRank", 5).widget("Button_box").dot().on);
    g_closeDlgWithName("UITowerRank");
    EXPECT_FALSE(client.open("UITowerRank", 21).shows("Button_box"));
}

TEST(Ranks, TheSecondTabWaitsForItsLevel) {
    Client client;
    g_player.lv = 59;
    client.open("UIRank").tap("Button_all_rank");
    EXPECT_EQ(client.toasts(), g_getStrById(3331 /*%s级开启跨服排行*/, {60}));
    EXPECT_FALSE(client.shows("ListView_rank_0"));
}

TEST(Ranks, EveryRowLeadsToItsListAndABoxIsClaimedOnce) {
    Client client;
    client.skipTo("tue 12:00").logInVeteran().enterCity();  // later in the week others lead the arena
    EXPECT_TRUE(client.widget("Button_system_UIRank").dot().on);
    client.role().player.name = "提灯新人";  // renamed after the arena's list has come
    client.advance(.5).tap("Button_system_UIRank").advance(.4);
    EXPECT_EQ(client.text("ListView_rank[4]/Text_player_name"), "提灯新人");
    const char* const lists[] = {"UIFightRank", "UILevelRank", "UITowerRank", "UIGuildRank", "UIArenaRank"};
    for (int row = 0; row < 5; row++) {
        client.tap(Words{"ListView_rank[", row, "]"}.text).advance(.4);
        EXPECT_TRUE(client.isOpen(lists[row]) && client.isOpen("UIRank")) << lists[row];
        if (row == 1) EXPECT_EQ(client.text("Panel_my_rank/Text_total_num"), std::to_string(g_player.levelid));
        if (row == 4)  // he stands behind the end of the list
            EXPECT_EQ(client.text("Panel_my_rank/Text_total_num"), std::to_string(ArenaCache->myScore));
        g_closeDlgWithName(lists[row]);
    }
    client.tap("Button_all_rank").tap("ListView_rank_0[0]").advance(.4);
    EXPECT_TRUE(client.shows("ListView_guild_rank[0]/Text_all_fu"));
    g_closeDlgWithName("UIFightRank");

    const int64_t diamonds = g_player.diamond;
    client.tap("Button_rank")
        .tap("ListView_rank[1]/Button_box")
        .advance(.4)
        .tap("ListView_reward[0]/Panel_item")
        .advance(.1);
    EXPECT_EQ(g_player.diamond, diamonds + 150);
    g_closeDlgWithName("UIReward");
    client.advance(.4).tap("ListView_reward[0]/Panel_item").advance(.1);
    EXPECT_TRUE(client.isOpen("UITipsItem"));
    client.logInAnew().enterCity();
    EXPECT_EQ(RankCache->boxinfo[StageRank][0].reward, 1);
    for (const auto& [type, boxes] : RankCache->boxinfo)
        for (const Box& box : boxes) send(MSG_RANKING_GETBOX_REQ{.ranktype = type, .boxindex = box.boxindex});
    EXPECT_FALSE(client.advance(.2).widget("Button_system_UIRank").dot().on);
}

TEST(Ranks, ARankingNeverShowsTheOneThatWasAskedForBefore) {
    const struct {
        const char *left, *next, *best;
    } cases[] = {{"UIActivityTitleRisk", "UIAdventureTrial", "ListView_level_rank[0]/Text_player_name"},
                 {"UIActivityTitleGoldRank", "UIFightRank", "Panel_hero_1/Text_player_name"},
                 {"UIFightRank", "UIActivityTitleGoldRank", "Panel_hero_1/Text_player_name"}};
    Client client;
    client.logInVeteran();
    for (const auto& [left, next, best] : cases) {
        SCOPED_TRACE(next);
        client.openSample(next).advance(.3);
        const std::string name = client.text(best);
        EXPECT_NE(name, "");
        g_closeDlgWithName(next);

        client.answersAfter(1).openSample(left);
        g_closeDlgWithName(left);
        EXPECT_EQ(client.advance(.5).openSample(next).advance(1.6).text(best), name);
        g_closeDlgWithName(next);
        client.answersAfter(0).advance(.1);
    }
}
