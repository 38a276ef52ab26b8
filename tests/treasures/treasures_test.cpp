#include "../fight/as_edited.h"
#include "battle/battle_player.h"
#include "cache/FightCache.h"
#include "cache/ItemCache.h"
#include "cache/TreasureCache.h"
#include "cache/bag.h"
#include "cache/owned.h"
#include "cache/star_conditions.h"
#include "client.h"
#include "kit/battle_overlays.h"
#include "kit/cost.h"
#include "practice/rules/treasure_war.h"
#include "proto/recharge.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/treasure.h"

using namespace treasure;

class Treasures : public testing::Test {
protected:
    static constexpr int64_t OIL = 1064, STONE = 1058;
    Client client;

    Treasures() { client.logInVeteran().enterCity(); }

    void tap(std::initializer_list<std::string_view> widgets) {
        for (const std::string_view widget : widgets) client.tap(widget).advance(.5);
    }

    void dismiss(const char* screen) {
        ASSERT_TRUE(client.isOpen(screen)) << screen;
        g_manager->find(screen)->closeUI();
        client.advance(.5);
    }

    void tapBuilding(const char* building) {
        g_closeDlgWithName("UISureAgain");  // a reminder that greets the player on some days
        client.drag("Button_call", client.widget(building).centre().x < 0 ? 340 : -340).advance(1);
        tap({building});
    }

    void enter(int entry) {
        tapBuilding("Button_treasure");
        tap({"Panel_activity_" + std::to_string(entry)});
        client.sent();
    }

    bool told(TextId id, WordList values = {}) {
        g_closeDlgWithName("UITipsList");
        return client.toasts().find(g_getStrById(id, values)) != std::string::npos;
    }

    ItemPtr gain(int64_t configid) {
        const int64_t id = client.role().give({{configid, 1}}).front().id;
        client.advance(.1);
        return ItemCache->getItemInfo(id);
    }

    void showDetails(const ItemPtr& treasure) {
        g_openDlgWithName("UITipsTreasure", DlgManager::_window,
                          {{"configid", treasure->configid}, {"data", treasure}});
        client.advance(.5);
    }

    void enterWar(int64_t levels, size_t stars) {
        practice::clearTreasureWar(client.session(), levels, stars);
        client.logInAnew().enterCity();
        tapBuilding("Button_vestiges");
        tap({"ListView_island[3]/Text_name"});
    }

    void watchToTheEnd() {
        for (int tenths = 0; tenths < 9000 && FightCache->find(FIGHT_TYPE_12000); tenths++) g_manager->frame(.1);
        client.advance(1);
    }
};

TEST_F(Treasures, TheFreeDrawThenTenAndAgain) {
    client.role().pay({{OIL, heldOf(OIL) - 12}});
    enter(1);
    client.tap("Button_one").tap("Button_one").advance(.3).tap("Button_ten").advance(2);
    EXPECT_EQ(client.sent(), "MSG_TREASURE_LUCKDRAW_REQ count: 1 itemid: 1064 itemnum: 1") << "one draw at a time";
    EXPECT_EQ(heldOf(OIL), 12);
    tap({"Button_1", "Button_ten"});
    client.advance(2);
    EXPECT_EQ(client.widget("ListView_reward").cells(), 10);
    EXPECT_EQ(heldOf(OIL), 2);
    client.sent();
    EXPECT_EQ(client.widget("Button_1_0").role("number")->text(), "1,800") << "the oil doesn't last for ten more";
    EXPECT_EQ(client.tap("Button_1_0").toasts(), "这次需要1800钻石") << "the last draw was paid with oil";
    tap({"Button_1_0"});
    EXPECT_EQ(client.sent().find("MSG_TREASURE_LUCKDRAW_REQ count: 10 itemid: 8002 itemnum: 1800"), 0u);
    tap({"Button_1", "Panel_box_2"});
    dismiss("UIReward");
    EXPECT_EQ(TreasureCache->luckdraw.boxstatus, 0b11);
    EXPECT_FALSE(TreasureCache->reddotTreasureBuilding());
    tap({"Button_click"});
    EXPECT_EQ(client.widget("ListView_personal").cells(), 4 + 21);
    dismiss("UIITreasureRecord");
    client.skipTo("00:01").advance(2).logInAnew();
    EXPECT_TRUE(TreasureCache->reddotTreasureLuck());
    EXPECT_EQ(TreasureCache->luckdraw.totalcount, 45);
}

