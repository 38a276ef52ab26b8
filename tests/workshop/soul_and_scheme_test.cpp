#include "app/heroes/treasure_schemes.h"
#include "keeping.h"

namespace {
class Souls : public Keeping {
protected:
    const HeroPtr hero = gain(WITH_SKIN, 10, 200);

    void wear(int64_t piece) {
        change(hero, [piece](hero::Hero& own) { own.equip_hole = {piece, 0, 0, 0}; });
    }
};

TEST_F(Souls, AreOpenedRaisedAndReset) {
    const HeroPtr fed = gain(FIVE_STARS);
    give({{1018, 1000}, {1019, 5000}});
    wear(1400111);  // one star
    const int64_t skill = hero->fixed_skill[0].lv;
    show(hero);
    tap({"Button_equip", "Button_soul", "Button_lock"});
    EXPECT_TRUE(told(1561 /*请先选择素材*/));
    tap({"Panel_feed", "ListView_hero[0]/Panel_heroitem", "Button_choose", "Button_lock"});
    dismiss("UISkillActivate");
    EXPECT_FALSE(owns(fed));
    EXPECT_EQ(client.text("Text_lv"), text(1593 /*未激活*/));

    tap({"Button_level"});
    dismiss("UIEquipSoulUp");
    EXPECT_EQ(hero->fixed_skill[0].lv, skill + 1);
    EXPECT_EQ(held(1018), 950);
    tap({"Button_level"});
    EXPECT_TRUE(told(1598 /*需要%s星以上的装备*/, {2}));

    const int64_t diamonds = held(DIAMONDS);
    client.tap("Button_reset").advance(3.5);
    tap({"Button_Sure"});
    EXPECT_EQ(held(1018), 1000);
    EXPECT_EQ(held(DIAMONDS), diamonds - 100);
    const hero::Hero later = afterLogin(hero);
    EXPECT_EQ(later.soul_hole[0], 0);
    EXPECT_EQ(later.fixed_skill[0].lv, skill);
}

TEST_F(Souls, AFullOneTellsWhenTheStarAloneIsTooLow) {
    wear(1400112);
    change(hero, [](hero::Hero& own) {
        own.soul_hole[0] = 5;
        own.fixed_skill[0].lv = 8;
    });
    client.open("UIEquipSoul", {{"heroData", hero}}).advance(.4);
    EXPECT_TRUE(client.shows("Text_max"));
    EXPECT_TRUE(client.shows("Text_lock"));
    EXPECT_EQ(client.text("Text_lock"), text(1320 /*需要%s%s星以上的装备*/, {text(81 /*红色*/), 5}));
}

class Schemes : public Keeping {
protected:
    const HeroPtr first = gain(FIVE_STARS, 7, 100), second = gain(WITH_SKIN, 7, 100);
    const TreasureSet set{piece(101111)->id, piece(101112)->id, 0, 0};

    void openFor(const HeroPtr& hero) {
        g_closeDlgWithName("UIMyHeroTreasureSuit");
        show(hero);
        tap({"Button_treasure", "Image_tre_suit"});
    }

