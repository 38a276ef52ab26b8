// The roster and UIMyHero with its popups, played against the practice game.
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/hero_growth.h"
#include "growing.h"
#include "practice/rules/companions.h"
#include "tables/player.h"
#include "tables/treasure.h"

using HeroGrowth = Growing;

TEST_F(HeroGrowth, FromTheMainBarToALevelAndBack) {
    const HeroPtr best = gain(FIVE_STARS, 6);
    give({{8001, 100000}, {8005, 100000}});
    tap({"Button_btn_func7"});
    EXPECT_TRUE(client.shows("ListView_page1[0]/Image_line"));  // the line-up stands before the better hero
    tap({"Button_type_1", "ListView_page1[1]"});
    EXPECT_FALSE(client.isOpen("UIMyHeroBag"));
    EXPECT_EQ(client.text("Text_heroname"), "游隼");
    tap({"Button_left", "Button_right"});
    client.tapFast("Button_lock", 2, .15).advance(.4);
    EXPECT_EQ(toasts(), "英雄已锁定");
    EXPECT_FALSE(client.shows("Button_rebirth"));

    const int64_t gold = g_player.gold, exp = g_player.hero_exp, life = HeroState::getHeroAttValue(*best, 18);
    EXPECT_EQ(client.text("Text_lv_up"), "升5级");
    tap({"Button_lv_up"});
    EXPECT_EQ(client.text("Text_culture_level"), "等级：6/30");
    EXPECT_EQ(gold - g_player.gold, heroLevelCost(1, 5).gold);
    EXPECT_EQ(exp - g_player.hero_exp, heroLevelCost(1, 5).exp);
    EXPECT_EQ(client.text("Text_type_18"), "生命+" + std::to_string(HeroState::getHeroAttValue(*best, 18) - life));

    tap({"Button_culture_mark"});
    EXPECT_EQ(client.text("Panel_addon_2/Text_addon_num"), "0级 0阶");
    dismiss("UIMyHeroAttribute");
    tap({"Button_back"});
    EXPECT_TRUE(client.shows("Button_type_1/Image_select"));
    const hero::Hero kept = afterLogin(best);
    EXPECT_EQ(std::pair(kept.lv, kept.lock), std::pair(6L, 1L));
}

TEST(HeroAttributes, LeadToTheHallows) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_btn_func7").tap("ListView_page1[0]").advance(.4);
    client.tap("Button_culture_mark").advance(.4).tap("Panel_addon_2/Button_go").advance(.1);
    EXPECT_EQ(client.text("Text_title_des"), "圣纹");
}

TEST_F(HeroGrowth, AttributesLeadToTheCompanionsOrToTheStoriesOfTheFirst) {
    client.openSample("UIMyHeroAttribute").tap("Panel_addon_4/Button_go").advance(.1);
    EXPECT_TRUE(client.isOpen("UISupportImport"));
    client.role().player.lv = 30;
    practice::welcomeCompanion(client.session(), 102);
    client.logInAnew().enterCity().openSample("UIMyHeroAttribute").tap("Panel_addon_4/Button_go").advance(.1);
    EXPECT_TRUE(client.isOpen("UISupport"));
}

TEST_F(HeroGrowth, OnePressBuysWhatIsHeldUpToTheCap) {
    const auto cost = heroLevelCost;

    const struct {
        int64_t lv, breaklv, exp, gold, levels;
    } cases[] = {{1, 0, cost(1, 7).exp, cost(1, 3).gold, 3},
                 {1, 0, cost(1, 1).exp - 1, 1 << 30, 0},
                 {28, 0, 1 << 30, 1 << 30, 2},
                 {30, 0, 1 << 30, 1 << 30, 0},
                 {98, 6, 1 << 30, 1 << 30, 5},
                 {100, 6, 0, 0, 1}};

    for (const auto& one : cases) {
        const hero::Hero hero{.configid = FIVE_STARS, .lv = one.lv, .star = 6, .breaklv = one.breaklv};
        const LevelsBought bought = getHeroCanLvUp(hero, one.exp, one.gold);
        EXPECT_EQ(bought.lv, one.levels) << one.lv;
        EXPECT_EQ(bought.costExp, one.lv == 30 ? 0 : cost(one.lv, std::max(one.levels, 1L)).exp) << one.lv;
    }
}

