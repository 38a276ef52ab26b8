#include "cache/HeadCache.h"
#include "cache/HeroCache.h"
#include "kit/rewards.h"
#include "looking.h"
#include "tables/skill.h"

using ItemDetails = Looking;
static constexpr int64_t SMALL_PURSE = 3010, PICK_TICKETS = 3201, SHARD = 4101, SWORD = 1400101, BOOK = 1000901;

TEST_F(ItemDetails, OfferWhatFitsTheKindAndOnlyInTheBag) {
    const std::pair<int64_t, const char*> cases[] = {{1002, "Button_use"},
                                                     {1009, ""},
                                                     {SMALL_PURSE, "Button_use"},
                                                     {BOOK, "Button_sell Button_use"},
                                                     {SHARD, "Button_details compose"},
                                                     {1600046, "compose"}};
    for (const auto& [configid, buttons] : cases) {
        lookInBag("UITipsItem", gain(configid));
        EXPECT_EQ(actions("UITipsItem"), buttons) << configid;
        look("UITipsItem", {{"configid", configid}});
        EXPECT_EQ(actions("UITipsItem"), "") << configid;
    }
}

TEST_F(ItemDetails, NameTheirSourcesFromTheFourthStageOn) {
    for (const int64_t stage : {3, 4}) {
        client.role().player.levelid = stage;
        client.advance(.1);
        look("UITipsItem", {{"configid", 1002}});
        EXPECT_EQ(client.shows("Button_shards_soure"), stage == 4);
    }
    tap({"Button_shards_soure"});
    EXPECT_TRUE(client.isOpen("UIGetAway"));
    EXPECT_FALSE(client.isOpen("UITipsItem"));
    look("UITipsItem", {{"configid", 1002}, {"nogetway", true}});
    EXPECT_FALSE(client.shows("Button_shards_soure"));
}

TEST_F(ItemDetails, AGiftShowsItsContentAboveItselfAndIsUsed) {
    const int64_t gold = g_player.gold;
    lookInBag("UITipsItem", gain(3011));
    tap({"ListView_suits[0]"});
    ASSERT_TRUE(g_manager->findMore("UITipsItem", 5792421));
    dismiss("UITipsItem");
    EXPECT_FALSE(g_manager->findMoreAny("UITipsItem"));
    tap({"Button_use"});
    EXPECT_EQ(std::pair(g_player.gold - gold, held(3011)), std::pair(100000L, 0L));
    EXPECT_FALSE(client.isOpen("UITipsItem"));
    dismiss("UIReward");

    lookInBag("UITipsItem", gain(3011, 3));
    tap({"Button_use", "Button_add", "Button_buy"});
    EXPECT_EQ(held(3011), 1);
}

TEST_F(ItemDetails, AShardShowsItsHeroAndComposesOnceOrAsksHowOften) {
    if (marlo()) GTEST_SKIP() << "that edition has no preview of heroes";
    const size_t heroes = HeroCache->heroInfo.size();
    lookInBag("UITipsItem", gain(SHARD, 10 - held(SHARD)));
    tap({"Button_details"});
    EXPECT_EQ(client.text("Text_hero_name"), "铆钉");
    tap({"Image_skill_bg_1/Image_skill_icon"});
    dismiss("UITipsSkill");
    dismiss("UIHeroMessage");
    tap({"compose"});
    EXPECT_EQ(HeroCache->heroInfo.size(), heroes + 1);
    EXPECT_FALSE(client.isOpen("UITipsItem"));
    lookInBag("UITipsItem", gain(SHARD, 20));
    tap({"compose"});
    EXPECT_TRUE(client.isOpen("UITipsCompose"));
}

TEST_F(ItemDetails, ATitleItemUnlocksItsTitle) {
    Pretended won("UITempleReward");
    lookInBag("UITipsItem", gain(2003));
    tap({"Button_use"});
    EXPECT_EQ(won.args["data"]["configid"].toInt(), 8);
    lookInBag("UITipsItem", gain(2003));
    tap({"Button_use"});
    EXPECT_EQ(held(2003), 0);
    EXPECT_GT(HeadCache->getTime(HeadState::Title, 8), g_server_time + 13 * 86400);  // seven days each
}

TEST_F(ItemDetails, ASaleShowsItsGoldOnlyAfterTheOwnRequest) {
    const int64_t gold = g_player.gold;
    lookInBag("UITipsEquip", gain(SWORD, 37 - held(SWORD)));
    tap({"Button_sell"});
    EXPECT_EQ(client.text("Text_number"), "37");
    client.answer(item::MSG_ITEM_SINGLE_SELL_RESP{});  // an answer to another request
    ASSERT_TRUE(client.isOpen("UITipsSell"));
    client.type("TextField_number", "6").tap("Button_reduce");
    EXPECT_EQ(client.text("Text_expends_num"), "500");

    Pretended reward("UIReward");
    client.tap("Button_resolve");
    client.advance(.4);
    EXPECT_EQ(rewardsOf(reward.args).at(0).count, 500);
    client.logInAnew();
    EXPECT_EQ(std::pair(g_player.gold - gold, held(SWORD)), std::pair(500L, 32L));
}

