#include "cache/HeroCache.h"
#include "pretend.h"
#include "workshop/keeping.h"

namespace {
constexpr int64_t GIFT = 3010, SHARDS = 6011512, SWORD = 1400101, FINE_SWORD = 1400112, TREASURE = 101111;

class Bag : public Keeping {};

TEST_F(Bag, UsesComposesAndResolves) {
    give({{GIFT, 5}, {SHARDS, 107}});
    const int64_t gold = held(GOLD);
    tap({"Button_btn_func8"});
    EXPECT_FALSE(client.shows("Button_sell"));
    tap({"ListView_equip[0]", "Button_use", "Button_add", "Button_buy"});
    dismiss("UIReward");
    EXPECT_EQ(held(GIFT), 3);
    EXPECT_EQ(held(GOLD), gold + 20000);

    EXPECT_TRUE(client.widget("Button_type_3").dot().on);
    tap({"Button_type_3"});
    EXPECT_EQ(client.text("ListView_equip[0]/Text_heroshards_num"), "107/50");
    tap({"ListView_equip[0]", "compose", "Button_compose"});
    EXPECT_EQ(HeroCache->getHeroCount(WITH_SKIN), 2);
    g_closeDlgWithName("UIActivityLimit");  // the pack for the first hero of five stars
    dismiss("UIReward");
    EXPECT_EQ(client.text("ListView_equip[0]/Text_heroshards_num"), "7/50");
    EXPECT_FALSE(client.widget("Button_type_3").dot().on);

    const int64_t points = held(8021);
    tap({"Button_sell", "ListView_herochip[0]", "Button_resolve"});
    EXPECT_TRUE(told(746 /*请先选择碎片*/));
    tap({"ListView_herochip[0]", "Button_max", "Button_resolve", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(held(8021), points + 70);
    EXPECT_TRUE(client.shows("Image_no_hero"));
    EXPECT_EQ(client.text("Text_number"), "0");
}

TEST_F(Bag, SellsTheTickedEquipment) {
    give({{SWORD, 3}, {FINE_SWORD, 1}});
    const int64_t gold = held(GOLD);
    openBag(1);
    tap({"Button_sell", "CheckBox_allsell", "CheckBox_allsell", "Button_sell"});
    EXPECT_TRUE(told(747 /*没有可出售的物品*/));
    tap({"CheckBox_allsell", "CheckBox_quality5", "Button_sell", "Button_Sure"});
    EXPECT_EQ(held(GOLD), gold + 300);
    EXPECT_FALSE(client.isOpen("UIBagSellEquip"));
    dismiss("UIReward");
    EXPECT_EQ(client.widget("ListView_equip").cells(), 1);
}

TEST_F(Bag, ATreasureOpensItsTabAndCanBeSold) {
    tap({"Button_btn_func8"});
    EXPECT_FALSE(client.shows("Image_arrows_1"));
    tap({"Button_btn_func6"});
    piece(TREASURE);
    piece(101121);
    openBag(4);
    tap({"Image_arrows_1"});
    EXPECT_TRUE(client.shows("Button_tre_get"));

    tap({"Button_sell", "Button_sell"});
    tap({"UITreasureSell/Button_sure"});
    EXPECT_EQ(held(TREASURE), 0);
    EXPECT_EQ(held(101121), 1);
    EXPECT_EQ(held(1050), 2);
}

TEST_F(Bag, ARebirthIsAskedAgainAndMustBePaidUnlessFree) {
    int confirmed = 0;
    const Value args{{"spaceHero", gain(FIVE_STARS, 7)},
                     {"spaceData", 1},
                     {"_type", 3},
                     {"confirmed", std::make_shared<Fn>([&] { confirmed++; })}};
    client.open("UITipsResolve", args).advance(.4);
    tap({"Button_Sure", "Button_Sure"});
    EXPECT_EQ(confirmed, 0);
    g_manager->cleanAll();
    client.open("UITipsResolve", args.with("ifFree", true)).advance(.4).sent();
    tap({"Button_Sure", "Button_Sure"});
    EXPECT_EQ(confirmed, 1);
    EXPECT_EQ(client.sent(), "");
}
}  // namespace