TEST_F(HeroGrowth, WhatADoubleTapHasSpentIsNotFoundMissing) {
    const HeroPtr hero = gain(FIVE_STARS, 5);
    client.role().player.hero_exp = heroLevelCost(1, 3).exp;
    client.advance(0);
    show(hero);
    client.tapFast("Button_lv_up", 2);
    EXPECT_EQ(hero->lv, 4);
    EXPECT_FALSE(client.isOpen("UIGetAway") || client.isOpen("UIFastBuy"));
    client.advance(.5).tap("Button_lv_up").advance(.1);
    EXPECT_TRUE(client.isOpen("UIGetAway") || client.isOpen("UIFastBuy"));
}

TEST_F(HeroGrowth, FromLevel100TheHeldButtonRepeats) {
    const HeroPtr hero = gain(FIVE_STARS, 6, 101);
    give({{8001, 50'000'000}, {8005, 50'000'000}});
    show(hero);
    client.hold("Button_lv_up", 1).advance(.5);
    EXPECT_EQ(hero->lv, 105);  // three repeats and the release
}

TEST_F(HeroGrowth, ABreakThroughLiftsTheCapAndAResetGivesAllBack) {
    const HeroPtr hero = gain(FIVE_STARS, 5, 30);
    give({{1001, 50}, {8001, 10000}});
    show(hero);
    EXPECT_EQ(client.text("Text_lv_up"), "突破");
    EXPECT_TRUE(client.shows("Image_skill_bg_2/Image_skill_lock"));
    tap({"Button_lv_up"});
    const std::string promised = client.widget("ListView_att[0]").role("next")->text();
    tap({"Button_advance"});
    dismiss("UIMyHeroAdvanceSuccess");
    dismiss("UISkillActivate");
    EXPECT_EQ(client.text("Text_lifenumber"), promised);
    EXPECT_EQ(client.text("Text_culture_level"), "等级：30/40");
    EXPECT_FALSE(client.shows("Image_skill_bg_2/Image_skill_lock"));

    const int64_t stones = held(1001), exp = g_player.hero_exp;
    tap({"Button_rebirth"});
    EXPECT_EQ(client.widget("ListView_hero").cells(), 4);  // itself, experience, gold, stones
    tap({"Button_rebirth"});
    dismiss("UIReward");
    EXPECT_EQ(client.text("Text_culture_level"), "等级：1/30");
    EXPECT_EQ(held(1001) - stones, 50);
    EXPECT_EQ(g_player.hero_exp - exp, heroLevelCost(1, 29).exp);
}

TEST_F(HeroGrowth, ARefusalLeavesNothingFlippedOrHidden) {
    show(gain(FIVE_STARS, 5, 10));
    client.world().answer(hero::MSG_HERO_LOCK_RESP{.returncode = 1019});
    client.world().answer(hero::MSG_HERO_RESET_PREVIEW_RESP{.returncode = 1019});
    tap({"Button_lock", "Button_rebirth"});
    EXPECT_FALSE(client.widget("Button_lock").bright());
    EXPECT_FALSE(client.isOpen("UIMyHeroRebirth"));
}

TEST_F(HeroGrowth, ADoubleTapThatClosesAWindowBuysNoLevelBelowIt) {
    const HeroPtr hero = gain(FIVE_STARS, 5, 2);
    give({{8001, 100000}, {8005, 100000}});
    show(hero);
    const Point below = client.widget("Button_lv_up").centre();
    const auto press = [&] {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, below);
        client.advance(.15);
    };
    tap({"Button_rebirth"});
    ASSERT_TRUE(client.isOpen("UIMyHeroRebirth"));
    press();
    press();
    EXPECT_FALSE(client.advance(.4).isOpen("UIMyHeroRebirth"));
    EXPECT_EQ(hero->lv, 2);
    press();
    EXPECT_GT(hero->lv, 2);
}

