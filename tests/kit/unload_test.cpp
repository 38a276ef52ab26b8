#include "kit/unload.h"

#include "cache/player.h"
#include "client.h"

// Puts hero 7 into the first slot of these line-ups. In those of `withOthers`, hero 8 stands beside him.
static void place(std::initializer_list<size_t> alone, std::initializer_list<size_t> withOthers) {
    for (const size_t type : alone) g_player.lineups[type].heroid[0] = 7;
    for (const size_t type : withOthers) g_player.lineups[type].heroid = {7, 8, 0, 0, 0, 0, 0, 0, 0};
}

TEST(Unload, TakesTheHeroOutOfItsLineupsFirst) {
    Client client;
    place({20}, {1, 21});  // line-ups 20 and 21 are never shown
    g_player.lineups[ARENA_LINEUP].heroid[1] = 8;
    g_player.lineups[ARENA_LINEUP].relieferid = 7;
    bool used = false;
    g_unloadHeroes({{7}}, [&] { used = true; });
    client.advance(.3);
    EXPECT_EQ(client.widget("ListView_line").cells(), 2);
    EXPECT_EQ(client.text("ListView_line[1]/Text_line"), "道场防守");
    client.tap("Button_Sure");
    std::string sent = "MSG_RESONATE_DEATTACH_REQ heroid: 7";
    for (const char* type : {"1", "6", "21"})
        sent.append("\nMSG_LINEUP_SAVE_REQ lineuptype: ").append(type).append(" formationid: 1 heroid: 0 heroid: 8") +=
            " heroid: 0 heroid: 0 heroid: 0 heroid: 0 heroid: 0 heroid: 0 heroid: 0";
    EXPECT_EQ(client.sent(), sent);
    EXPECT_TRUE(used);
    EXPECT_FALSE(client.isOpen("UISureAgainUnloads"));
}

TEST(Unload, LeavesNoLineupWithoutDefenders) {
    Client client;
    place({6}, {1});
    bool used = false;
    g_unloadHeroes({{7}}, [&] { used = true; });
    client.advance(.3).tap("Button_Sure");
    EXPECT_EQ(client.toasts(), "道场防守请至少上阵一名英雄");
    EXPECT_EQ(client.sent(), "");
    EXPECT_FALSE(used || client.isOpen("UISureAgainUnloads"));
}

TEST(Unload, AsksOnlyWhereItMatters) {
    Client client;
    place({}, {3, 20});
    EXPECT_FALSE(GcheckSureAgain({{7}}));
    EXPECT_TRUE(GcheckSureAgain({{7}, true}));
    bool used = false;
    g_unloadHeroes({{7}}, [&] { used = true; });
    EXPECT_TRUE(used);
    g_unloadHeroes({{7}, true}, [] {});
    EXPECT_EQ(client.advance(.3).widget("ListView_line").cells(), 1);  // line-ups without a name share one row
    EXPECT_EQ(client.text("ListView_line[0]/Text_line"), "防守阵容");
}
