#include "cache/ItemCache.h"
#include "client.h"
#include "kit/items.h"
#include "pretend.h"
#include "tables/hero.h"

static Value rewards(std::vector<int64_t> items) {
    std::vector<Value> list;
    for (const int64_t item : items) list.push_back({{"configid", item}, {"count", 3}});
    return Value::list(std::move(list));
}

TEST(Reward, NothingThatArrivesMeanwhileIsLost) {
    Client client;
    client.logIn();
    const ItemPtr purse = ItemCache->getItemInfoByConfigid(3010);
    const Value use = {{"itemData", {{"configid", 3010}, {"count", 5}, {"data", {{"id", purse->id}}}}}};
    client.open("UIBagUse", use).tap("Button_buy").advance(.3);
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), "金币");
    g_award({{.configid = 1003, .count = 10}});
    g_award({{.configid = 1001, .count = 200}});
    client.advance(.3).tap("Button_sure");
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), "高级召唤券");
    client.advance(.3).tap("Panel_touch");
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), "进阶石");
    g_award({{.configid = 1003, .count = 10}});
    g_closeDlgWithName("UIReward");  // by a feature
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), "高级召唤券");
    client.advance(.3).tap("Button_sure");
    EXPECT_FALSE(client.isOpen("UIReward"));

    g_award({{.configid = 1003, .count = 10}});
    g_award({{.configid = 1003, .count = 10}});
    g_manager->backLogin();  // nothing of the last player stays
    EXPECT_FALSE(client.isOpen("UIReward"));
}

TEST(Reward, AHastyPlayerTapsOneAfterTheOtherAway) {
    Client client;
    client.logIn();
    for (int i = 0; i < 4; i++) g_award({{.configid = 1003, .count = 10}});
    client.advance(.5);
    const Point at = client.widget("Button_sure").centre();
    for (int taps = 0; taps < 4; taps++) {
        ASSERT_TRUE(client.isOpen("UIReward"));
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, at);
        client.advance(.2);
    }
    EXPECT_FALSE(client.isOpen("UIReward"));
}

TEST(Reward, AFewStandInTheMiddleAndPreviewTheirHeroes) {
    Client client("");
    client.open("UIReward", rewards({1001, 11512, 8001})).advance(.3).tap("ListView_reward[1]/Panel_item");
    EXPECT_TRUE(client.isOpen("UIHeroMessage"));
    g_closeDlgWithName("UIHeroMessage");
    EXPECT_FALSE(client.isOpen("UITipsItem"));
    EXPECT_FALSE(client.shows("Panel_high_call"));
    client.tap("Button_sure").open("UIReward", rewards({1001, 11512, 8001, 8002, 999999999})).advance(.5);
    client.tap("ListView_reward[1]/Panel_item");
    EXPECT_TRUE(client.isOpen("UITipsItem"));
}

TEST(Reward, InMarloTheHandbookShowsTheHeroes) {
    Client client("marlo");
    client.open("UIReward", rewards({1001, 11512})).advance(.3).tap("ListView_reward[1]/Panel_item").advance(.3);
    EXPECT_EQ(client.text("UIHandbook/Text_heroname"), g_tab<TAB_Hero>(11512)->s_Name);
}

TEST(Reward, OffersTheNextSummon) {
    Client client;
    Pretended summon("UIHighCall");
    client.open("UIHighCall").open("UIReward", {{"award", rewards({1001})}, {"isShow", true}}).advance(.3);
    EXPECT_EQ(client.text("Panel_high_call/Text_num"), "0/1");
    client.tap("Button_go");
    EXPECT_TRUE(summon.data["callHero"].toBool());
    EXPECT_FALSE(client.isOpen("UIReward"));
}

TEST(RewardBox, OkClaimsOnTwoPages) {
    const struct {
        const char *caller, *tapped;
        int claims;
    } cases[] = {
        {"UIActivityParty", "Button_Sure", 7}, {"UIActivityParty", "Panel_touch", 0}, {"UIArena", "Button_Sure", 0}};

    for (const auto& c : cases) {
        Client client;
        int64_t claimed = 0;
        const Value claim = [&claimed](const Value& box) { claimed = box["box"].toInt(); };
        client.open("UIRewardBox", Value::list({rewards({1001}), {{"box", 7}}, claim, c.caller})).advance(.3);
        EXPECT_EQ(client.text("Text_7"), "达成后可以获得以下奖励");
        client.tap(c.tapped);
        EXPECT_EQ(claimed, c.claims) << c.caller << " " << c.tapped;
        EXPECT_FALSE(client.isOpen("UIRewardBox"));
    }
}