TEST_F(Treasures, PrizesAreShownThoughTheDrawIsClosed) {
    enter(1);
    tap({"Button_one"});
    dismiss("UITreasureFete");
    dismiss("UIReward");
    tap({"Panel_activity_1"});
    client.tap("Button_one");
    dismiss("UITreasureFete");
    EXPECT_TRUE(client.isOpen("UIReward"));

    dismiss("UIReward");
    tap({"Panel_activity_1"});
    client.tap("Button_one")
        .answer(recharge::MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP{
            .optype = 1, .rechargetype = 6, .giftlist = {{.popid = 48}}});
    EXPECT_FALSE(client.isOpen("UITreasureFete")) << "an offer of treasures closes it";
    EXPECT_TRUE(client.isOpen("UIReward"));
}

TEST_F(Treasures, TheGuaranteeHoldsAndTheBoxesBeginAnew) {
    enter(1);
    for (int i = 0; i < 8; i++) {
        client.tap("Button_ten").advance(2.5).tap("Button_1");
        EXPECT_LT(TreasureCache->luckdraw.luckycount, 60);
    }
    for (const char* box : {"Panel_box_4", "Panel_box_2", "Panel_box_3"}) {
        tap({box});
        dismiss("UIReward");
    }
    EXPECT_EQ(TreasureCache->luckdraw.totalcount, 4);
    client.logInAnew();
    EXPECT_EQ(TreasureCache->luckdraw.totalcount, 4);
}

TEST_F(Treasures, OneIsBoughtAndLookedUp) {
    enter(3);
    const int64_t before = heldOf(102121);
    tap({"ListView_star_level[1]/Button_week", "ListView_commodity[0]/Text_race", "Button_Sure"});
    EXPECT_EQ(heldOf(102121), before + 1);
    dismiss("UIReward");
    dismiss("UITreasureShop");
    tap({"Panel_activity_4", "ListView_star_level[3]/Button_week", "ListView_commodity[0]/Text_name"});
    EXPECT_EQ(client.text("Text_equip_name"), "[绝品]晨露灯座");
}

TEST_F(Treasures, AWashKeepsWhatIsLockedAndWaitsToBeKept) {
    const ItemPtr treasure = gain(101331);
    const item::Prop locked = treasure->prop.at(1);
    const int64_t diamonds = heldOf(DIAMONDS);
    showDetails(treasure);
    tap({"Button_wash", "ListView_now_data[1]/CheckBox_lock", "Button_wash"});
    EXPECT_EQ(heldOf(DIAMONDS), diamonds - 50);
    const item::Prop rolled = treasure->ready_prop.at(0);
    EXPECT_EQ(treasure->ready_prop.at(1).value, locked.value);

    client.logInAnew().enterCity();
    const ItemPtr again = ItemCache->getItemInfo(treasure->id);
    showDetails(again);
    tap({"Button_wash", "Button_save"});
    EXPECT_EQ(again->prop.at(0).value, rolled.value);
    EXPECT_FALSE(client.shows("Button_save"));

    // The player is asked before he loses a better result that he hasn't saved. The locks stay when the popup is
    // closed.
    const auto range = g_tab<TAB_TreasureRandomAtt>(again->prop[0].id);
    item::Item& stored = client.role().ownItem(again->id);
    stored.prop[0].value = range->AttMin;
    stored.ready_prop = stored.prop;
    stored.ready_prop[0].value = range->AttMax;
    client.role().changed(stored);
    client.advance(.1);
    tap({"ListView_now_data[1]/CheckBox_lock"});
    client.tap("Button_wash").advance(.3);
    EXPECT_TRUE(client.isOpen("UISureAgain"));
    tap({"Button_Close"});
    EXPECT_EQ(ItemCache->getItemInfo(again->id)->ready_prop.at(0).value, range->AttMax);
    dismiss("UITreasureWash");
    showDetails(again);
    tap({"Button_wash"});
    EXPECT_TRUE(client.widget("ListView_now_data[1]/CheckBox_lock").checked());
    dismiss("UITreasureWash");

    const int64_t stones = heldOf(STONE);
    showDetails(again);
    tap({"Button_sell"});
    EXPECT_EQ(client.widget("ListView_reward").cells(), 4);
    tap({"Button_sure"});
    EXPECT_EQ(heldOf(STONE), stones + g_tab<TAB_Treasure>(101331)->u_Wash[0][1]);
}

