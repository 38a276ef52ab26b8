// The hero book, the hallows, the cards and the return building, played against the practice game.
#include "cache/CardCache.h"
#include "cache/HandbookCache.h"
#include "cache/HeroCache.h"
#include "cache/SacristyCache.h"
#include "cache/roster.h"
#include "growing.h"

class Collection : public Growing {
protected:
    static constexpr int64_t CARD = 1701101, OTHER_CARD = 1701102;

    void openBiography(int64_t form) {
        client.open("UIHandbook", {{"starMod", form}, {"allDatas", Value::list({form, 1151305})}});
        tap({"Button_daily"});
    }

    void openBuilding(const char* tab = nullptr) {
        client.advance(1);
        g_manager->cleanUp(DlgManager::_window);
        const float side = client.widget("Button_back").centre().x < 0 ? 1 : -1;
        client.drag("Button_call", 340 * side).advance(1);
        tap({"Button_back"});
        if (tab) tap({tab});
    }

    void choose(const char* opener, int count = 1) {
        tap({opener});
        for (int i = 0; i < count; i++) tap({"ListView_hero[" + std::to_string(i) + "]/Panel_heroitem"});
        tap({"Button_choose"});
    }
};

TEST_F(Collection, AGainedHeroTurnsColouredAndItsBiographyPaysOnce) {
    const std::string first = "ListView_page2[0]/ListView_race_typeshow[0]";
    tap({"Button_btn_func7", "Button_item", "Button_type_4"});
    EXPECT_TRUE(client.widget(first + "/Image_head").grey());
    tap({first});
    const std::string name = client.text("Text_heroname");
    EXPECT_FALSE(client.shows("Button_left"));
    tap({"Button_daily"});
    EXPECT_FALSE(client.shows("Panel_reward"));
    tap({"Button_back"});

    const int64_t kind = g_tabSrc<TAB_Hero>([&](const TAB_Hero& row) { return row.s_Name == name; }).at(0)->id;
    gain(kind);
    g_closeDlgWithName("UIMyHeroBag");
    client.open("UIMyHeroBag", {{"selectPage", 2}, {"selectRaceTypeBook", 4}}).advance(.4);
    EXPECT_FALSE(client.widget(first + "/Image_head").grey());
    g_closeDlgWithName("UIMyHeroBag");
    const int64_t diamonds = g_player.diamond;
    client.open("UIHandbookStory", {{"HeroId", kind}});
    tap({"Panel_item"});
    EXPECT_EQ(g_player.diamond - diamonds, int64_t(g_tab<TAB_Biography>(kind)->u_Reward[0][1]));
    dismiss("UIReward");
    EXPECT_FALSE(client.shows("Panel_item"));
    client.logInAnew();
    EXPECT_TRUE(HandbookCache->isCollected(kind) && !HandbookCache->isWaiting(kind));
}

TEST(Roster, AChangedLineUpThatComesLateMovesNoCardUnderTheFinger) {
    Client client("marlo");
    client.logInVeteran().enterCity().tap("Button_btn_func7").advance(1);
    const std::string first = "ListView_page1[0]/", name = client.text(first + "Text_name");
    ASSERT_TRUE(client.shows(first + "Image_line"));
    const auto other = std::find_if(HeroCache->heroInfo.begin(), HeroCache->heroInfo.end(),
                                    [](const HeroPtr& hero) { return !inMainLineup(hero->id); });
    const lineup::Lineup changed{.lineuptype = MAIN_LINEUP, .heroid = {(*other)->id}};
    client.answer(lineup::MSG_LINEUP_LIST_RESP{.lineups = {changed}}).advance(.1);
    EXPECT_EQ(client.text(first + "Text_name"), name);
    EXPECT_FALSE(client.shows(first + "Image_line"));

    client.tap("Button_type_1").tap("Button_type_6").advance(.1);
    EXPECT_TRUE(client.shows(first + "Image_line"));
}

TEST(Roster, ShowsTheHeroFromWhomThePlayerComesBack) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_btn_func7").advance(1);
    const auto comesBackFrom = [&client](const char* hero) {
        client.tap(hero).advance(1).tap("UIMyHero/Button_back").advance(1);
        return client.widget("ListView_page1").scrolled();
    };
    EXPECT_GT(comesBackFrom("ListView_page1[200]"), 0);
    EXPECT_EQ(comesBackFrom("ListView_page1[0]"), 0);
}

