#include "app/summon/reveal.h"
#include "cache/HeroCache.h"
#include "cache/materials.h"
#include "heroes/growing.h"
#include "pretend.h"
#include "tables/common.h"

namespace {
class Summon : public Growing {
protected:
    using Growing::Growing;

    void hold(int64_t item, int64_t count) {
        client.role().pay({{item, client.role().held(item)}});
        give({{item, count}});
    }

    static size_t heroes() { return HeroCache->heroInfo.size(); }

    int watchCards() {  // returns the number of heroes that were introduced
        int introduced = 0;
        for (int step = 0; step < 60 && !client.shows("UIObtain/Button_sure"); step++) {
            client.advance(.4);
            if (!client.isOpen("UICallNew")) continue;
            introduced++;
            client.advance(.4).tap("UICallNew/Button_back");
        }
        return introduced;
    }

    void leaveCards() {
        watchCards();
        tap({"UIObtain/Button_sure"});
    }

    void enterDimension() {
        client.drag("Button_call", client.widget("Button_call_high").centre().x < 0 ? 340 : -340).advance(1);
        tap({"Button_call_high"});
    }
};

class MarloSummon : public Summon {
protected:
    MarloSummon() : Summon("marlo") {}
};

std::vector<item::Award> awardOf(const std::vector<int64_t>& heroes) {
    std::vector<item::Award> award;
    for (const int64_t id : heroes) award.push_back({.configid = id, .count = 1});
    return award;
}
}  // namespace

TEST_F(Summon, TheFreePullCostsNothingAndComesBackByTheServersClock) {
    hold(SENIOR_SCROLL, 0);
    const size_t before = heroes();
    const int64_t diamonds = held(DIAMONDS);
    tap({"Button_call"});
    EXPECT_TRUE(client.widget("Button_select_high").dot().on);
    EXPECT_EQ(client.text("Imaget_call_one_bg/Text_cost_num"), "免费");
    tap({"Button_call_one"});
    leaveCards();
    EXPECT_EQ(heroes(), before + 1);
    EXPECT_EQ(held(DIAMONDS), diamonds);
    EXPECT_EQ(client.text("Imaget_call_one_bg/Text_cost_num"), "220");
    EXPECT_EQ(client.text("Text_times_high").substr(0, 10), "1天23:59:");
    EXPECT_FALSE(client.widget("Button_select_high").dot().on);

    client.skip(48 * 3600 - 60).advance(1);
    EXPECT_FALSE(client.widget("Button_select_high").dot().on);
    client.skip(60).advance(1.5);
    EXPECT_EQ(client.text("Imaget_call_one_bg/Text_cost_num"), "免费");
    EXPECT_TRUE(client.widget("Button_select_high").dot().on);
}

TEST_F(Summon, EachPoolTakesItsPrice) {
    hold(SUMMON_SCROLL, 10);
    hold(SENIOR_SCROLL, 2);
    hold(DIAMONDS, 1600);
    hold(FRIENDSHIP, 999);
    const size_t before = heroes();
    tap({"Button_call", "Button_select", "Button_call_ten"});
    watchCards();
    EXPECT_EQ(held(SUMMON_SCROLL), 0);
    EXPECT_EQ(client.text("Panel_cost/Text_num"), "0/10");
    client.sent();
    tap({"Button_again"});
    EXPECT_EQ(client.sent(), "");
    EXPECT_TRUE(client.isOpen("UIFastBuy") || client.isOpen("UIGetAway"));
    g_closeDlgWithName("UIFastBuy");
    g_closeDlgWithName("UIGetAway");

    tap({"Button_select_friend", "Button_call_one"});
    leaveCards();
    EXPECT_EQ(held(FRIENDSHIP), 899);

    tap({"CheckBox_jump", "Button_select_high", "Button_call_ten", "Button_Sure"});
    EXPECT_TRUE(client.shows("Panel_card_10") && client.shows("Button_again"));
    EXPECT_EQ(held(SENIOR_SCROLL) + held(DIAMONDS), 0);
    EXPECT_EQ(heroes(), before + 21);
    EXPECT_TRUE(client.advance(1).isOpen("UICallNew"));  // ten senior pulls hold one of five stars
}