TEST_F(HeroGrowth, EquipmentAndRunes) {
    const HeroPtr hero = gain(FIVE_STARS, 5, 100);
    const auto swords = g_tabSrc<TAB_Item>([](const TAB_Item& item) { return item.ItemType == 4001; });
    give({{swords[0]->id, 1}, {swords[5]->id, 1}, {1401111, 1}});
    show(hero);
    const int64_t bare = hero->fight;
    tap({"Button_equip", "Panel_equip_1/Button_equ_add", "ListView_equip[0]/Button_puton"});
    EXPECT_EQ(hero->equip_hole[0], swords[5]->id);
    EXPECT_EQ(toasts(), "");
    EXPECT_GT(hero->fight, bare);
    EXPECT_FALSE(client.widget("Panel_equip_1").dot().on);

    if (client.text("Text_equip_up") == "一键穿戴") tap({"Button_equip_up"});  // the things that a new role has
    EXPECT_EQ(client.text("Text_equip_up"), "一键卸下");
    client.advance(.5);
    tap({"Button_equip_up"});
    EXPECT_EQ(hero->fight, bare);
    EXPECT_TRUE(client.widget("Button_equip_up").dot().on);
    client.advance(.8).tapFast("Button_equip_up", 4, .5).advance(.4);
    EXPECT_EQ(hero->equip_hole[0], swords[5]->id) << "whoever taps on takes it off again";
    EXPECT_FALSE(client.widget("Button_equip_up").dot().on);

    const ItemPtr rune = ItemCache->getItemInfoByConfigid(1401111);
    client.role().ownItem(rune->id).prop = {{.id = 3, .value = 100}};
    client.role().changed(client.role().ownItem(rune->id));
    const int64_t attack = HeroState::getHeroAttValue(*hero, 19);
    EXPECT_EQ(client.widget("Panel_equip_sp_2").role("reason")->text(), "7星开启");
    tap({"Panel_equip_sp_1/Button_sp_add", "ListView_rune[0]/Button_choose"});
    EXPECT_EQ(rune->heroid, hero->id);
    EXPECT_EQ(HeroState::getHeroAttValue(*hero, 19), attack + 100);
    EXPECT_EQ(afterLogin(hero).rune_hole[0], rune->id);

    send(hero::MSG_HERO_RESET_REQ{.heroid = hero->id});
    client.advance(.1);
    EXPECT_EQ(ItemCache->getItemInfo(rune->id)->heroid, 0) << "its slot has closed";
}

TEST_F(HeroGrowth, WhatIsWornByNowIsNoLongerOffered) {
    const HeroPtr hero = gain(FIVE_STARS, 9, 100);
    constexpr int64_t SWORD = 4001, RUNE = 1401111, TREASURE = 101111;
    const auto swords = g_tabSrc<TAB_Item>([](const TAB_Item& item) { return item.ItemType == SWORD; });
    give({{swords.back()->id, 1}, {RUNE, 1}, {TREASURE, 1}});
    show(hero);

    const struct {
        const char *tab, *slot, *screen, *list, *wears;
    } cases[] = {{"Button_equip", "Panel_equip_1/Button_equ_add", "UIMyHeroEquip", "ListView_equip", "Button_puton"},
                 {"Button_equip", "Panel_equip_sp_1/Button_sp_add", "UIMyHeroRune", "ListView_rune", "Button_choose"},
                 {"Button_treasure", "Panel_treasure_1/Button_tre_add", "UIMyHeroTreasureList", "ListView_equip",
                  "Button_dress"}};

    for (const auto& [tab, slot, screen, list, wears] : cases) {
        SCOPED_TRACE(slot);
        tap({tab});
        client.answersAfter(3);
        tap({slot});
        const std::string wear = Words{list, "[0]/", wears}.text;
        const int offered = client.widget(list).cells();
        tap({wear, slot});
        EXPECT_EQ(client.widget(list).cells(), offered);
        client.advance(3);
        EXPECT_EQ(client.widget(list).cells(), offered - 1);
        client.answersAfter(0);
        dismiss(screen);
    }
}

