#include "cache/RechargeCache.h"
#include "shopper.h"
#include "tables/global_value.h"

TEST(Store, APackageRaisesTheVipLevelAndIsDoubledOnce) {
    Shopper client;
    Gain diamonds(8002);
    client.press("Button_diamond_add").press("Button_recharge");
    EXPECT_EQ(client.text("Text_dia"), "60");
    client.pay("ListView_charge[0]/Button_race");
    EXPECT_EQ(diamonds(), 120);
    EXPECT_EQ(client.text("BitmapFontLabel_charge"), "1");
    EXPECT_EQ(client.text("Text_charge_num"), "60/300");
    EXPECT_EQ(g_player.maxHeros, globalValue(HERO_BAG_START) + 5) << "the first VIP level brings 5 places";
    EXPECT_FALSE(client.shows("ListView_charge[0]/Image_plates"));
    client.pay("ListView_charge[0]/Button_race");
    EXPECT_EQ(diamonds(), 60);

    client.role().player.vipexp = 1'000'000'000;
    EXPECT_FALSE(client.settle().shows("Text_dia"));
}

TEST(Store, GivesAFreeGiftEachDayAndExchanges) {
    Shopper client;
    Gain tokens(1037), gold(8001);
    EXPECT_TRUE(client.press("Button_diamond_add").widget("Button_daily").dot().on);
    client.press("Button_daily_gift");
    EXPECT_FALSE(client.widget("Button_gift_1").dot().on);
    client.press("Button_gift_2").press("Button_daily_gift");
    EXPECT_FALSE(client.widget("Button_daily").dot().on);
    EXPECT_EQ(tokens(), 10);

    client.press("Button_daily_shop").press("ListView_commodity[0]/Text_race").tap("Button_max");
    EXPECT_EQ(client.press("Button_Sure").text("Text_deposit"), "0");
    EXPECT_EQ(gold(), 40000);

    client.skipDays(1);
    EXPECT_FALSE(client.isOpen("UIRechargeTitleShop"));
    EXPECT_TRUE(client.widget("Button_daily").dot().on);
}

TEST(Store, SellsNoBundleOfPacksThatCannotBeHad) {
    Shopper client;
    EXPECT_EQ(client.openStore(3).text("Text_aigo"), "总价：￥10");
    client.pay("ListView_daily[0]/Button_pice").toasts();
    EXPECT_EQ(client.text("ListView_daily[0]/Text_rice"), "已售罄");
    EXPECT_EQ(client.tap("Button_one").toasts(), "已单独购买过其中的礼包，不能再一次买齐");
    EXPECT_EQ(client.press("Button_gift_2").tap("Button_one").toasts(), "贵族2可购买");
    EXPECT_FALSE(g_manager->findMoreAny("UISureAgain"));
}

TEST(Store, ABundleIsAllPacksOfItsGroup) {
    Shopper client;
    client.openStore(3).pay("Button_one").toasts();
    for (const int pack : {0, 1, 2})
        EXPECT_EQ(client.text("ListView_daily[" + std::to_string(pack) + "]/Text_rice"), "已售罄");
    EXPECT_EQ(client.tap("Button_one").toasts(), "已售罄");
}

TEST(Store, WhatWasPaidForIsSoldOutBeforeAllElseHasBeenAskedFor) {
    Shopper client;
    client.openStore(3).answersAfter(1);
    client.pay("Button_one").advance(2.5);
    EXPECT_EQ(client.text("ListView_daily[0]/Text_rice"), "已售罄");
}

TEST(Store, APrivilegeLastsItsDays) {
    Shopper client;
    Gain diamonds(8002);
    EXPECT_EQ(client.openStore(4).widget("ListView_shop").cells(), 4) << "the rift and the cards open later";
    client.press("ListView_shop[1]/Button_coin_demon");
    EXPECT_EQ(diamonds(), -980);
    EXPECT_TRUE(RechargeCache->risksVip);
    EXPECT_EQ(client.skipDays(26).text("ListView_shop[1]/Text_havedays"), "剩余3天");
    EXPECT_EQ(client.skipDays(3).text("ListView_shop[1]/Text_havedays"), "不足1天");
    EXPECT_TRUE(client.skipDays(1).shows("ListView_shop[1]/Button_coin_demon"));
    EXPECT_FALSE(RechargeCache->risksVip);
}