TEST_F(Summon, TheWorldHearsOfAHeroOnceHisCardIsTurned) {
    hold(SENIOR_SCROLL, 10);  // one of five stars, whom everybody is told of
    tap({"Button_call", "Button_select_high", "Button_call_ten"});
    ASSERT_TRUE(client.isOpen("UIBulletin"));
    EXPECT_FALSE(client.advance(1).shows("UIBulletin/Panel_line"));
    leaveCards();
    EXPECT_TRUE(client.shows("UIBulletin/Panel_line"));
}

TEST_F(Summon, OneScrollCountsAsNoneAndAFullRosterStopsThePull) {
    hold(SENIOR_SCROLL, 1);
    hold(DIAMONDS, 1999);
    tap({"Button_call", "Button_call_ten"});
    EXPECT_FALSE(g_manager->findMoreAny("UISureAgain"));
    g_manager->cleanUp(DlgManager::_window);
    g_player.maxHeros = int64_t(heroes()) + 9;
    client.advance(.4).sent();
    tap({"Button_call_ten"});
    EXPECT_TRUE(client.isOpen("UISureAgain"));
    EXPECT_EQ(client.sent(), "");
}

TEST(SummonAnswers, OnePullAtATimeAndOnlyWholeResultsAreShown) {
    Client client("");
    g_player.maxHeros = 100;
    g_player.friend_gift = 5000;
    client.open("UICall", {{"direction", 3}}).advance(.4).sent();
    client.tap("Button_call_ten").tap("Button_call_ten").tap("Button_call_one");
    EXPECT_EQ(client.sent(), "MSG_HERO_FRIEND_CONTINUITY_REQ");
    client.answer(hero::MSG_HERO_FRIEND_CONTINUITY_RESP{.award = awardOf({11407, 11202})});
    EXPECT_EQ(client.toasts(), "抽取的数目没有10个");
    client.advance(.4).tap("Button_call_one").answer(hero::MSG_HERO_FRIEND_SINGLE_RESP{.returncode = 1605});
    EXPECT_EQ(client.toasts(), "贵族等级不足");
    client.advance(.4).tap("Button_call_one").answer(hero::MSG_HERO_FRIEND_SINGLE_RESP{.award = awardOf({11202})});
    EXPECT_TRUE(client.isOpen("UIObtain"));
}

TEST_F(Summon, RareHeroesStopTheCardsAndNewOnesAreMarked) {
    gain(22516);
    gain(22516);
    gain(52404);
    gain(52404);
    gain(53402);
    Pretended handbook("UIHandbook"), skill("UITipsSkill");
    const Value pulled = Value::list({22516, 52404, 11202, 22516, 52404, 53402, 11202, 11202, 11202, 11202});
    client.open("UIObtain", {{"index", 2}, {"_type", 10}, {"configid", pulled}}).advance(3);
    EXPECT_TRUE(client.shows("UICallNew/Image_new"));  // both copies came with this pull
    EXPECT_FALSE(client.shows("Panel_card_2"));
    tap({"Panel_skill_1/Image_skill_icon", "Button_skill"});
    EXPECT_EQ(skill.opened, 1);
    EXPECT_EQ(g_tab<TAB_StarModel>(handbook.args["starMod"].toInt())->HeroId, 22516);
    EXPECT_EQ(watchCards(), 3);  // twice the five stars, and the four stars of which there is one
    tap({"UIObtain/Button_sure"});
    EXPECT_TRUE(client.isOpen("UICall"));
    EXPECT_FALSE(client.open("UICallNew", 22516).shows("UICallNew/Image_new"));
}

TEST_F(Summon, WhoTapsDetailsAwayInHasteClosesNoResultByAskingForMore) {
    hold(SENIOR_SCROLL, 1);
    tap({"Button_call"});
    client.open("UIObtain", {{"index", 2}, {"_type", 1}, {"configid", Value::list({11202})}}).advance(3);
    tap({"Panel_card"});
    client.advance(1).sent();
    const Point again = client.widget("UIObtain/Button_again").centre();
    for (int taps = 0; taps < 2; taps++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, again);
        client.advance(.2);
    }
    EXPECT_TRUE(client.isOpen("UIObtain"));
    EXPECT_EQ(client.sent(), "");
    client.advance(1).tap("UIObtain/Button_again");
    EXPECT_NE(client.sent(), "");
}

