#include "battle/battle_player.h"
#include "battle/make_battle.h"
#include "client.h"
#include "frame/game_user_default.h"
#include "platform/random.h"

static Value replayOf(uint64_t seed) {
    return {{"battleData", getBattleData(makeBattle(seed, {1001, 6, AllFeatures}))}};
}

TEST(Fight, PlaysToTheEndInTheBattlesOwnTime) {
    const Value args = replayOf(4);
    BattleView unseen;
    BattlePlayer core(args["battleData"].to<BattleTable>(), replayRules, unseen);
    core.start();
    double seconds = 0;
    for (; !core.over(); seconds += 1. / 60) core.update(1. / 60);

    Client client;
    client.open("UIFight", args.with("uifrom", {{"_cname", "UIMail"}}));
    client.advance(seconds - .1);
    EXPECT_TRUE(client.isOpen("UIFight"));
    client.advance(.3);
    EXPECT_FALSE(client.isOpen("UIFight"));
    EXPECT_FALSE(g_manager->findMoreAny("UICombat"));
    EXPECT_FALSE(g_manager->findMoreAny("UIBigMove"));
    EXPECT_TRUE(client.isOpen("UIMail")) << "where the replay was asked for";
}

TEST(Fight, PlaysARawRecordAndStagesNoCrowd) {
    const auto record = std::make_shared<battle::BattleData>(makeBattle(4, {1001, 6, AllFeatures}));
    EXPECT_EQ(getBattleData(*record)->round[0].warrior.size(), record->round[0].warrior.size());
    for (auto* warriors : {&record->atk.warrior, &record->round[0].warrior})
        for (battle::WarriorInfo one = warriors->front(); warriors->size() < 10000; warriors->push_back(one)) {
            one.id++;
            one.position = one.id % 30;
        }
    EXPECT_LT(getBattleData(*record)->round[0].warrior.size(), 200u);
    Client client;
    EXPECT_TRUE(client.open("UIFight", {{"battleData", record}}).advance(1).isOpen("UIFight"));
}

TEST(Fight, KeepsItsSpeedForTheNextBattle) {
    Client client;
    client.open("UIFight", replayOf(4)).advance(1);
    EXPECT_EQ(client.text("Text_ff"), "×1");
    client.tap("Button_ff").advance(.5);
    EXPECT_EQ(client.text("Text_ff"), "×1.5");
    client.tap("Button_fight_close").open("UIFight", replayOf(5)).advance(.1);
    EXPECT_EQ(client.text("Text_ff"), "×1.5");
}

TEST(Fight, ClosesCleanlyAtAnyMoment) {
    Client client;
    for (int i = 0; i < 60; i++) {
        client.open("UIFight", replayOf(uint64_t(i % 7)));
        client.advance(double(randomNumber(0, 90)) / 10);
        if (!client.isOpen("UIFight")) continue;
        if (i % 3 == 0) client.tap("Button_ff").advance(double(randomNumber(0, 20)) / 10);
        if (client.isOpen("UIFight")) client.tap("Button_skip");
        EXPECT_FALSE(client.isOpen("UIFight"));
        client.advance(.05);
    }
}

TEST(Fight, ShowsRecordsWithPlacesThatNoFieldHas) {
    Client client;  // it loads the tables by which the battle is made
    const auto battle = getBattleData(makeBattle(4, {1001, 2, AllFeatures}));
    for (battle::Round& round : battle->round)
        for (battle::Action& action : round.action)
            for (battle::Target& target : action.target) target.position = target.id % 2 ? INT64_MAX : INT64_MIN;
    client.open("UIFight", {{"battleData", battle}}).advance(3);
    EXPECT_TRUE(client.isOpen("UIFight"));
}