TEST_F(HeroGrowth, AMarkIsPutOnOnceByWhoTapsOnBeforeTheAnswer) {
    const HeroPtr hero = gain(FIVE_STARS, 5, 100);
    give({{1401111, 1}});
    show(hero);
    tap({"Button_equip"});
    client.answersAfter(3);
    for (int times = 0; times < 2; times++) tap({"Panel_equip_sp_1/Button_sp_add", "ListView_rune[0]/Button_choose"});
    toasts();
    client.advance(4);
    EXPECT_EQ(toasts(), "");
    EXPECT_NE(hero->rune_hole[0], 0);
}

TEST_F(HeroGrowth, WhoHasNothingToWearIsTold) {
    const HeroPtr hero = gain(FOUR_STARS);
    for (const TAB_Item* piece : g_tabSrc<TAB_Item>([](const TAB_Item& item) { return item.ButtonType == 1; }))
        if (const int64_t count = held(piece->id)) client.session().pay({{piece->id, count}});
    client.advance(.1);
    show(hero);
    tap({"Button_equip", "Button_equip_up"});
    EXPECT_EQ(toasts(), "没有可以穿戴的装备");
}

TEST_F(HeroGrowth, ALateAnswerIsAboutTheHeroItWasAskedFor) {
    const HeroPtr first = gain(FIVE_STARS, 5, 2), next = gain(WITH_SKIN, 5);
    const auto swords = g_tabSrc<TAB_Item>([](const TAB_Item& item) { return item.ItemType == 4001; });
    give({{8001, 100000}, {8005, 100000}, {8002, 1000}, {swords[0]->id, 1}});
    const auto meanwhile = [&](std::initializer_list<std::string> widgets) {  // he turns to the next one
        g_closeDlgWithName("UIMyHero");
        const Value both = Value::list({first, next});
        client.answersAfter(0).open("UIMyHero", {{"allDatas", both}, {"heroData", first}}).advance(1);
        client.answersAfter(1.5);
        tap(widgets);
        tap({"Button_right"});
        toasts();
        client.advance(1);
        EXPECT_EQ(client.text("Text_heroname"), g_tab<TAB_Hero>(next->configid)->s_Name);
    };
    meanwhile({"Button_lv_up"});
    EXPECT_GT(first->lv, 2);
    EXPECT_FALSE(client.isOpen("UIFightUpNum"));
    meanwhile({"Button_equip", "Button_equip_up"});
    EXPECT_NE(first->equip_hole[0], 0);
    EXPECT_EQ(toasts(), "");
    meanwhile({"Button_equip", "Panel_equip_1", "Button_unloads"});
    EXPECT_EQ(first->equip_hole[0], 0);
    EXPECT_EQ(toasts(), "");
}

TEST_F(HeroGrowth, AStarThatIsRaisedLateTurnsNoPage) {
    for (const bool usedUp : {false, true}) {
        const HeroPtr raised = gain(FIVE_STARS), copy = gain(FIVE_STARS), other = gain(FOUR_STARS);
        gain(WITH_SKIN);
        give({{10021, 2}, {8015, 500000}});
        g_closeDlgWithName("UIMyHero");
        const Value both = Value::list({raised, usedUp ? copy : other});
        client.open("UIMyHero", {{"allDatas", both}, {"heroData", raised}}).advance(1);
        tap({"Button_star", "Panel_usehero_2/Image_expends_bg", "ListView_hero[0]/Panel_heroitem",
             "ListView_hero[1]/Panel_heroitem", "ListView_hero[2]/Panel_heroitem", "Button_Sure", "Button_choose"});
        client.answersAfter(2);
        tap({"Button_star_lv_cost", "Button_right", "Button_equip"});
        client.advance(3).answersAfter(0);
        dismiss("UIMyHeroStarUP");
        EXPECT_FALSE(owns(copy));
        EXPECT_EQ(client.text("Text_culture_power"), std::to_string((usedUp ? raised : other)->fight));
        EXPECT_TRUE(client.shows("Panel_equip_1"));
    }
}

