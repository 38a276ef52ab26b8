#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "cache/treasures.h"
#include "frame/record_value.h"
#include "kit/cards.h"
#include "kit/players.h"
#include "looking.h"
#include "practice/people.h"
#include "practice_player.h"
#include "tables/global_value.h"

using GearDetails = Looking;
struct TreasureSuits : Practice {};
struct CardDetails : Practice {};
static constexpr int64_t ORANGE_RUNE = 1401112, RED_RUNE = 1401113;

static int64_t weapon(int64_t quality, int64_t star) {
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        if (row.ItemType == 4001 && row.Quality == quality && row.Star == star) return row.id;
    ADD_FAILURE() << "no weapon of quality " << quality << " with " << star << " stars";
    return 0;
}

TEST_F(GearDetails, TheWeakestPieceOfAStepDecidesItsSuitBonus) {
    Pretended heroScreen("UIMyHero");
    client.open("UIMyHero");
    const auto suit = [this](std::vector<int64_t> worn) {
        const HeroPtr hero = copyOf({.configid = 11512, .equip_hole = worn});
        look("UITipsEquip", {{"configid", worn[0]}, {"hero", {{"equipIndex", 1}, {"heroData", hero}}}});
        std::string lines;
        for (int i = 0; i < 3; i++) {
            Node& cell = *client.widget("ListView_suits").cell(i);
            lines += cell["Text_suits_num"].text() + (cell["Image_light"].visible() ? "+" : "-");
        }
        return lines;
    };
    const std::vector<int64_t> four{weapon(5, 3), weapon(4, 1), weapon(5, 2), weapon(4, 4)};
    EXPECT_EQ(suit(four), "11%+11%+2%+");
    EXPECT_EQ(suit({weapon(5, 3), 0, weapon(4, 2)}), "5%+17%-7%-");
    EXPECT_EQ(suit({weapon(3, 3)}), "2%-3%-1%-");

    hero::Hero hero = practice::makeHero(11512);
    const auto life = double(practice::attributeOf(hero, LIFE));
    hero.equip_hole = four;
    practice::rateHero(hero);
    EXPECT_NEAR(double(practice::attributeOf(hero, LIFE)), life * 1.13, 2) << "a weapon alone gives no life";
}

TEST_F(GearDetails, APieceBearsOnlyAsManySoulLevelsAsItHasStars) {
    const HeroPtr hero = copyOf({.configid = 11512, .soul_hole = {3}, .fixed_skill = {{.unlock = 1, .lv = 2}}});
    look("UITipsEquip", {{"configid", weapon(5, 2)}, {"hero", {{"equipIndex", 1}, {"heroData", hero}}}});
    EXPECT_EQ(client.text("Panel_soul/Text_lv"), g_getStrById(1319 /*魂%s级*/, {2}));
    EXPECT_TRUE(client.shows("Panel_lock"));
}

TEST_F(GearDetails, APreciousRuneIsResolvedAfterTwoQuestions) {
    const int64_t essence = held(8028);
    const ItemPtr rune = gain(ORANGE_RUNE);
    lookInBag("UITipsRunes", rune);
    EXPECT_EQ(actions("UITipsRunes"), "Button_compose Button_recast Button_resolve Button_puton");
    EXPECT_EQ(std::pair(client.widget("ListView_basic").cells(), client.widget("ListView_skill").cells()),
              std::pair(2, 1));
    tap({"Button_resolve", "Button_Sure"});
    EXPECT_EQ(held(ORANGE_RUNE), 1);
    tap({"Button_Sure"});
    EXPECT_EQ(std::pair(held(ORANGE_RUNE), held(8028) - essence), std::pair(0L, 400L));
    EXPECT_TRUE(client.isOpen("UIReward"));
    EXPECT_FALSE(client.isOpen("UITipsRunes"));
}

TEST_F(GearDetails, ARefinedRuneIsKeptAndASharedOneIsNotTheOwnOfThatId) {
    const ItemPtr own = gain(RED_RUNE);
    own->refinelv = 2;
    lookInBag("UITipsRunes", own);
    EXPECT_EQ(client.text("Text_runes_name"), "攻击印记Ⅲ+2");
    EXPECT_EQ(actions("UITipsRunes"), "Button_hardening Button_puton");
    lookInBag("UITipsRunes", gain(globalValue(REFINED_RUNE)));
    EXPECT_EQ(actions("UITipsRunes"), "Button_recast Button_puton");

    Pretended chat("UIChat");
    client.open("UIChat");
    const item::Item shared{.id = own->id, .configid = RED_RUNE, .prop = {{.id = 102, .value = 250}}};
    look("UITipsRunes", {{"configid", RED_RUNE}, {"netData", toValue(shared)}});
    EXPECT_EQ(client.text("ListView_basic[0]/Text_basic_num"), "2.5%");
    EXPECT_EQ(actions("UITipsRunes"), "");
}

TEST_F(GearDetails, ATreasureIsSoldFromTheBagButNotAsAnotherPlayers) {
    client.role().player.lv = 80;
    client.logInAnew();
    const ItemPtr own = gain(101231);
    look("UITipsTreasure", {{"configid", 101231}, {"netData", toValue(*own)}, {"item", Value::list({own})}});
    EXPECT_EQ(actions("UITipsTreasure"), "");

    lookInBag("UITipsTreasure", own);
    EXPECT_EQ(client.text("Text_suits_have"), "(0/4)");
    EXPECT_EQ(client.text("ListView_random[1]/Text_basic_name"), g_getStrById(2739 /*合成更高品阶后获得第二条…*/));
    tap({"Button_sell"});
    EXPECT_EQ(client.sent(), "");
    tap({"UITreasureSell/Button_sure"});
    EXPECT_EQ(std::pair(held(101231), held(1050)), std::pair(0L, 12L));
    EXPECT_FALSE(client.isOpen("UITipsTreasure"));
}

