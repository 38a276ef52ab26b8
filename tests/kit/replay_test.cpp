#include "kit/replay.h"

#include "battle/make_battle.h"
#include "client.h"
#include "kit/reports.h"
#include "proto/chapter.h"
#include "proto/player.h"

using Record = player::MSG_PLAYER_PLAY_BACK_RESP;

TEST(Replays, ABattleGoesToWhoeverAskedForIt) {
    Client client;
    std::string taken;
    const auto take = [&](const char* by) { return [&taken, by](const battle::BattleData&) { taken += by; }; };
    const Record answer{.data = makeBattle(1)};
    client.answer(answer);
    EXPECT_FALSE(client.isOpen("UIFight")) << "nobody has asked";

    fetchBattle({7}, take("a"));
    fetchBattle({7}, take("a second tap"));
    fetchBattle({8, "2"}, take("b"), [&] { taken += "refused"; });
    openStatistics({.battle = 9});
    watchBattle({10});
    client.answer(answer).answer(Record{.returncode = 1009});
    EXPECT_EQ(taken, "arefused");
    client.answer(Record{});
    EXPECT_TRUE(client.isOpen("UIFightData") && !client.isOpen("UIFight"));
    EXPECT_TRUE(client.answer(answer).isOpen("UIFight"));

    fetchBattle({11}, take("c"), [&] { taken += "silence"; });
    client.advance(16).answer(answer);
    EXPECT_EQ(taken, "arefusedsilence");
}

TEST(Replays, AReplayLiesOverTheCityAndLeavesNothingBehind) {
    Client client;
    client.enterCity().open("UIMail");
    const Record answer{.data = makeBattle(1, {.rounds = 9})};
    const Value back{{"_cname", "UIMail"}};
    watchBattle({1}, back);
    client.answer(answer).advance(.1);
    EXPECT_TRUE(client.isOpen("UIFight") && client.isOpen("UIMainHome") && !client.isOpen("UIMail"));
    watchBattle({2});  // from the chat, over the first one
    client.answer(answer).advance(.5).tap("Button_skip");
    EXPECT_FALSE(client.isOpen("UIFight") || g_manager->findMoreAny("UICombat"));
    EXPECT_FALSE(client.isOpen("UIMail")) << "the first one was asked for there";
    watchBattle({1}, back);
    client.answer(answer).advance(.5).tap("Button_skip");
    EXPECT_TRUE(client.isOpen("UIMail"));

    for (const bool oneOfMany : {false, true}) {
        if (oneOfMany)
            client.answer(chapter::MSG_CHAPTER_DEBUG_BATTLE_RESP{.data = answer.data});
        else
            watchBattle({1}, back);
        client.answer(answer).advance(.1).tap("Button_btn_func6");  // away from it, into the city
        EXPECT_FALSE(client.isOpen("UIFight") || g_manager->findMoreAny("UIFight") || client.isOpen("UIMail"));
    }
}
