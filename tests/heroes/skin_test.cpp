#include "cache/ItemCache.h"
#include "cache/SkinCache.h"
#include "growing.h"

using Skins = Growing;
static constexpr int64_t FOR_GOOD = 2023, THREE_DAYS = 2024, THREAD = 1056;

TEST_F(Skins, AreUsedRaisedTakenOffAndResolved) {
    const HeroPtr hero = gain(WITH_SKIN), twin = gain(WITH_SKIN);
    give({{THREE_DAYS, 1}, {FOR_GOOD, 1}, {THREAD, 20}, {8002, 400}});
    const int64_t power = hero->fight;
    show(hero);
    EXPECT_TRUE(client.widget("Button_skin_btn").dot().on);
    tap({"Button_skin_btn", "Button_use_center", "Button_get"});
    dismiss("UIMyHeroSkinGet");
    toasts();
    EXPECT_EQ(twin->skinid, 101);
    EXPECT_GT(hero->fight, power);
    EXPECT_EQ(client.widget("Image_draw").picture(), "res/icon/HeroDraw/herodraw_115121_1.png");

    const int64_t diamonds = g_player.diamond;
    tap({"Button_lv_up", "CheckBox_noshow", "Button_lv_up"});
    EXPECT_EQ(client.text("Text_skin_lv"), "皮肤等级：3/5");
    EXPECT_EQ(std::pair(held(THREAD), diamonds - g_player.diamond), std::pair(0L, 400L));

    toasts();
    tap({"ListView_skin[0]", "Button_change_center"});
    EXPECT_EQ(std::pair(hero->skinid, hero->fight), std::pair(0L, power));
    toasts();
    tap({"ListView_skin[1]", "Button_decom", "Button_Sure"});
    EXPECT_EQ(held(THREAD), 150);
    EXPECT_TRUE(SkinCache->skinList.empty());
}

TEST_F(Skins, WaitBehindAMarkThatStaysAwayOnceSeen) {
    const HeroPtr hero = gain(WITH_SKIN);
    give({{FOR_GOOD, 1}});
    show(hero);
    EXPECT_TRUE(client.widget("Button_skin_btn").dot().on);
    tap({"Button_skin_btn"});
    dismiss("UIMyHeroSkin");
    give({{THREAD, 1}});  // every message updates the red dots
    EXPECT_FALSE(client.widget("Button_skin_btn").dot().on);
}

TEST_F(Skins, ATimedOneLastsLongerWithEachItemAndEndsByItself) {
    const HeroPtr hero = gain(WITH_SKIN);
    give({{THREE_DAYS, 2}});
    const Value item{
        {"configid", 1001}, {"id", ItemCache->getItemInfoByConfigid(THREE_DAYS)->id}, {"itemid", THREE_DAYS}};
    for (int i = 0; i < 2; i++) {
        client.open("UIMyHeroSkinMax", item).advance(.4);
        tap({"Button_get"});
        dismiss("UIMyHeroSkinGet");
    }
    client.open("UIMyHeroSkin", {{"heroData", hero}}).advance(.4);
    tap({"Button_lv_up"});
    EXPECT_EQ(toasts(), "限时皮肤不能升级");
    client.skip(5 * 86400).advance(1.1);
    EXPECT_EQ(hero->skinid, 1001);
    client.skip(86400).advance(1.1);
    EXPECT_EQ(hero->skinid, 0);
    EXPECT_TRUE(SkinCache->skinList.empty());
}

TEST_F(Skins, ASecondItemIsOnlyUsedAfterTheQuestion) {
    gain(WITH_SKIN);
    give({{FOR_GOOD, 2}});
    const Value item{{"configid", 101}, {"id", ItemCache->getItemInfoByConfigid(FOR_GOOD)->id}, {"itemid", FOR_GOOD}};
    client.open("UIMyHeroSkinMax", item).advance(.4);
    tap({"Button_get", "Button_sure"});
    client.open("UIMyHeroSkinMax", item).advance(.4).sent();
    tap({"Button_get"});
    EXPECT_EQ(client.sent(), "");
    tap({"Button_Sure"});
    EXPECT_EQ(held(THREAD), 50);
    EXPECT_FALSE(client.isOpen("UIMyHeroSkinGet"));
}

TEST(SkinCache, AnUpdateReplacesTheSkinThatIsHeld) {
    Client client;
    client.answer(skin::MSG_SKIN_UPDATE_RESP{.skin = {.configid = 1001, .start_time = 5, .exist_time = 60}})
        .answer(skin::MSG_SKIN_UPDATE_RESP{.skin = {.configid = 1001, .start_time = 5, .exist_time = 120}});
    ASSERT_EQ(SkinCache->skinList.size(), 1u);
    EXPECT_EQ(SkinCache->skinList[0].exist_time, 120);
}

TEST(SkinCache, ASkinThatIsRaisedIsListedThoughItsWindowIsClosed) {
    Client client;
    client.answer(skin::MSG_SKIN_UPLV_RESP{.configid = 101});
    EXPECT_EQ(client.sent(), "MSG_SKIN_LIST_REQ");
}

TEST(SkinScreen, AQuickFingerDoesNotRaiseALevelThatIsGone) {
    Client client;
    SkinState::setPaysOtherwise(true);
    g_player.diamond = 5000;
    const auto hero = std::make_shared<hero::Hero>(hero::Hero{.configid = 11512, .skinid = 101});
    client.answer(skin::MSG_SKIN_LIST_RESP{.skin = {{.configid = 101}}})
        .open("UIMyHeroSkin", {{"heroData", hero}})
        .sent();
    client.tap("Button_lv_up").answer(skin::MSG_SKIN_UPLV_RESP{.configid = 101});
    client.tap("Button_lv_up").tap("Button_lv_up");
    EXPECT_EQ(client.sent(), "MSG_SKIN_UPLV_REQ configid: 101 choose: 2\nMSG_SKIN_LIST_REQ");
}