TEST_F(Treasures, AnExchangeCanBeTriedAgainAfterARefusal) {
    const ItemPtr treasure = gain(101231);
    const int64_t stones = heldOf(STONE), before = heldOf(112331);
    showDetails(treasure);
    tap({"Button_turn", "Button_save"});
    EXPECT_TRUE(told(2785 /*请先选择目标宝具*/));
    tap({"Button_add", "ListView_commodity[0]/Button_choose"});
    client.role().ownItem(treasure->id).configid = 101131;  // too plain to be exchanged
    client.role().changed(client.role().ownItem(treasure->id));
    tap({"Button_save"});
    ASSERT_TRUE(ItemCache->getItemInfo(treasure->id));
    client.role().ownItem(treasure->id).configid = 101231;
    client.role().ownItem(treasure->id).washcount = 3;
    client.role().changed(client.role().ownItem(treasure->id));
    client.advance(.1).tap("Button_save").advance(3);
    EXPECT_FALSE(ItemCache->getItemInfo(treasure->id));
    EXPECT_EQ(heldOf(112331), before + 1);
    EXPECT_EQ(client.role().items.back().washcount, 3);
    EXPECT_EQ(heldOf(STONE), stones - 300);
}

TEST_F(Treasures, AnExchangeShowsTheTreasureThatWasAskedFor) {
    showDetails(gain(101231));
    tap({"Button_turn", "Button_add", "ListView_commodity[0]/Button_choose"});
    client.tap("Button_save").tap("Text_tips").advance(3);
    EXPECT_FALSE(client.isOpen("UITreasureChange"));
    EXPECT_EQ(client.text("ListView_reward[0]/Text_name"), g_tab<TAB_Item>(112331)->s_Name);
}

TEST_F(Treasures, ThreeAlikeArePicked) {
    for (const ItemPtr& old : unworn(BT_TREASURE)) client.role().take(client.role().ownItem(old->id), 1);
    for (const int64_t configid : {101111, 101111, 101111, 101111, 101112}) gain(configid);
    const auto picked = std::make_shared<Items>();
    int calls = 0;
    client.open("UITreasureMixChoose", {{"selectTre", picked}, {"callBack", [&calls] { calls++; }}}).advance(.5);
    for (const int cell : {0, 4, 1, 2, 3}) {
        client.tap(Words{"ListView_commodity[", cell, "]/CheckBox_1"}.text).advance(.1);
        EXPECT_EQ(told(cell == 4 ? 2649 /*请选择同类型、同星级的宝…*/ : 2648 /*最多放入三件宝具*/), cell >= 3) << cell;
    }
    tap({"Button_sure"});
    EXPECT_EQ(picked->size(), 3u);
    EXPECT_EQ(calls, 1);
}

TEST_F(Treasures, TheBonusSummaryAndTheSchemeName) {
    client.openSample("UIMyHeroTreasureAdd").advance(.5);
    EXPECT_GT(client.widget("ListView_att").cells(), 2);
    EXPECT_NE(client.text("Text_17"), g_getStrById(2765 /*战力+%s*/, {0}));
    dismiss("UIMyHeroTreasureAdd");
    client.open("UIMyHeroTreasureAdd", {{"data", std::make_shared<hero::Hero>()}}).advance(.5);
    EXPECT_FALSE(client.isOpen("UIMyHeroTreasureAdd")) << "refused";

    client.open("UIITreasureSuitName", {{"configid", 2}}).advance(.5);
    for (const auto& [name, toast] : {std::pair{"", 2821}, {"一二三四五六七", 2659}, {"灯#", 2737}}) {
        client.type("TextField_name", name).tap("Button_Sure");
        EXPECT_TRUE(told(toast)) << name;
    }
    client.type("TextField_name", "一二三四五六").tap("Button_Sure").advance(.5);
    EXPECT_EQ(TreasureCache->schemelist.at(1).name, "一二三四五六");
}