TEST_F(HeroGrowth, ASoulShowsNoMoreThanItsPieceBears) {
    const auto piece = [](int64_t quality, int64_t star) {
        return g_tabSrc<TAB_Item>([=](const TAB_Item& item) {
                   return item.ItemType == 4001 && item.Quality == quality && (!star || item.Star == star);
               })
            .at(0)
            ->id;
    };
    hero::Hero hero = practice::makeHero(FIVE_STARS, 10);
    hero.soul_hole[0] = 4;
    for (const auto& [worn, shown] : {std::pair{piece(5, 2), 2}, {piece(6, 0), 4}, {piece(4, 0), 0}}) {
        hero.equip_hole[0] = worn;
        EXPECT_EQ(shownSoulLevel(hero, 1), shown) << worn;
    }
}

TEST_F(HeroGrowth, TheStarTabTakesHeroesAndSubstitutes) {
    const HeroPtr hero = gain(FIVE_STARS), locked = gain(FIVE_STARS), copy = gain(FIVE_STARS), core = gain(WITH_SKIN);
    change(locked, [](hero::Hero& one) { one.lock = 1; });
    give({{10021, 2}, {8015, 500000}});
    show(hero);
    tap({"Button_star", "Image_skill_bg_next/Image_skill_icon"});
    EXPECT_FALSE(client.shows("UITipsSkill/Panel_unlock")) << "it is the star that raises the skill";
    dismiss("UITipsSkill");
    EXPECT_EQ(client.text("Panel_usehero_1/Text_expends_num"), "1/1");
    tap({"Button_star_lv_cost"});
    EXPECT_EQ(toasts(), "升星材料不足");

    tap({"Panel_usehero_2/Image_expends_bg"});
    EXPECT_EQ(client.widget("ListView_hero").cells(), 5);  // two units, the core hero, the locked one, the add cell
    tap({"ListView_hero[3]/Panel_heroitem"});
    EXPECT_EQ(toasts(), "英雄已锁定，请先解锁");
    tap({"ListView_hero[0]/Panel_heroitem", "ListView_hero[1]/Panel_heroitem", "ListView_hero[2]/Panel_heroitem"});
    EXPECT_EQ(client.text("Text_select_num"), "已选择：2/3");
    tap({"Button_Sure", "Button_choose"});
    toasts();
    const Point raise = client.widget("Button_star_lv_cost").centre();
    for (const Touch::Phase phase : {Touch::Began, Touch::Ended, Touch::Began}) client.stage().touch(phase, raise);
    client.advance(.1);  // the answer comes while the second tap of a double tap is on the button
    client.stage().touch(Touch::Ended, raise);
    EXPECT_EQ(client.advance(.1).toasts(), "");
    dismiss("UIMyHeroStarUP");
    EXPECT_EQ(std::pair(hero->star, hero->fixed_skill[0].lv), std::pair(6L, 2L));
    EXPECT_TRUE(owns(locked) && !owns(copy) && !owns(core));
    EXPECT_EQ(held(10021), 0);
    EXPECT_TRUE(client.shows("Button_gift"));
}

TEST_F(HeroGrowth, TenStarsAskForOtherHighHeroes) {
    const HeroPtr hero = gain(FIVE_STARS, 11);
    gain(WITH_SKIN, 10);
    show(hero);
    tap({"Button_star"});
    EXPECT_EQ(toasts(), g_getStrById(2832 /*需要4名10星以上的英雄，…*/, {2}));
    EXPECT_FALSE(client.shows("Panel_star_up"));
    gain(WITH_SKIN, 12);  // the tab opens, but it takes four such heroes
    tap({"Button_star", "Button_star_lv_cost"});
    EXPECT_EQ(toasts(), g_getStrById(2832 /*需要4名10星以上的英雄，…*/, {3}));
    EXPECT_EQ(client.sent(), "");

    show(gain(FIVE_STARS, 13));
    EXPECT_FALSE(client.shows("Button_star"));
    tap({"Button_treasure", "Button_tre_preview"});
    EXPECT_EQ(toasts(), "尚未穿戴宝具");
}

