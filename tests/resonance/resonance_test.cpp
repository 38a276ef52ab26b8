#include "cache/HeroCache.h"
#include "cache/ResonanceCache.h"
#include "heroes/growing.h"

class ResonanceTower : public Growing {
protected:
    HeroPtr lowestTop, pupil;

    // Puts a hero of level 10 into the first grid. The five highest heroes have the levels 60 to 64.
    ResonanceTower() {
        for (int64_t level = 64; level >= 60; level--) lowestTop = gain(FIVE_STARS, 5, level);
        pupil = gain(22516, 5, 10);
        give({{8001, 1'000'000}, {8005, 1'000'000}, {8002, 100}});
        tap({"Button_resonance", "ListView_5[0]", "Button_Sure", "ListView_5[0]/Button_add_hero", "Button_type_2",
             "ListView_goods[0]", "Button_get"});
        EXPECT_TRUE(client.isOpen("UIFightUp"));
        g_closeDlgWithName("UIFightUp");
        EXPECT_EQ(client.text("Text_fight_now") + client.text("Text_fight_next"), "Lv.10Lv.60");
        dismiss("UIResonanceSuccess");
        client.advance(2);
    }
};

TEST_F(ResonanceTower, APlacedHeroSharesTheLevelAndCannotGrowItself) {
    EXPECT_EQ(pupil->lv, 60);
    EXPECT_EQ(client.text("Text_28"), "等级：60");
    EXPECT_TRUE(ResonanceCache->isOpend() && HeroCache->isPlaced(pupil->id));
    tap({"ListView_5[2]"});
    EXPECT_EQ(toasts(), "请先解锁前面的位置");

    tap({"ListView_5[0]", "Button_look"});
    EXPECT_FALSE(client.shows("Button_left") || client.shows("Button_rebirth"));
    client.sent();
    tap({"Button_lv_up"});
    EXPECT_EQ(toasts(), "英雄正在共鸣塔中，不能突破");
    EXPECT_EQ(client.sent(), "");
    tap({"Button_back"});
    EXPECT_FALSE(client.isOpen("UIMyHeroBag"));

    change(lowestTop, [](hero::Hero& one) { one.lv = 70; });
    EXPECT_EQ(afterLogin(pupil).lv, 61);
}

TEST_F(ResonanceTower, TakenOutItHasItsLevelBackAndTheGridCools) {
    tap({"ListView_5[0]"});
    EXPECT_EQ(client.text("Panel_hero_back/Text_hero_lv"), "Lv.10");
    tap({"Button_Sure"});
    EXPECT_EQ(std::pair(pupil->lv, pupil->breaklv), std::pair(10L, 0L));
    client.skip(3600).advance(2.1);
    for (const auto layer : {DlgManager::_window, DlgManager::_tips})  // reminders of tournaments
        g_manager->cleanUp(layer);
    EXPECT_EQ(client.text("ListView_5[0]/Text_times").substr(0, 5), "22:59");

    const int64_t diamonds = g_player.diamond;
    tap({"ListView_5[0]", "Button_Sure"});
    EXPECT_EQ(diamonds - g_player.diamond, 100);
    EXPECT_TRUE(client.shows("ListView_5[0]/Button_add_hero"));
}

TEST_F(ResonanceTower, ItsHeroIsOnlyResolvedAfterLeavingIt) {
    client.open("UIResearch", {{"_type", 2}}).advance(.4);
    tap({"Button_type_2", "ListView_back_hero[0]"});
    EXPECT_EQ(client.text("ListView_line[0]/Text_line"), g_getStrById(651 /*共鸣塔*/));
    tap({"Button_Sure"});
    EXPECT_FALSE(ResonanceCache->isResonateHero(pupil->id));
    EXPECT_EQ(client.text("Text_hero_num_now"), "已选择：1/15");
}