TEST_F(TreasureSuits, CountByKindAtTheLowestStar) {
    const auto lines = [](std::vector<int64_t> worn) {
        std::string text;
        for (const ActiveSuit& suit : activeSuits(worn))
            text += Words{suit.kind, "/", suit.star, "/", suit.pieces, " "}.text;
        return text;
    };
    EXPECT_EQ(lines({101131, 101122, 101143, 101134}), "1/2/4 ");
    EXPECT_EQ(lines({102131, 101132, 101133, 102114}), "1/3/2 2/1/2 ");
    EXPECT_EQ(lines({101131, 101132, 101133, 102134}), "1/3/2 ");
    EXPECT_EQ(lines({101131}), "");
}

TEST_F(CardDetails, AddUpTheirLevelsAndGrades) {
    const Attributes sum = cardAttributes({.configid = 1701101, .lv = 2, .grade = 2});
    ASSERT_EQ(sum.size(), 3u);
    EXPECT_EQ(std::tuple(sum[0].value, sum[1].value, sum[2].value), std::tuple(60L, 600L, 600L));
}

TEST_F(GearDetails, WhatAHeroWearsIsTakenOffInItsDetails) {
    client.role().player.lv = 80;
    const int64_t id = client.role().add(practice::makeHero(11513, 7, 150)).id;
    client.logInAnew().enterCity();
    const HeroPtr hero = HeroCache->getHeroInfo(id);
    gain(weapon(4, 1));
    send(hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_REQ{.heroid = id});
    send(hero::MSG_HERO_ATTACH_RUNE_REQ{.heroid = id, .itemid = gain(ORANGE_RUNE)->id, .index = 1});
    send(hero::MSG_HERO_ATTACH_TREASURE_REQ{.heroid = id, .itemid = gain(101241)->id, .index = 1});
    send(hero::MSG_HERO_ATTACH_TREASURE_REQ{.heroid = id, .itemid = gain(101232)->id, .index = 2});
    client.advance(.2);
    tap({"Button_btn_func7"});
    client.open("UIMyHero", {{"allDatas", Value::list({hero})}, {"heroData", hero}}).advance(.4);

    tap({"Button_equip", "Panel_equip_1"});
    EXPECT_EQ(actions("UITipsEquip"), "Button_unloads Button_change");
    tap({"Button_unloads", "Panel_equip_sp_1", "Button_unloads"});
    EXPECT_EQ(std::pair(hero->equip_hole[0], hero->rune_hole[0]), std::pair(0L, 0L));

    tap({"Button_treasure", "Panel_treasure_1"});  // a treasure of four stars, worn with one of three
    EXPECT_EQ(client.text("Text_suits_have"), "(2/4)");
    EXPECT_FALSE(client.shows("ListView_suits[0]/Image_light"));
    dismiss("UITipsTreasure");
    tap({"Panel_treasure_2", "Button_preview"});
    EXPECT_EQ(client.text("ListView_1[0]/Text_tre_data").substr(6), "：1%~5%");
    dismiss("UITipsTreasureType");
    EXPECT_TRUE(client.shows("ListView_suits[0]/Image_light"));
    const int64_t power = hero->fight;
    tap({"Button_off"});
    EXPECT_EQ(hero->treasure_hole[1], 0);
    EXPECT_LT(hero->fight, power);
}

TEST_F(GearDetails, AnotherPlayersHeroShowsAllItWearsWithoutActions) {
    client.enterCity();
    lookAt({.id = practice::people(1).front().id});
    client.advance(.4);
    tap({"ListView_hero[0]"});
    EXPECT_TRUE(client.shows("Image_suit_bg_1"));
    for (const auto& [slot, popup] : {std::pair{"Panel_equip_1", "UITipsEquip"},
                                      {"Panel_equip_sp_1", "UITipsRunes"},
                                      {"Button_equ_1", "UITipsTreasure"}}) {
        tap({slot});
        ASSERT_TRUE(client.isOpen(popup)) << popup;
        EXPECT_EQ(actions(popup), "") << popup;
        dismiss(popup);
    }
    tap({"Panel_card_1"});
    EXPECT_EQ(client.text("Text_show_3"), "Lv.38");
    dismiss("UITipsCard");
    tap({"Button_culture_mark"});
    EXPECT_TRUE(client.isOpen("UIMyHeroAttribute"));
}

TEST_F(GearDetails, APlayersCardSendsNothingForOneselfOrAnotherServer) {
    const Value card = sampleOf("UIPlayerInfo");
    for (const Value& unreachable : {card.with("playerid", g_player.id), card.with("serverid", g_serverid + 1)}) {
        look("UIPlayerInfo", unreachable);
        for (const char* button : {"Button_add_friend", "Button_blacklist", "Button_private"})
            EXPECT_FALSE(client.widget(button).touchable()) << button;
    }
    look("UIPlayerInfo", card);
    tap({"ListView_item[0]", "Button_rune", "ListView_item[1]", "Button_blacklist"});
    EXPECT_TRUE(client.shows("Panel_rune"));
    EXPECT_TRUE(client.shows("Text_blacklist_end"));
    dismiss("UIPlayerInfo");
    EXPECT_FALSE(client.isOpen("UIPlayerSpriteInfo"));
}

TEST(HeroPreview, DoesNotStayOpenInMarlo) {
    Client client("marlo");
    EXPECT_FALSE(client.logIn().openSample("UIHeroMessage").advance(.05).isOpen("UIHeroMessage"));
}