TEST_F(HeroGrowth, FourTreasuresOfOneKindShowTheirSuit) {
    const HeroPtr hero = gain(FIVE_STARS, 7);
    const TAB_Treasure& first = g_tabSrc<TAB_Treasure>()[0];
    show(hero);
    tap({"Button_treasure"});
    for (int64_t slot = 1; slot <= 4; slot++) {
        EXPECT_FALSE(client.shows("Image_big_tre_bg"));
        EXPECT_EQ(client.shows("Panel_part_1"), slot > 1);
        const int64_t star = slot <= 2 ? 4 : 1, power = hero->fight;
        const auto fits = [&](const TAB_Treasure& row) {
            return row.Type == first.Type && row.Position == slot && row.Star == star;
        };
        const int64_t piece = g_tabSrc<TAB_Treasure>(fits).at(0)->id;
        give({{piece, 1}});
        change(hero, [&](hero::Hero& one) {
            one.treasure_hole[size_t(slot) - 1] = ItemCache->getItemInfoByConfigid(piece)->id;
        });
        EXPECT_GT(hero->fight, power) << "a plain piece doesn't weaken the suit of two fine ones";
    }
    EXPECT_TRUE(client.shows("Image_big_tre_bg"));
    EXPECT_FALSE(client.shows("Panel_part_1"));
}

TEST_F(HeroGrowth, TheShownHeroStaysLiveWhenTheRosterComesAnew) {
    const HeroPtr hero = gain(FIVE_STARS);
    show(hero);
    send(hero::MSG_HERO_BAG_REQ{});  // as after a lost line
    client.advance(.1);
    change(hero, [](hero::Hero& one) { one.lv = 7; });
    EXPECT_EQ(client.text("Text_culture_level"), "等级：7/30");
}

TEST_F(HeroGrowth, ASkillIsLearnedRaisedAndForgotten) {
    const HeroPtr hero = gain(FIVE_STARS, 6);
    give({{1000902, 4}, {8028, 10000}, {8002, 200}});
    const int64_t power = hero->fight, diamonds = g_player.diamond, essence = held(8028);
    show(hero);
    tap({"Button_gift", "Panel_gift_1/Button_gift_add", "Button_learn"});
    dismiss("UISkillActivate");
    tap({"Panel_gift_1", "Button_Sure"});
    dismiss("UISkillActivate");
    EXPECT_EQ(hero->learn_skill[0], 6109022);
    EXPECT_GT(hero->fight, power);

    tap({"Panel_gift_1", "Button_Close", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_TRUE(client.shows("Panel_gift_1/Button_gift_add"));
    EXPECT_EQ(diamonds - g_player.diamond, 200);
    EXPECT_EQ(held(8028), essence - 10000 + 11000);
}

TEST_F(HeroGrowth, CommentsArePostedFromVip1AndVotedOnce) {
    show(gain(FIVE_STARS));
    tap({"Button_comment"});
    client.type("TextField_content", "很好用");
    tap({"Button_send_chat"});
    EXPECT_EQ(toasts(), "贵族1可发表评论");
    client.role().player.vipexp = g_tabSrc<TAB_VipPrivilege>()[1].VipExp;
    client.advance(.1);
    tap({"Button_send_chat"});
    EXPECT_TRUE(client.shows("ListView_comment[3]/Panel_more"));
    EXPECT_EQ(client.text("ListView_comment[4]/Text_comment_show"), "很好用");  // the newest of those that are not hot
    const int rows = client.widget("ListView_comment").cells();
    tap({"Button_send_chat"});
    EXPECT_EQ(client.widget("ListView_comment").cells(), rows) << "posted twice";

    const int votes = std::stoi(client.text("ListView_comment[0]/Text_yes"));
    tap({"ListView_comment[0]/Button_yes"});
    toasts();
    tap({"ListView_comment[0]/Button_no"});
    EXPECT_EQ(toasts(), "已经投过票了");
    EXPECT_EQ(std::stoi(client.text("ListView_comment[0]/Text_yes")), votes + 1);
}

TEST_F(HeroGrowth, TheRosterSellsPlaces) {
    give({{8002, 50}});
    const int64_t places = g_player.maxHeros, diamonds = g_player.diamond;
    tap({"Button_btn_func7", "Button_diamond_add", "Button_Sure"});
    EXPECT_EQ(client.text("Panel_hero_num/Text_diamond_num"),
              Words({HeroCache->heroInfo.size(), "/", places + 5}).text);
    EXPECT_EQ(diamonds - g_player.diamond, 50);
}