TEST(Handbook, AClaimIsBookedForItsHeroAfterPagingAndClosing) {
    Client client;
    client.answer(hero::MSG_HERO_HANDBOOK_RESP{.handlist = {{.configid = 11512, .star = 5, .getreward = 1},
                                                            {.configid = 11513, .star = 5, .getreward = 0},
                                                            {.configid = 11512, .star = 5, .getreward = 0}}});
    client.open("UIHandbook", {{"starMod", 1151205}, {"allDatas", Value::list({1151205, 1151305})}});
    client.tap("Button_daily").advance(.3).tap("Panel_item").tap("Button_right").tap("Button_back");
    client.answer(hero::MSG_HERO_HANDBOOKREWARD_RESP{});
    EXPECT_FALSE(HandbookCache->isWaiting(11512));
    EXPECT_TRUE(HandbookCache->isWaiting(11513));
    EXPECT_TRUE(client.isOpen("UIReward"));
}

TEST_F(Collection, ClosingTheHandbookInLookModeBringsTheBarBack) {
    openBiography(1151205);
    tap({"Button_look"});
    EXPECT_FALSE(g_manager->find("UIMainHome")->root().visible());
    g_closeDlgWithName("UIHandbook");
    client.advance(.1);
    EXPECT_TRUE(g_manager->find("UIMainHome")->root().visible());
}

TEST(Hallows, SumsFollowTheTables) {
    Client client;
    const Hallow hallow{.configid = 1, .exp = 10, .lv = 1, .advlv = 1, .starlv = 2};
    std::string sums;
    for (const Bonus& bonus : hallowBonuses(hallow)) sums += std::to_string(bonus.id) + ":" + bonusText(bonus) + " ";
    EXPECT_EQ(sums, "11:3% 10:3% 5:10 7:87 6:935 ");
    std::map<int64_t, int64_t> spent;
    for (const List::Pair& price : advanceSpent(hallow)) spent[price.id] += price.count;
    EXPECT_EQ(spent, (std::map<int64_t, int64_t>{{1030, 100}, {1031, 20}}));
}

TEST_F(Collection, AHallowIsUnlockedLevelledAdvancedAndReset) {
    const HeroPtr given = gain(FIVE_STARS), blessed = gain(FOUR_STARS);
    give({{1025, 1000}, {1030, 60}, {1031, 12}, {8001, 10'000'000}});
    tap({"Button_btn_func7", "Button_other", "Button_left", "Button_right", "Button_onlock"});
    EXPECT_EQ(toasts(), "请先选择英雄");
    const int64_t power = blessed->fight;
    choose("Button_add");
    tap({"Button_onlock"});
    EXPECT_FALSE(owns(given));
    EXPECT_GT(blessed->fight, power);
    dismiss("UIMyHeroSacristy");

    tap({"Button_advance", "Button_upgrade"});
    EXPECT_EQ(toasts(), "需要等级：10");
    tap({"Panel_views/Button_up"});
    for (int press = 1; press <= 18; press++) {
        tap({"Panel_lvup/Button_up"});
        if (press % 2 == 0) dismiss("UIMyHeroSacristyUp");
    }
    EXPECT_EQ(client.text("Text_sacristy_name"), "科学圣纹 LV10");
    tap({"Button_advance"});
    for (int step = 0; step < 5; step++) tap({"Button_upgrade"});
    // Lists only what the last step has raised. The page has already shown the steps before.
    EXPECT_EQ(client.widget("ListView_att").cells(), 1);
    EXPECT_EQ(client.widget("ListView_att[0]").role("value")->text(), "0");
    EXPECT_EQ(client.widget("ListView_att[0]").role("next")->text(), "10");
    dismiss("UIMyHeroSacristyUp");
    EXPECT_EQ(held(1030) + held(1031), 0);

    tap({"Button_reset", "Button_confirm"});
    EXPECT_EQ(held(1030), 60);
    EXPECT_EQ(held(1031), 12);
    client.logInAnew();
    EXPECT_EQ(SacristyCache->of(1).lv, 10);
    EXPECT_EQ(SacristyCache->of(1).advlv, 0);
}

TEST_F(Collection, ACardIsWornRaisedMovedAndReset) {
    client.role().player.levelid = 360;
    const HeroPtr first = gain(FIVE_STARS, 9), second = gain(WITH_SKIN, 9);
    give({{CARD, 1}, {OTHER_CARD, 1}, {1039, 4500}, {1038, 50}});
    client.logInAnew().enterCity();
    const auto openSlot = [this](int64_t id) {
        show(HeroCache->getHeroInfo(id));
        tap({"Button_equip", "Panel_card"});
    };
    openSlot(first->id);
    tap({"ListView_list_no_have[0]/Panel_no_hero/Button_dress"});
    EXPECT_GT(HeroCache->getHeroInfo(first->id)->fight, first->fight);
    tap({"Panel_card", "Panel_no_cost/Button_up"});
    for (int step = 0; step < 10; step++) tap({"Panel_cost/Button_up"});
    EXPECT_EQ(client.text("Text_card_level") + client.text("Text_card_qua"), "Lv.10良");
    EXPECT_EQ(held(1039) + held(1038), 0);
    dismiss("UICardRaise");

    openSlot(second->id);
    tap({"ListView_list_no_have[1]/Panel_no_hero/Button_dress", "Panel_card", "Panel_no_cost/Button_change",
         "ListView_list_no_have[0]/Panel_hero/Button_dress"});
    EXPECT_EQ(CardCache->getCard(CARD).heroid, second->id);
    EXPECT_EQ(CardCache->getCard(OTHER_CARD).heroid, 0);
    EXPECT_EQ(HeroCache->getHeroInfo(first->id)->fight, first->fight);

    tap({"Panel_card", "Panel_no_cost/Button_up", "Panel_cost/Button_change", "Button_sure_get"});
    EXPECT_EQ(held(1039), 4500);
    EXPECT_EQ(held(1038), 50);
    EXPECT_EQ(afterLogin(second).totemid, CARD);
    EXPECT_EQ(CardCache->getCard(CARD).lv, 1);
}