TEST_F(Summon, TheBoxOpensFromItsVipLevel) {
    give({{SUMMON_POINTS, 1010}});
    const size_t before = heroes();
    tap({"Button_call", "Button_box", "Button_Sure"});
    EXPECT_EQ(toasts(), "贵族等级不足");
    client.role().player.vipexp = 100000;
    tap({"Button_Sure"});
    EXPECT_EQ(heroes(), before + 1);
    EXPECT_EQ(client.text("Text_rate"), "10/1,000");
    EXPECT_TRUE(client.shows("Image_box"));
}

TEST_F(MarloSummon, APullIsRevealedAndThenListed) {
    hold(SENIOR_SCROLL, 20);
    tap({"Button_call", "Button_call_ten"});
    EXPECT_FALSE(g_manager->find("UIMainHome")->root().visible());
    client.advance(2);
    for (int shown = 0; shown < 10 && client.isOpen("UICallShow"); shown++) tap({"UICallShow/Button_back"});
    EXPECT_EQ(client.text("Panel_cost/Text_num"), "10/10");
    tap({"Button_again"});
    EXPECT_TRUE(client.isOpen("UICallShow") && !client.isOpen("UIObtainNew"));
    EXPECT_EQ(held(SENIOR_SCROLL), 0);
}

TEST_F(MarloSummon, WhoTapsTheHeroesAwayInHasteSummonsNoMore) {
    hold(SENIOR_SCROLL, 20);
    tap({"Button_call"});
    g_openDlgWithName("UIObtainNew", DlgManager::_window,
                      {{"heroconfigIds", Value::list({22516})}, {"callType", 1}, {"callIndex", 2}});
    client.advance(1);
    client.tapFast("UIObtainNew/Button_sure", 5, .17);
    EXPECT_FALSE(client.advance(2).isOpen("UIObtainNew") || client.isOpen("UICallShow"));
    EXPECT_EQ(held(SENIOR_SCROLL), 20);
}

TEST_F(MarloSummon, WhoSkipsTheAnimationsSeesTheListAtOnceButForFiveStars) {
    tap({"Button_call", "CheckBox_jump"});
    gain(52404);
    for (const bool rare : {true, false}) {
        const Value pulled = Value::list({52404, rare ? 22516 : 11202});
        client.open("UICallShow", {{"heroconfigIds", pulled}, {"callType", 2}, {"callIndex", 2}}).advance(.4);
        EXPECT_EQ(client.isOpen("UIObtainNew"), !rare);
        if (rare) tap({"UICallShow/Button_back"});
        client.advance(1);
        tap({"UIObtainNew/Button_sure"});
        EXPECT_FALSE(client.isOpen("UIObtainNew") || client.isOpen("UICallShow"));
    }
}

TEST_F(MarloSummon, OnlyANewHeroOfFewStarsIsRevealed) {
    for (const bool isNew : {true, false}) {
        gain(52404);
        client.open("UICallShow", {{"heroconfigIds", Value::list({52404})}, {"callType", 1}, {"callIndex", 1}});
        EXPECT_EQ(client.advance(2.5).isOpen("UIObtainNew"), !isNew);
        if (isNew) tap({"UICallShow/Button_back"});
        tap({"UIObtainNew/Button_sure"});
        EXPECT_FALSE(client.isOpen("UICallShow"));
    }
}