    void saveFirstScheme() {
        openFor(first);
        tap({"Image_equ_1", "ListView_equip[0]/Button_dress", "Image_equ_2", "ListView_equip[0]/Button_dress"});
        tap({"ListView_project[0]/Button_unlock", "Button_save", "ListView_plan[0]/Button_choose_2"});
    }
};

TEST_F(Schemes, MoveASetToAnotherHero) {
    saveFirstScheme();
    EXPECT_EQ(client.text("Text_plan_name"), text(2819 /*当前方案：*/) + "[方案一]");
    EXPECT_TRUE(client.shows("Text_tre_suits"));
    tap({"ListView_project[0]/Button_dress"});
    EXPECT_TRUE(told(2826 /*方案已由这名英雄使用*/));

    openFor(second);
    tap({"ListView_project[0]/Button_dress", "CheckBox_today", "Button_sure"});
    EXPECT_EQ(wornSet(*second), set);
    EXPECT_TRUE(isEmptySet(first->treasure_hole));
    openFor(first);
    tap({"ListView_project[0]/Button_dress"});  // without a reminder
    EXPECT_EQ(wornSet(*first), set);

    client.skip(24 * 3600).logInAnew().advance(.4);
    EXPECT_FALSE(isSilenced(Reminder::Applying));
    EXPECT_EQ(TreasureCache->schemelist.at(0).itemid, set);
}

TEST_F(Schemes, AWornTreasureLeadsToTheWorkshop) {
    openFor(first);
    tap({"Image_equ_1", "ListView_equip[0]/Button_dress", "Image_equ_1/Panel_item", "UITipsTreasure/Button_add"});
    EXPECT_TRUE(client.isOpen("UIEquip"));
    EXPECT_FALSE(client.isOpen("UIMyHeroTreasureSuit"));
}

// The hero takes off the old set before he puts on the new one. That must not count as a gain of power.
TEST_F(Schemes, AWeakerSetIsNoGainInPower) {
    saveFirstScheme();
    piece(101113);
    lineup::Lineup line = client.role().lineup(MAIN_LINEUP);
    line.heroid = {first->id};
    client.role().setLineup(line);
    openFor(first);
    tap({"Image_equ_3", "ListView_equip[0]/Button_dress"});
    client.advance(3);
    ASSERT_FALSE(client.isOpen("UIFightUp"));
    const int64_t before = g_player.fightpower;
    client.tap("ListView_project[0]/Button_dress");
    for (int i = 0; i < 15; i++) EXPECT_FALSE(client.advance(.1).isOpen("UIFightUp"));
    EXPECT_EQ(wornSet(*first), set);
    EXPECT_LT(g_player.fightpower, before);
}

TEST_F(Schemes, TheirBonusIsThePowerThatTheHeroHasThroughThem) {
    saveFirstScheme();
    client.open("UIMyHeroTreasureAdd", {{"data", first}}).advance(.4);
    const std::string told = client.text("Text_17");
    const int64_t with = first->fight;
    client.role().ownHero(first->id).treasure_hole.clear();
    client.role().rateHeroes();
    client.advance(.4);
    EXPECT_GT(with, first->fight);
    EXPECT_EQ(told, text(2765 /*战力+%s*/, {with - first->fight}));
}

TEST_F(Schemes, ATreasureLeavesItsSchemeForAnother) {
    saveFirstScheme();
    tap({"ListView_project[1]/Button_unlock", "Button_Sure"});
    tap({"ListView_project[1]/Image_equ_2", "ListView_equip[0]/Button_dress", "Button_sure"});
    EXPECT_EQ(TreasureCache->schemelist.at(0).itemid, (TreasureSet{set[0], 0, 0, 0}));
    EXPECT_EQ(TreasureCache->schemelist.at(1).itemid, (TreasureSet{0, set[1], 0, 0}));
}

TEST_F(Schemes, AChangeBuildsOnThoseThatAreNotAnsweredYet) {
    openFor(first);
    tap({"ListView_project[0]/Button_unlock"});
    client.answersAfter(1);
    tap({"ListView_project[0]/Image_equ_1", "ListView_equip[0]/Button_dress"});
    client.advance(.5);  // the first change is answered, the new list is on its way
    tap({"ListView_project[0]/Image_equ_2", "ListView_equip[0]/Button_dress"});
    EXPECT_EQ(TreasureCache->scheme(1)->itemid, set);
    for (int i = 0; i < 8; i++) {
        client.advance(.5);
        EXPECT_EQ(TreasureCache->scheme(1)->itemid, set) << i;
    }
}

TEST_F(Schemes, OnesOwnTreasuresAreSavedAgainWithoutAQuestion) {
    saveFirstScheme();
    const int64_t third = piece(101113)->id;
    openFor(first);
    tap({"Image_equ_3", "ListView_equip[0]/Button_dress", "Button_save", "ListView_plan[0]/Button_choose_2"});
    EXPECT_EQ(TreasureCache->schemelist.at(0).itemid, (TreasureSet{set[0], set[1], third, 0}));
}

TEST_F(Schemes, NoneIsUnlockedTwiceWhileTheListIsOnItsWay) {
    openFor(first);
    tap({"ListView_project[0]/Button_unlock"});
    client.answersAfter(2);
    tap({"ListView_project[1]/Button_unlock", "Button_Sure"});
    client.advance(1.8);
    tap({"ListView_project[1]/Button_unlock"});
    EXPECT_FALSE(client.isOpen("UISureAgain"));
    EXPECT_TRUE(client.advance(3).shows("ListView_project[1]/Button_dress"));
}

TEST_F(Schemes, ARefusedSaveBringsTheListBack) {
    saveFirstScheme();
    TreasureCache->saveScheme(1, {set[0], set[0], 0, 0});
    EXPECT_NE(TreasureCache->schemelist.at(0).itemid, set);
    client.advance(.4);
    EXPECT_EQ(TreasureCache->schemelist.at(0).itemid, set);
}
}  // namespace