TEST_F(Collection, AReturnGivesCopiesAfterItsEffectWhateverPageIsOpenByThen) {
    const HeroPtr hero = gain(FIVE_STARS, 8, 100);
    give({{1020, 50}});
    openBuilding();
    choose("Button_select_plus");
    tap({"Button_cost", "Button_Sure"});
    client.tap("Button_Sure").advance(.1);
    EXPECT_TRUE(owns(hero));
    client.tap("Button_space_time_return").advance(3);
    EXPECT_FALSE(owns(hero));
    EXPECT_EQ(HeroCache->getHeroCount(FIVE_STARS), 4);
    EXPECT_EQ(held(1020), 35);
    EXPECT_TRUE(client.isOpen("UIReward"));
}

TEST_F(Collection, AFallbackIsFreeOnceDuringTheActivity) {
    const HeroPtr hero = gain(FIVE_STARS, 11, 230);
    client.skip(8 * 86400).logInAnew().enterCity();
    openBuilding("Button_space_time_return");
    EXPECT_EQ(client.text("Text_once_0"), "剩余次数：1");
    choose("Button_plus_space");
    EXPECT_EQ(client.text("Text_lv_next"), "205");
    tap({"Button_fallback", "Button_Sure", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(client.text("Text_once_0"), "剩余次数：0");
    tap({"Button_hero_return"});
    EXPECT_EQ(client.text("Text_once"), "剩余次数：2");
    const hero::Hero after = afterLogin(hero);
    EXPECT_EQ(after.star, 9);
    EXPECT_EQ(after.lv, 205);
}

TEST_F(Collection, AFallbackGoesOnAfterItsPreviewWasLost) {
    gain(FIVE_STARS, 11, 230);
    give({{1021, 50}});
    openBuilding("Button_space_time_return");
    client.answersAfter(2);
    choose("Button_plus_space");
    client.breakLine().advance(15).answersAfter(0).toasts();
    tap({"Button_fallback"});
    EXPECT_EQ(client.toasts(), "");
    tap({"Button_fallback"});
    EXPECT_TRUE(client.isOpen("UITipsResolve"));
}

TEST_F(Collection, AConversionTakesOnlyTheMaterialOfItsTarget) {
    const HeroPtr target = gain(FIVE_STARS, 10, 220);
    gain(FIVE_STARS, 11, 100);
    for (int i = 0; i < 5; i++) gain(WITH_SKIN);
    give({{1021, 10}});
    openBuilding("Button_cont_conver");
    tap({"ListView_list_hero[1]"});
    choose("Button_plus", 5);
    EXPECT_EQ(client.text("Text_num_hero"), "5/7");
    tap({"ListView_list_hero[0]", "Button_change"});
    EXPECT_EQ(toasts(), "请先选择素材");

    choose("Button_plus", 5);
    tap({"Button_change", "Button_Sure"});
    EXPECT_EQ(held(1021), 0);
    EXPECT_EQ(HeroCache->getHeroCount(WITH_SKIN), 1);
    const hero::Hero after = afterLogin(target);
    EXPECT_EQ(after.configid, WITH_SKIN);
    EXPECT_EQ(after.star, 10);
}

TEST_F(Collection, AsManyStarsShineInTheGateAsTheChosenHeroHas) {
    gain(FIVE_STARS, 8, 170);
    openBuilding("Button_hero_return");
    const auto shining = [this] {
        int64_t stars = 0;
        for (int64_t star = 1; star <= 9; star++)
            stars += client.widget(Words{"Image_gate_star_", star}.text).visible();
        return stars;
    };
    EXPECT_EQ(shining(), 0);
    choose("Button_select_plus", 1);
    EXPECT_EQ(shining(), 8);
    tap({"Button_cont_conver"});
    EXPECT_EQ(shining(), 0);
}