TEST_F(Summon, CrystalsAndCardsPayWithCoinsThatTheShopsTake) {
    hold(SUMMON_CRYSTAL, 4);
    enterDimension();
    tap({"Button_call_hero"});
    EXPECT_EQ(toasts(), g_getStrById(646 /*请先选择其中一个*/));
    tap({"Panel_btn_2"});
    dismiss("UICallShowTips");
    tap({"Panel_card_2", "Button_call_hero"});
    client.tap("Panel_card_1");  // too late
    EXPECT_EQ(client.sent().find("CRYSTAL"), std::string::npos);
    EXPECT_NE(client.advance(1.5).sent().find("MSG_PROPHET_CRYSTAL_REQ configid: 2"), std::string::npos);
    tap({"UIReward/Button_go"});
    dismiss("UIReward");
    EXPECT_EQ(client.text("Image_coin_1/Image_coin_icon_num"), "2");
    EXPECT_EQ(client.text("Image_coin_2/Image_coin_icon_num"), "10");
    EXPECT_EQ(client.text("Image_coin_3/Image_coin_icon_num"), "200");

    tap({"Button_item", "UIHighCallCard/Panel_card_2", "UIHighCallCard/Button_call"});
    dismiss("UIReward");
    EXPECT_EQ(client.text("UIHighCallCard/Text_cost_num"), "0");
    EXPECT_EQ(client.role().deeds[practice::DimensionSummon], 4) << "the second card holds two";
    dismiss("UIHighCallCard");

    tap({"UIHighCall/Button_gift", "ListView_shop[0]/Text_item_name", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(held(EXCHANGE_COIN), 10);
    EXPECT_TRUE(client.shows("ListView_shop[0]/Image_soldout"));
    dismiss("UIShopRetail");

    hold(HERO_COIN, 1800);
    tap({"Button_exchange", "Button_6", "ListView_heros[0]", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(held(6051502), 10);
    tap({"UIHighCall/Button_shop", "UIShopRetail/Button_type_2", "ListView_shop[0]/Text_item_name", "Button_Sure"});
    EXPECT_EQ(held(6022516), 10);
    EXPECT_EQ(held(HERO_COIN), 0);
}

TEST_F(Summon, AnExchangeWaitsUntilItIsKeptOrGivenUp) {
    const int64_t offered = gain(34513, 5, 30)->id;
    hold(EXCHANGE_COIN, 80);
    enterDimension();
    tap({"Button_change", "ListView_hero[0]", "Button_change_hero"});
    const std::string result = client.advance(1).text("Panel_change_hero/Text_hero_name");
    EXPECT_NE(result, "???");

    client.logInAnew().enterCity();
    EXPECT_TRUE(isReserved(*HeroCache->getHeroInfo(offered)));
    enterDimension();
    tap({"Button_change"});
    EXPECT_EQ(client.text("Panel_change_hero/Text_hero_name"), result);
    tap({"ListView_hero[0]", "ListView_hero[0]"});  // off and on again
    EXPECT_EQ(client.text("Panel_change_hero/Text_hero_name"), result);
    EXPECT_FALSE(client.shows("Button_change_hero"));  // it would be paid again
    tap({"Button_save"});
    const HeroPtr kept = HeroCache->heroInfo.back();
    EXPECT_FALSE(HeroCache->getHeroInfo(offered));
    EXPECT_EQ(g_tab<TAB_Hero>(kept->configid)->s_Name, result);
    EXPECT_EQ(kept->lv, 30);
    EXPECT_FALSE(isReserved(*kept));

    tap({"Button_change_hero"});
    EXPECT_TRUE(isReserved(*kept));
    client.advance(1);
    tap({"Button_cancels"});
    EXPECT_TRUE(owns(kept) && !isReserved(*kept));
    EXPECT_EQ(held(EXCHANGE_COIN), 0);
}

TEST_F(Summon, ARefusedExchangeOrKeepShowsWhatTheServerHolds) {
    const HeroPtr offered = gain(34513);
    hold(EXCHANGE_COIN, 40);
    client.open("UIHighCall", {{"page", 2}}).advance(.4);
    tap({"ListView_hero[0]"});
    client.role().ownHero(offered->id).lock = 1;  // the client is not told
    tap({"Button_change_hero"});
    change(offered, [](hero::Hero& own) {
        own.lock = 0;
        own.lv = 7;
    });
    EXPECT_EQ(client.text("Panel_my_hero/Text_lv"), "7");
    tap({"Button_change_hero"});
    client.advance(1).role().ownHero(offered->id).star = 6;
    tap({"Button_save"});
    EXPECT_TRUE(client.shows("Button_cancels"));
}