TEST(Store, VipGiftsNeedTheirLevelAndTheMonthCard) {
    Shopper client;
    Gain diamonds(8002);
    client.openStore(2).press("Button_buy");
    EXPECT_EQ(diamonds(), -100);
    EXPECT_TRUE(client.shows("Image_sell_vip"));
    client.press("ListView_activity[2]/Button_vip_page").toasts();
    EXPECT_EQ(client.tap("Button_buy").toasts(), "贵族2可购买");

    g_openDlgWithName("UIWelfareTitle", DlgManager::_ui);
    client.press("Panel_page_vip/Button_race");  // there is no card yet
    EXPECT_FALSE(client.isOpen("UIRechargeTitle"));
    ASSERT_TRUE(client.isOpen("UIWelfareGoldCard"));
    client.recharge(3).press("Button_source");
    diamonds();
    client.press("ListView_activity[0]/Button_vip_page");
    EXPECT_FALSE(client.widget("Panel_page_vip/Button_race").dot().on);
    client.press("Panel_page_vip/Button_race").press("Button_Close");  // it would replace the gift of his own level
    client.press("ListView_activity[2]/Button_vip_page");
    EXPECT_EQ(client.press("Panel_page_vip/Button_race").text("Text_draw"), "已领取");
    EXPECT_EQ(diamonds(), 30);
    client.toasts();
    EXPECT_EQ(client.tap("Panel_page_vip/Button_race").toasts(), "今日已领取");

    const int64_t shown = g_player.showvip;
    client.press("CheckBox_noshow");
    EXPECT_EQ(g_player.showvip, 1 - shown);
    EXPECT_TRUE(client.press("Button_back").isOpen("UIWelfareGoldCard"));
}

TEST(Store, InReviewModeHasNoDotsAndOnePrivilegeARow) {
    Shopper client;
    client.role().player.lv = 100;
    g_is_ios_check = true;
    client.openStore(4);
    g_is_ios_check = false;
    EXPECT_FALSE(client.widget("Button_daily").dot().on || client.widget("Button_vip").dot().on);
    EXPECT_TRUE(client.shows("ListView_shop_review[1]/Button_pice"));  // the price in gold
}

TEST(Store, MarloBuysAPackageOnlyByItsButton) {
    Shopper client("marlo");
    client.open("UIShop");
    const int64_t level = std::exchange(g_player.lv, 4);
    client.settle().press("Button_coins_add_1");
    EXPECT_TRUE(client.isOpen("UIShop")) << "the store opens later";
    g_player.lv = level;
    client.press("Button_coins_add_1").press("Button_recharge");
    EXPECT_FALSE(client.isOpen("UIShop"));
    EXPECT_FALSE(client.widget("ListView_charge[0]").taps());
    EXPECT_EQ(client.pay("ListView_charge[8]/Button_race").text("Text_coins_num_1"), "2.2万");
}

TEST(Store, WhatIsPaidForIsKnownThoughItsScreenHasClosed) {
    const struct {
        const char *popup, *button, *mark;
        Value args;
    } passes[] = {{"UITowerPurKing", "Button_unlock", "Image_sell", {{"_type", 1}}},
                  {"UITowerPurKing", "Button_unlock", "Image_sell", {}},
                  {"UISupremeRewardBuy", "Button_buy", "Image_after_buy", {}}};
    const bool sparse = std::exchange(Client::sparse, true);  // only there the player has to buy the passes
    for (const auto& [popup, button, mark, args] : passes) {
        SCOPED_TRACE(std::string(popup) + tableToStr(args));
        Shopper client;
        client.open(popup, args).advance(.4).answersAfter(2).tap(button).advance(.4).tap("Button_Sure");
        g_closeDlgWithName(popup);
        client.advance(6);
        client.settle().open(popup, args);
        EXPECT_TRUE(client.shows(mark));
        EXPECT_FALSE(client.shows(button));
    }
    Client::sparse = sparse;
    Shopper client;
    client.openStore(4).answersAfter(2).tap("ListView_shop[1]/Button_coin_demon");
    g_closeDlgWithName("UIRechargeTitle");
    client.advance(6);
    EXPECT_TRUE(RechargeCache->risksVip);
}
