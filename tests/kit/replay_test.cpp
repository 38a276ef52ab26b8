#include "kit/replay.h"

#include "battle/make_battle.h"
#include "client.h"
#include "kit/reports.h"
#include "proto/arena.h"
#include "proto/chapter.h"
#include "proto/player.h"
#include "proto/temple.h"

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
        client.answer(answer).advance(.1).tap("Button_btn_func6");  // he leaves the replay for the city
        EXPECT_FALSE(client.isOpen("UIFight") || g_manager->findMoreAny("UIFight") || client.isOpen("UIMail"));
    }
}

TEST(Replays, ListsOfEveryLayerGiveWayToTheirReplay) {
    const Value temple = std::make_shared<std::vector<temple::Log>>(1, temple::Log{.name = "晨羽", .battleid = 7});

    const struct {
        const char* screen;
        DlgManager::Layer layer;
        Value args;
        const char* button;
    } lists[] = {{"UITowerVideo", DlgManager::_window, sampleOf("UITowerVideo"), "Panel_video_near/Button_look"},
                 {"UITowerVideo", DlgManager::_ui, sampleOf("UITowerVideo"), "Panel_video_near/Button_look"},
                 {"UITempleRecords", DlgManager::_window, temple, "ListView_chapter_reward[0]/Button_video"},
                 {"UIArenaHighRecords", DlgManager::_border, {}, "ListView_mu_video[0]/Button_video"}};

    for (const auto& list : lists) {
        SCOPED_TRACE(list.screen);
        Client client;
        client.answer(arena::MSG_ARENA_CHAMP_LOG_RESP{.log = {{.battleid = 7}}});
        g_openDlgWithName(list.screen, list.layer, list.args);
        client.advance(.5).tap(list.button).answer(Record{.data = makeBattle(1, {.rounds = 9})}).advance(.5);
        EXPECT_TRUE(client.isOpen("UIFight"));
        EXPECT_FALSE(client.tap("UIFight/Button_skip").isOpen("UIFight")) << "nothing lies over it";
    }
}
