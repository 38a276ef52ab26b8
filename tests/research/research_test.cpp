#include "cache/HeroCache.h"
#include "heroes/growing.h"
#include "kit/icon.h"
#include "tables/common.h"
#include "tables/global_value.h"

using Research = Growing;

TEST_F(Research, AFourStarHeroRisesWithPickedMaterial) {
    const HeroPtr highest = gain(FOUR_STARS, 4, 20), copy = gain(FOUR_STARS), kept = gain(FOUR_STARS, 4, 5);
    gain(FOUR_STARS, 4, 6);
    const auto three =
        g_tabSrc<TAB_Hero>([](const TAB_Hero& row) { return row.HeroRace == 1 && row.InitialStar == 3; });
    for (int i = 0; i < 4; i++) gain(three.at(0)->id);
    give({{10011, 5}});
    client.open("UIResearch", {{"configid", FOUR_STARS}, {"star", 5}}).advance(.4);
    EXPECT_EQ(client.text("Panel_hero_material_1/Text_god_equip_quality"), "2/2");
    EXPECT_EQ(client.text("Panel_hero_material_2/Text_god_equip_quality"),
              "0/5");  // four stars are never taken unasked
    EXPECT_EQ(client.text("Panel_hero_material_3/Text_god_equip_quality"), "4/4");

    tap({"Panel_hero_material_2/Panel_hero", "ListView_hero[0]/Panel_heroitem"});
    dismiss("UIMyHeroUp");  // without OK nothing is handed back
    tap({"Button_compose"});
    EXPECT_EQ(toasts(), "升星材料不足");

    tap({"Panel_hero_material_2/Panel_hero"});
    for (int i = 0; i < 6; i++) tap({"ListView_hero[" + std::to_string(i) + "]/Panel_heroitem"});
    EXPECT_EQ(client.text("Text_select_num"), "已选择：5/5");
    const size_t heroes = HeroCache->heroInfo.size();
    tap({"Button_choose", "Button_compose"});
    EXPECT_TRUE(client.isOpen("UIMyHeroStarUP"));
    EXPECT_TRUE(client.isOpen("UIReward"));  // what the copy's levels had cost
    EXPECT_EQ(highest->star, 5);
    EXPECT_TRUE(owns(copy) && !owns(kept));  // copies are taken from the highest level down
    EXPECT_LE(HeroCache->heroInfo.size(), heroes - 6);
}

TEST_F(Research, OneKeyLeavesOneOfEachKindAndAllThatAreGuarded) {
    const HeroPtr first = gain(33405, 4, 1), second = gain(33405, 4, 2), locked = gain(33405, 4, 3);
    change(locked, [](hero::Hero& one) { one.lock = 1; });
    client.open("UIMyHeroUp", {{"index", 1}, {"needRace", 3}, {"needStar", 4}, {"needNum", 5}}).advance(.4);
    tap({"Button_one_key"});
    EXPECT_EQ(toasts(), "符合条件的英雄不足");
    // The role's own hero of that kind stands first; the others of its camp are in the line-up.
    EXPECT_EQ(client.text("Text_select_num"), "已选择：2/5");
}

TEST_F(Research, AHeroThatAnExchangeHoldsIsNeverTakenUnasked) {
    gain(FOUR_STARS, 4, 20);
    const HeroPtr exchanged = gain(FOUR_STARS), low = gain(11202);
    for (const HeroPtr& other : HeroCache->heroInfo)
        if (other->configid == FOUR_STARS && other != exchanged) other->lock = 1;
    g_player.ready_prophet_heroid = exchanged->id;
    client.open("UIResearch", {{"configid", FOUR_STARS}, {"star", 5}}).advance(.4);
    EXPECT_EQ(client.text("Panel_hero_material_1/Text_god_equip_quality"), "0/2");

    g_player.ready_prophet_heroid = low->id;
    tap({"Button_sendback", "CheckBox_jump", "Button_fastput", "Button_choose"});
    EXPECT_TRUE(owns(low));
}

TEST_F(Research, UnitsOfTwoStacksAreTickedApart) {
    give({{10011, 1}, {10012, 1}});
    client.open("UIMyHeroUp", {{"index", 1}, {"needRace", -1}, {"needStar", 4}, {"needNum", 2}}).advance(.4);
    tap({"ListView_hero[0]/Panel_heroitem"});
    EXPECT_TRUE(hasMark(client.widget("ListView_hero[0]"), Mark::Got));
    EXPECT_FALSE(hasMark(client.widget("ListView_hero[1]"), Mark::Got));
}