TEST_F(Treasures, AWarLevelIsWonForStars) {
    enterWar(0, 0);
    tap({"ListView_list[1]/Text_notice"});
    EXPECT_TRUE(told(2772 /*通关上一章且累计获得%s星…*/, {10}));
    tap({"ListView_list[0]/Text_chapter_num", "Button_challenge"});
    fightAsEdited(client, FIGHT_TYPE_12000);
    for (int second = 0; second < 30 && !client.shows("Text_des_1"); second++) client.advance(1);
    EXPECT_TRUE(client.shows("Image_star_dark_1")) << "only the server knows of the victory";
    watchToTheEnd();
    EXPECT_TRUE(client.shows("Image_star_light_1"));
    EXPECT_TRUE(client.shows("ListView_reward[0]/Image_21"));
    tap({"Button_back"});
    EXPECT_EQ(client.text("Text_level"), "第2关");
    const int64_t stars = TreasureCache->tolstar;
    client.logInAnew();
    EXPECT_GT(stars, 0);
    EXPECT_EQ(TreasureCache->tolstar, stars);
    EXPECT_EQ(TreasureCache->count, TreasureState::attemptCap() - 1);
}

TEST_F(Treasures, TheStarsOverABattleAreThoseThatItGives) {
    lineup::Lineup line = g_player.lineups[MAIN_LINEUP];
    for (const hero::Hero& hero : client.role().heroes)
        if (!line.relieferid && !std::count(line.heroid.begin(), line.heroid.end(), hero.id)) line.relieferid = hero.id;
    send(lineup::MSG_LINEUP_SAVE_REQ{.lineuptype = TREASURE_WAR_LINEUP,
                                     .formationid = line.formationid,
                                     .heroid = line.heroid,
                                     .relieferid = line.relieferid});
    client.advance(.3);
    ASSERT_GT(g_player.lineups[TREASURE_WAR_LINEUP].relieferid, 0);
    int reinforced = 0;
    for (int battle = 0; battle < 60; battle++) {
        const int64_t number = 1 + battle % 2;  // level 1 has a star for health, level 2 for no dead heroes
        const TAB_TreasureLevel& level = treasureLevel(1, number);
        practice::Side own = practice::ownSide(client.session(), TREASURE_WAR_LINEUP);
        const practice::Side foe = practice::monsterSide(level.u_Monster.pairs());
        own.scale(std::max<int64_t>((50 + 5 * battle) * foe.power() / own.power(), 1));
        const practice::Fight fought = practice::fight(client.session(), FIGHT_TYPE_12000, own, foe);
        const std::vector<int64_t> given = practice::factsOf({fought}).met(level.u_StarType);

        UIBase& overlay = g_openDlgWithNameMore("UIThreeStar", DlgManager::_ui,
                                                Value{{"stage", 1}, {"level", number}, {"lineups", 1}}.offered());
        BattleView nobody;
        BattlePlayer player(getBattleData(fought.data), replayRules, nobody);
        player.start();
        for (int step = 0; step < 100000 && !player.over(); step++) player.update(.1);
        dynamic_cast<StarConditions&>(overlay).updateAction(fought.rounds, player);
        const bool lit = !overlay.root()["Image_star_dark_3"].visible();
        EXPECT_EQ(lit, std::count(given.begin(), given.end(), level.u_StarType[2]) > 0) << battle;
        for (int64_t place = 1; place <= 9; place++)
            if (const Fighter* one = player.at(place)) reinforced += one->warrior.wtype == reinforcementType;
        overlay.close();
    }
    EXPECT_GT(reinforced, 5);
}

TEST_F(Treasures, TheHubLeadsIntoTheWar) {
    enter(2);
    tap({"ListView_list[1]/Text_chapter_num", "Button_left"});
    EXPECT_EQ(client.text("Text_level"), "第10关");
}

TEST_F(Treasures, TheBossOpensTheNextStageAndItsBattlesAreReplayed) {
    enterWar(9, 3);
    tap({"ListView_list[0]/Text_chapter_num", "Panel_forts_10", "Button_challenge"});
    watchToTheEnd();
    tap({"Button_data", "ListView_list[1]/Button_round"});
    EXPECT_TRUE(g_manager->findMoreAny("UIThreeStar"));
    dismiss("UIFight");
    dismiss("UIWarVideoList");
    EXPECT_EQ(client.text("Text_chapter"), "烈焰工坊");
}

