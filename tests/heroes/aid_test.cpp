#include "cache/aid.h"

#include "growing.h"

using Aid = Growing;

TEST_F(Aid, FiveStepsLeadToASkill) {
    const HeroPtr hero = gain(FIVE_STARS, 10, 100), copy = gain(FIVE_STARS, 6);
    const int64_t power = hero->fight;
    show(hero);
    tap({"Button_gift", "Panel_aid_1"});
    EXPECT_EQ(toasts(), "援助等级达到+1后解锁");
    client.role().pay({{1001, held(1001)}});
    tap({"Button_aidproject", "Button_jihuo"});
    EXPECT_EQ(hero->starid, 0);  // refused, and the button works again
    toasts();
    give({{1001, 6600}, {1032, 10}});
    for (int step = 1; step <= 4; step++) {
        client.tap("Button_jihuo").advance(1);
        ASSERT_EQ(hero->starid, step);
        if (step == 1) EXPECT_EQ(client.text("Text_grow_2"), "生命成长 0 → 11307");
        dismiss("UIAidProjectWin");
    }
    EXPECT_EQ(client.text("Text_num_1"), "0/1");
    tap({"Panel_item_1", "ListView_hero[0]/Panel_heroitem", "Button_choose", "Button_jihuo"});
    dismiss("UIAidProjectSuccess");
    EXPECT_FALSE(owns(copy));
    EXPECT_EQ(held(1001) + held(1032), 0);
    EXPECT_EQ(client.text("Text_level") + client.text("Text_sync_num"), "+1100%");
    EXPECT_TRUE(client.shows("Panel_p_6/Image_choose"));
    tap({"Button_tree"});
    EXPECT_TRUE(client.shows("Panel_line_1/Panel_p_5/Image_lit"));
    EXPECT_FALSE(client.shows("Panel_line_2/Panel_p_6/Image_lit"));
    dismiss("UIAidProject");

    EXPECT_TRUE(client.widget("Panel_aid_1").dot().on);
    tap({"Panel_aid_1/Button_aid_choose", "ListView_skills[0]/Panel_skill_2", "Button_save"});
    EXPECT_FALSE(client.isOpen("UIAidProjectSkill") || client.widget("Panel_aid_1").dot().on);
    EXPECT_EQ(client.text("Text_aid_level"), "援助+1");
    const hero::Hero kept = afterLogin(hero);
    EXPECT_EQ(AidChain(kept).chosenSkill(AidChain(kept).step(5)), 14061);
    EXPECT_GT(kept.fight, power);
}

TEST(AidButton, ADoubleTapBuysOneStep) {
    Client client;
    const HeroPtr hero = std::make_shared<hero::Hero>(hero::Hero{.id = 7, .configid = 11513, .lv = 1, .star = 10});
    client.open("UIAidProject", {{"heroData", hero}}).advance(.4).tap("Button_jihuo").tap("Button_jihuo");
    EXPECT_EQ(client.sent(), "MSG_HERO_AID_REQ hero_id: 7");
}

TEST_F(Aid, WhoTapsTheResultAwayBuysOneStep) {
    const HeroPtr hero = gain(FIVE_STARS, 10);
    give({{1001, 10000}});
    client.open("UIAidProject", {{"heroData", hero}}).advance(1).tapFast("Button_jihuo", 9, .35).advance(1);
    EXPECT_EQ(hero->starid, 1);
}

TEST_F(Aid, ASavedChoiceStaysInItsOwnRow) {
    const HeroPtr hero = gain(FIVE_STARS, 10);
    change(hero, [](hero::Hero& one) {
        one.starid = 14;
        one.aid_skill_index = {0, 0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0};
    });
    client.open("UIAidProjectSkill", {{"heroData", hero}}).advance(.4);
    EXPECT_FALSE(client.shows("ListView_skills[0]/Panel_skill_3/Image_choose"));
    EXPECT_TRUE(client.shows("ListView_skills[1]/Panel_skill_3/Image_choose"));
    tap({"ListView_skills[0]/Panel_skill_1", "ListView_skills[2]/Panel_skill_2", "Button_save"});
    EXPECT_EQ(toasts(), "援助计划已保存");
    EXPECT_EQ(hero->aid_skill_index, (std::vector<int64_t>{0, 0, 0, 0, 1, 0, 0, 0, 0, 3, 0, 0, 0, 2}));
}

TEST_F(Aid, GrowthFollowsLevelStarAndBreakThrough) {
    hero::Hero hero{.configid = FIVE_STARS, .lv = 100, .star = 5, .breaklv = 5};
    const AidChain chain(hero);
    EXPECT_EQ(chain.added(22, 11307), 113);
    EXPECT_EQ(chain.added(24, 1270), 12);
    hero.lv = 30;
    hero.breaklv = 0;
    EXPECT_EQ(chain.added(23, 2122), 3);
    EXPECT_EQ(chain.growth(22, 6), 11307 + 16960);
}