TEST_F(ItemDetails, WhoTapsOnGivesNothingAwayBeforeHeHasReadIt) {
    const struct {
        const char* screen;
        int64_t configid;
        const char *button, *question;
    } cases[] = {{"UITipsEquip", SWORD, "Button_sell", "UITipsSell"},
                 {"UITipsItem", BOOK, "Button_sell", "UITipsSell"},
                 {"UITipsItem", SHARD, "compose", "UITipsCompose"}};

    for (const auto& one : cases) {
        lookInBag(one.screen, gain(one.configid, 40));
        const int64_t before = held(one.configid);
        client.advance(.5).tapFast(one.button, 9, .35).advance(1);
        EXPECT_EQ(held(one.configid), before) << one.configid;
        dismiss(one.question);
    }
}

TEST_F(ItemDetails, ABookIsResolved) {
    const int64_t essence = held(8028);
    lookInBag("UITipsItem", gain(BOOK, 2));
    tap({"Button_sell"});
    EXPECT_EQ(client.text("Text_resolve") + client.text("Text_expends_num"), "分解1000");
    Pretended reward("UIReward");
    tap({"Button_resolve"});
    EXPECT_EQ(held(8028) - essence, 1000);
    EXPECT_EQ(reward.opened, 1);
}

TEST_F(ItemDetails, AChoiceGivesExactlyWhatWasPicked) {
    const int64_t plain = held(1002), fine = held(1003);
    lookInBag("UITipsItem", gain(PICK_TICKETS, 3));
    tap({"Button_use"});
    EXPECT_EQ(client.widget("ListView_goods").cells(), 2) << "the third needs level 30";
    client.hold("ListView_goods[0]", 1.1).advance(.4);
    EXPECT_EQ(actions("UITipsItem"), "");
    dismiss("UITipsItem");
    tap({"ListView_goods[0]", "Button_Sure"});  // the long press had chosen it
    EXPECT_EQ(client.toasts(), g_getStrById(2153 /*请先选择一件道具*/));
    tap({"ListView_goods[1]", "Button_add", "Button_Sure"});
    EXPECT_EQ(std::tuple(held(1002) - plain, held(1003) - fine, held(PICK_TICKETS)), std::tuple(0L, 2L, 1L));
}

TEST_F(ItemDetails, ASkillTellsWhatUnlocksOrRaisesIt) {
    const auto raised =
        g_tabSrc<TAB_Skill>([](const TAB_Skill& row) { return row.u_NeedHero[0] && row.u_NeedHero[1]; });
    const TAB_Skill& skill = *raised.at(0);
    const auto line = [&](int64_t level, Value lock) {
        look("UITipsSkill", Value::list({skill.id, level, lock}));
        return client.shows("Panel_unlock") ? client.text("Text_unlock") : "";
    };
    EXPECT_EQ(line(1, {}), "");
    EXPECT_EQ(line(1, 0), g_getStrById(208 /*英雄突破%s阶解锁*/, {int64_t(skill.u_NeedHero[0])}));
    EXPECT_EQ(line(2, 1), g_getStrById(207 /*英雄%s星时升级*/, {int64_t(skill.u_NeedHero[1])}));
    EXPECT_EQ(line(2, 999), g_getStrById(206 /*已满级*/));
}

TEST_F(ItemDetails, AHeadFrameTellsHowLongItLasts) {
    const std::pair<Value, const char*> cases[] = {{{{"id", 2001}, {"overtime", 0}}, "有效期：永久"},
                                                   {{{"id", 2002}}, "有效期：7天"},
                                                   {{{"id", 2002}, {"overtime", 0}}, "有效期：永久"}};
    for (const auto& [frame, text] : cases) {
        look("UITipsHeadFrame", {{"data", frame}});
        EXPECT_EQ(client.text("Text_times"), text);
    }
    const int64_t end = g_server_time + 100;
    look("UITipsHeadFrame", {{"data", {{"id", 2002}, {"overtime", end}}}});
    client.advance(2);
    EXPECT_EQ(client.text("Text_times"), "有效期：" + g_getTimeLoadString(end).first);
}

static void expectWhole(Node& node, int64_t id) {
    if (!node.visible()) return;
    EXPECT_FALSE(node.cut()) << id << ": " << node.text();
    for (const auto& child : node.children) expectWhole(*child, id);
}

TEST_F(ItemDetails, OfEveryItemAndSkillFitTheScreen) {
    client.open("UIBag");
    const auto fits = [this](const char* popup, const Value& args, int64_t id) {
        UIBase& screen = g_openDlgWithName(popup, DlgManager::_window, args);
        client.stage().arrange();
        EXPECT_LE(screen.root()["Panel_tips_show"].size().height, 1140) << id;
        expectWhole(screen.root(), id);
        screen.close();
        if (id % 64 == 0) client.advance(0);  // frees them
    };
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        fits(row.ButtonType == BT_EQUIP      ? "UITipsEquip"
             : row.ButtonType == BT_RUNE     ? "UITipsRunes"
             : row.ButtonType == BT_TREASURE ? "UITipsTreasure"
                                             : "UITipsItem",
             bagEntry(std::make_shared<item::Item>(item::Item{.configid = row.id, .count = 1})), row.id);
    for (const TAB_Skill& row : g_tabSrc<TAB_Skill>()) fits("UITipsSkill", Value::list({row.id, row.Level, 1}), row.id);
}