TEST_F(Treasures, BoxesSweepsAndPurchasesOfTheWar) {
    enterWar(8, 3);
    tap({"ListView_list[0]/Button_reward"});
    for (const char* claim : {"ListView_list[0]/Button_complete", "ListView_list[1]/Button_complete"}) {
        tap({claim});
        dismiss("UIReward");
    }
    EXPECT_TRUE(client.shows("ListView_list[0]/Image_get") && client.shows("ListView_list[1]/Image_get"));
    tap({"ListView_list[2]/Button_no", "Button_add"});
    EXPECT_TRUE(told(1739 /*还有挑战次数，不需要购买*/));
    tap({"Panel_forts_3", "Panel_forts_3"});
    EXPECT_TRUE(told(2533 /*这一关已经完美通关*/));
    while (TreasureCache->count > 0 && !HasFailure()) {
        tap({"Button_mop"});
        dismiss("UIReward");
    }
    const int64_t diamonds = heldOf(DIAMONDS), points = heldOf(8023);
    tap({"Button_mop", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(heldOf(DIAMONDS), diamonds - 50);
    EXPECT_GT(heldOf(8023), points);
    tap({"Button_back", "Button_rank"});
    EXPECT_GT(client.widget("ListView_layer_rank").cells(), 3);
    client.skipTo("00:01").advance(2).logInAnew();
    EXPECT_EQ(TreasureCache->count, TreasureState::attemptCap());
}

TEST(TreasureState, UnknownStagesDoNotCountAndLogsAreTurned) {
    Client client;
    const MSG_TREASURE_INFO_RESP info{
        .maplist = {{.stage = 1, .holdlist = {{.level = 1, .startype = {1, 102}}, {.level = 2, .startype = {}}}},
                    {.stage = 99, .boxstatus = 0, .holdlist = {{.level = 1, .startype = {1}}}}}};
    client.answer(info).answer(info).answer(
        MSG_TREASURE_OPEN_LUCKDRAW_RESP{.mylog = {{.name = "A", .rewardid = 1}, {.name = "B", .rewardid = 2}}});
    EXPECT_EQ(TreasureCache->tolstar, 2);
    EXPECT_EQ(TreasureCache->maplist.size(), 1u);
    EXPECT_TRUE(TreasureCache->mapdata(1)->hold(2));
    EXPECT_EQ(TreasureCache->luckdraw.mylog.at(0).name, "B");
}

TEST(TreasureState, StarConditionsAreJudged) {
    Client client;
    using Ids = std::vector<int64_t>;
    const List first = treasureLevel(1, 1).u_StarType;   // a win, a hero of camp 2, health of 20 %
    const List second = treasureLevel(1, 2).u_StarType;  // a win, a hero of camp 3, nobody dead
    const List fifth = treasureLevel(1, 5).u_StarType;   // a win, at most one of camp 1, ten rounds
    EXPECT_EQ((StarFacts{.races = {{2, 1}}, .dead = 4, .lowestHealth = 20}.met(first)), (Ids{102, 202}));
    EXPECT_EQ((StarFacts{.won = true, .lowestHealth = 19.9}.met(first)), Ids{1});
    EXPECT_EQ((StarFacts{.reinforced = true, .dead = 1}.met(second)), Ids{203});
    EXPECT_EQ((StarFacts{.dead = 1}.met(second)), Ids{});
    EXPECT_EQ((StarFacts{.round = 10}.met(fifth)), (Ids{106, 206}));
    EXPECT_EQ((StarFacts{.races = {{1, 2}}, .round = 11}.met(fifth)), Ids{});

    StarFacts facts{.reinforced = true};  // one of two heroes has fallen, and the reinforcement stands in his place
    for (int hero = 0; hero < 2; hero++) facts.addHero(11202);
    facts.addFighter({.wtype = heroType, .max_hp = 100}, 80);
    facts.addFighter({.wtype = reinforcementType, .max_hp = 100}, 30);
    EXPECT_EQ(facts.dead, 1);
    EXPECT_EQ(facts.lowestHealth, 30);
    EXPECT_EQ(facts.met(second), Ids{203});
}