TEST_F(Research, ResolvingPaysThePreviewAndAsksForHighHeroes) {
    const HeroPtr five = gain(22516, 5, 60), locked = gain(22516);
    change(locked, [](hero::Hero& one) { one.lock = 1; });
    change(five, [](hero::Hero& one) { one.learn_skill = {6109021}; });
    const int64_t souls = held(8015), exp = held(HERO_EXP), essence = held(8028);
    tap({"Button_research", "Button_sendback", "Button_type_2", "Button_send"});
    EXPECT_EQ(toasts(), "请先选择要分解的英雄");
    tap({"ListView_back_hero[1]"});
    EXPECT_EQ(toasts(), "英雄已锁定，请先解锁");
    tap({"ListView_back_hero[0]", "Button_lookfor"});
    EXPECT_EQ(client.text("ListView_reward[1]/Text_num"), "250");
    tap({"Button_Sure", "Button_send", "Button_choose"});
    client.advance(5).sent();
    tap({"Button_Sure"});
    EXPECT_TRUE(owns(five));  // the furnace is shown first
    client.advance(1);
    EXPECT_EQ(client.text("UIReward/ListView_reward[4]/Text_num"), "1,250") << "the essence is shown, too";
    EXPECT_FALSE(owns(five));
    EXPECT_EQ(held(8015) - souls, 250);
    EXPECT_EQ(held(HERO_EXP) - exp, 5000 + heroLevelCost(1, 59).exp);
    EXPECT_EQ(held(8028) - essence, 1250) << "as if its talent had been forgotten";
}

TEST_F(Research, APlacedHeroIsChosenOnlyOnceItHasLeft) {
    client.open("UIResearch", {{"_type", 2}}).advance(.4);
    const std::string last = "ListView_back_hero[" + std::to_string(HeroCache->heroInfo.size() - 1) + "]";
    tap({last});
    dismiss("UISureAgainUnloads");
    EXPECT_EQ(client.text("Text_hero_num_now"), "已选择：0/15");
    tap({last, "Button_Sure"});
    EXPECT_EQ(client.text("Text_hero_num_now"), "已选择：1/15");
    EXPECT_EQ(toasts(), "");
}

TEST_F(Research, OneKeyResolveSparesLockedHeroesAndTheReserve) {
    const HeroPtr low = gain(11202), locked = gain(11202);
    change(locked, [](hero::Hero& one) { one.lock = 1; });
    std::vector<HeroPtr> threes;
    const auto three =
        g_tabSrc<TAB_Hero>([](const TAB_Hero& row) { return row.HeroRace == 2 && row.InitialStar == 3; });
    for (int64_t i = 0; i <= globalValue(RESEARCH_KEEPS, 1); i++) threes.push_back(gain(three.at(0)->id));
    client.open("UIResearch", {{"_type", 2}}).advance(.4);
    tap({"CheckBox_jump", "Button_fastput", "Button_choose"});
    EXPECT_TRUE(!owns(low) && owns(locked));
    EXPECT_EQ(std::count_if(threes.begin(), threes.end(), owns), globalValue(RESEARCH_KEEPS, 1));
}

TEST_F(Research, ReviewersSeeTheResolvePageAndNoWayToMoreHeroes) {
    g_is_ios_check = true;
    client.open("UIResearch").advance(.4);
    EXPECT_TRUE(client.shows("Panel_sendback"));
    client.open("UIMyHeroUp", {{"index", 1}, {"needRace", -1}, {"needStar", 9}, {"needNum", 1}}).advance(.4);
    EXPECT_EQ(client.widget("ListView_hero").cells(), 0);
}

TEST(ResearchOfMarlo, ShowsWhatARiseGives) {
    Client client("marlo");
    client.logIn().open("UIResearch", {{"configid", 11407}, {"star", 5}}).advance(.4).tap("Button_look").advance(.4);
    EXPECT_EQ(client.text("UIHandbook/Text_heroname"), g_tab<TAB_Hero>(11407)->s_Name);
    EXPECT_EQ(client.widget("UIHandbook/Panel_main_star").picture(), "look/stars-5");
}

TEST(ResearchOfMarlo, HidesTheMainBarUntilItCloses) {
    Client client("marlo");
    client.enterCity().open("UIResearch").advance(.4);
    EXPECT_FALSE(client.shows("Button_btn_func7"));
    client.tap("Button_back").advance(.5);
    EXPECT_TRUE(client.shows("Button_btn_func7"));
}

TEST_F(Research, TheWayToAnItemOfResolvedHeroesTurnsThePage) {
    client.open("UIResearch").open("UIGetAway", Value::list({HERO_ESSENCE, Value()})).advance(.4);
    tap({"ListView_get_away[0]/Button_go"});
    EXPECT_TRUE(client.shows("Panel_sendback"));
}
