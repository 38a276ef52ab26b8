#include "../fight/as_edited.h"
#include "cache/ChapterCache.h"
#include "cache/FightCache.h"
#include "cache/ItemCache.h"
#include "cache/MissionCache.h"
#include "cache/player.h"
#include "client.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "practice/world.h"
#include "pretend.h"
#include "proto/chapter.h"
#include "tables/fight.h"
#include "tables/hero.h"

namespace {
bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

size_t widgetsIn(const Node& node) {
    size_t count = 1;
    for (const auto& child : node.children) count += widgetsIn(*child);
    return count;
}

// A player of this level and stage, on his way from the city to the idle stage.
class Idle : public testing::Test {
protected:
    explicit Idle(const char* edition = "") : client(edition) {}
    Client client;

    player::Player& onServer() { return client.role().player; }

    void arrive(int64_t level, int64_t stage) {
        client.logIn();
        onServer().lv = level;
        onServer().levelid = stage;
        client.advance(0);
        comeBack();
    }

    void comeBack() { client.logInAnew().enterCity().tap("Button_btn_func9").advance(.3).sent(); }

    void closeRewards() {
        for (const char* popup : {"UIReward", "UIHangUp", "UILevelUp", "UIFightUp"}) g_closeDlgWithName(popup);
        client.advance(.1);
    }

    // Counts how many monsters drop loot within these seconds.
    size_t deathsIn(int seconds) {
        size_t icons = 0;
        for (int frame = 0; frame < seconds * 20; frame++) {
            g_manager->frame(.05);
            for (const auto& icon : client.widget("Panel_fight_begin").children)
                if (icon->name == "loot") {
                    icon->name = "counted";
                    icons++;
                }
        }
        return icons / 8;
    }
};

struct IdleMarlo : Idle {
    IdleMarlo() : Idle("marlo") {}
};
}  // namespace

TEST_F(Idle, TheHeroesBeatWaveAfterWaveAndAnHourLeavesNothingBehind) {
    arrive(1, 0);
    EXPECT_TRUE(client.isOpen("UIHookFunction"));
    EXPECT_FALSE(client.shows("Panel_level_reward"));
    EXPECT_EQ(deathsIn(5), 3u);
    size_t most = 0;
    for (int tick = 0; tick < 600; tick++) {
        g_manager->frame(.1);
        most = std::max(most, widgetsIn(g_manager->root));
    }
    for (int tick = 0; tick < 3600 * 4; tick++) g_manager->frame(.25);
    EXPECT_LE(widgetsIn(g_manager->root), most);
    EXPECT_GE(deathsIn(14), 5u) << "and it still goes on";
}

TEST_F(Idle, TheLandPassesByWithoutAGapInAnyWindow) {
    arrive(1, 0);
    for (const Size window : {Size{720, 1280}, {720, 1600}, {960, 1280}}) {
        client.stage().setSize(window);
        for (int tick = 0; tick < 200; tick++) {
            client.advance(.37);
            const Node &first = client.widget("Image_fight_up_1"), &second = client.widget("Image_fight_up_2");
            EXPECT_EQ(first.position().y, window.height / 2);
            EXPECT_NEAR(std::abs(first.position().x - second.position().x), first.size().width, 1) << "of given files";
            std::map<std::string, std::vector<float>> layers;
            for (const auto& tile : client.widget("Panel_land").children) {
                EXPECT_EQ(tile->position().y, window.height / 2);
                const std::string picture = tile->picture();
                layers[picture.substr(0, picture.find('_', picture.find("map_") + 4))].push_back(tile->position().x);
            }
            EXPECT_GT(layers.size(), 4u);
            for (auto& [layer, middles] : layers) {
                std::sort(middles.begin(), middles.end());
                float seen = 0;
                for (const float x : middles)
                    if (x - 360 <= seen + .1f) seen = std::max(seen, x + 360);
                ASSERT_GE(seen, window.width) << layer << " after " << tick;
            }
        }
    }
}

TEST_F(Idle, TheLandIsThereHoweverManyPixelsTheScreenHas) {
    const auto showOn = [](Size screen) {
        dropPictures();
        const Size design = visibleSize(screen.width, screen.height);
        Canvas().begin(design, screen.height / design.height);
    };
    for (const Size screen : {Size{708, 1260}, {1290, 2796}, {1668, 2388}}) {
        showOn(screen);
        arrive(1, 0);
        const auto isSeen = [](const auto& tile) { return tile->visible(); };
        const auto& land = client.widget("Panel_land").children;
        EXPECT_TRUE(std::any_of(land.begin(), land.end(), isSeen)) << screen.width;
    }
    showOn({720, 1280});
}

TEST_F(IdleMarlo, OneMonsterAWaveAndAClockOfDigits) {
    arrive(4, 1);
    EXPECT_EQ(deathsIn(5), 1u);
    EXPECT_EQ(client.text("Text_drop_1"), "167/分");
    client.skip(9 * 3600 + 25 * 60).tap("Button_get").advance(.3);
    std::string digits;
    for (const char* label : {"hour_1", "hour_2", "minutes_1", "minutes_2"})
        digits += client.text(std::string("BitmapFontLabel_") + label);
    EXPECT_EQ(digits, "0925");
}

TEST_F(Idle, AVictoryMovesOnToTheNextStage) {
    arrive(2, 1);
    client.tap("Button_challenge").advance(.5);
    EXPECT_FALSE(client.isOpen("UIHookFunction"));
    client.tap("Button_challenge").advance(.6);
    EXPECT_TRUE(client.shows("Panel_get_item"));
    for (int tick = 0; tick < 3000 && isSceneOpen(FIGHT_TYPE_1001); tick++) g_manager->frame(.1);
    EXPECT_TRUE(g_manager->findMoreAny("UIWin"));
    EXPECT_EQ(client.advance(.1).text("Text_map_level_name"), "灯笼街3");
    EXPECT_TRUE(client.shows("Panel_level_reward"));
    EXPECT_EQ(client.text("Text_reward_num"), "2/15");
}

TEST(IdleBattle, NothingLiesOverTheNameOfASkill) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        player::Player& record = client.logIn().role().player;
        record.lv = 20;
        record.levelid = 16;
        client.advance(0).logInAnew().enterCity().tap("Button_btn_func9").advance(.3);
        client.tap("Button_challenge").advance(.5).tap("Button_challenge").advance(1);
        ASSERT_TRUE(client.shows("Panel_get_item"));
        const Node& band = client.widget("Panel_skill_show").setVisible(true);
        client.advance(.1);
        const std::function<void(const Node&)> check = [&](const Node& over) {
            if (!over.visible() || over.opacity() == 0) return;
            if (!over.text().empty() || !over.picture().empty()) {
                const float low = over.toStage({}).y, high = over.toStage({0, over.size().height}).y;
                EXPECT_TRUE(low >= band.toStage({0, band.size().height}).y || high <= band.toStage({}).y) << over.name;
            }
            for (const auto& child : over.children) check(*child);
        };
        check(g_manager->find("UIHookFunction")->root());
        client.widget("Panel_skill_show").setVisible(false);
        EXPECT_EQ(client.advance(.1).widget("Panel_get_item").opacity(), 1);
    }
}

TEST_F(Idle, TheFirstVictoryOfAChapterOpensTheMapAndChangesTheScenery) {
    client.logInVeteran();
    onServer().levelid = 120;
    client.advance(0);
    comeBack();
    client.tap("Button_challenge").advance(.5);
    fightAsEdited(client, FIGHT_TYPE_1001);
    for (int tick = 0; tick < 3000 && !client.isOpen("UIMap"); tick++) g_manager->frame(.1);  // UIWin closes itself
    EXPECT_TRUE(client.advance(.5).isOpen("UIHookExp") && client.isOpen("UIMap"));
    EXPECT_FALSE(client.advance(4).tap("Button_go").isOpen("UIMap"));
    EXPECT_EQ(client.widget("Image_map").picture(), "res/map/map_up_2.png");
}

TEST_F(Idle, TheChallengeWaitsForTheLevelAndEndsWithTheLastStage) {
    arrive(2, 16);
    client.tap("Button_challenge_lv");
    EXPECT_EQ(client.toasts(), "玩家3级后可挑战");
    onServer().lv = 3;
    EXPECT_TRUE(client.advance(.1).shows("Button_challenge"));
    onServer().levelid = 600;
    EXPECT_TRUE(client.advance(.1).shows("Button_wait"));
    EXPECT_EQ(client.text("Text_map_level_name"), "全部通关");
}

TEST_F(Idle, TheBoxFillsUpToItsCapAndIsEmptied) {
    arrive(10, 1);
    client.tap("Panel_offline_effect");
    EXPECT_EQ(client.toasts(), g_getStrById(241 /*英雄们刚刚出发，稍后再来…*/));
    client.skip(11 * 3600).advance(.1);
    EXPECT_EQ(client.text("Text_offline_time"), "10:00:00");
    const int64_t gold = ItemCache->getItemCount(8001);
    client.tap("Panel_offline_effect").advance(.3).tap("Button_get").advance(.3);
    EXPECT_EQ(client.text("Text_hangup_time"), "10:00:00");
    EXPECT_GE(ItemCache->getItemCount(8001), gold + 600 * 167);
    closeRewards();
    EXPECT_LT(client.widget("LoadingBar_offline").percent(), .1);
    EXPECT_EQ(client.text("Text_offered_num"), "2600");

    const int64_t emptied = ItemCache->getItemCount(8001);
    for (int visits = 0; visits < 4; visits++) {
        client.skip(90).advance(.1).tap("Panel_offline_effect").advance(.3).tap("Button_get").advance(.3);
        closeRewards();
    }
    EXPECT_GE(ItemCache->getItemCount(8001), emptied + 6 * 167) << "begun minutes aren't lost";
}

TEST_F(Idle, TheOpenBoxShowsWhatHasComeWhileThePhoneSlept) {
    arrive(30, 20);
    const auto gold = [this] { return client.text("UIHookReward/ListView_goods[0]/Text_num"); };
    client.skip(600).open("UIHookReward").advance(.1);
    const std::string before = gold();
    client.skip(4 * 3600).advance(.1);
    const std::string later = gold();
    EXPECT_NE(later, before);
    g_closeDlgWithName("UIHookReward");
    client.open("UIHookReward").advance(.1);
    EXPECT_EQ(gold(), later);
}

TEST_F(Idle, WhoComesBackToAFullBoxIsLedToIt) {
    arrive(20, 12);
    client.skip(24 * 3600).logInAnew().enterCity().advance(1);
    client.answer(player::MSG_PLAYER_GETGUIDE_RESP{.guide1 = 99999}).advance(.5).tap("Button_Sure").advance(.5);
    EXPECT_TRUE(client.isOpen("UIHookReward") && client.isOpen("UIHook"));
}

TEST_F(Idle, QuickIdleIsFreeThenPaidThenOffersTheCardAndIsFreeTheNextDay) {
    Pretended store("UIRechargeTitle");
    arrive(10, 1);
    EXPECT_TRUE(client.widget("Button_fast").dot().on);
    client.tap("Button_fast").advance(.3).tap("Button_fast_fight").advance(.3);
    EXPECT_TRUE(!client.isOpen("UIReward") && client.isOpen("UIHangUp"));
    const std::string last =
        Words{"ListView_reward[", client.widget("ListView_reward").cells() - 1, "]/Text_name"}.text;
    EXPECT_EQ(client.text(last), "庆典代币") << "the window lists what comes for the events, too";
    EXPECT_EQ(ItemCache->getItemCount(ADVENTURE_POINTS), 200 + 4 * 120);
    closeRewards();
    EXPECT_FALSE(client.widget("Button_fast").dot().on);
    EXPECT_EQ(client.text("Text_cost_num"), "50");

    client.role().give({{ADVENTURE_POINTS, adventurePointLimit() - 680 - 479}});
    client.advance(.1).tap("Button_fast_fight").sent();  // tells the price, which was free before
    client.tap("Button_fast_fight").advance(.3);
    EXPECT_FALSE(has(client.sent(), "FAST")) << "one point would be lost";
    client.tap("Button_Sure").advance(.3);
    EXPECT_EQ(g_player.fast_count, 3);
    closeRewards();
    client.role().give({{practice::DIAMONDS, 1000}});
    for (int more = 0; more < 3; more++) {
        client.advance(1).tap("Button_fast_fight").advance(.3).tap("Button_Sure").advance(.3);  // each costs more
        closeRewards();
    }
    client.tap("Button_fast_fight");
    EXPECT_EQ(store.args["selectPage"].toInt(), 4);

    g_closeDlgWithName("UIRechargeTitle");
    client.skipTo("00:01").advance(2).tap("Button_fast").advance(.3);
    EXPECT_TRUE(client.shows("Text_today_fight_free"));
}

TEST(QuickIdle, OffersTheCardOnlyOnceTheStoreIsOpen) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        g_player.lv = 4;
        client.open("UIFastFighting").tap("Button_fast_fight");
        EXPECT_EQ(client.toasts(), g_getStrById(1865 /*%s级开启充值*/, {5}));
        EXPECT_TRUE(client.isOpen("UIFastFighting"));
        EXPECT_FALSE(client.isOpen("UIRechargeTitle") || client.isOpen("UIFastFightingPrivilege"));
    }
}

TEST(QuickIdle, NeedsDiamondsExactlyWhenItIsNotFree) {
    for (const auto& [used, sends] : {std::pair(0, true), {1, false}}) {
        Client client;
        g_player.lv = 10;
        g_player.diamond = 0;
        g_player.fast_free_count = used;
        g_player.fast_count = 1;
        g_player.fast_cost = 50;
        client.open("UIFastFighting").tap("Button_fast_fight");
        EXPECT_EQ(has(client.sent(), "FAST"), sends);
    }
}

TEST_F(Idle, GiftsFollowTheTimeOnlineAcrossLoginsAndDays) {
    arrive(1, 0);
    client.skip(30).advance(.1);
    EXPECT_TRUE(client.widget("Panel_gift_time").dot().on);
    client.tap("Panel_gift_time").advance(.3).tap("ListView_goods[0]").advance(.3);
    EXPECT_EQ(g_player.diamond, 1050);
    comeBack();
    EXPECT_TRUE(has(client.text("Text_countdown"), "00:01:"));
    client.skipTo("00:01").advance(2);
    EXPECT_TRUE(client.shows("Text_get")) << "the first one again";
}

TEST_F(Idle, ExtraRewardsAreClaimedAlongTheTrack) {
    arrive(20, 15);
    client.tap("Button_pro_get").advance(.3);
    EXPECT_EQ(client.widget("LoadingBar_1").percent(), 10);
    client.tap("Button_get").advance(.3);
    EXPECT_EQ(client.text("UICallNew/Text_hero_name"), g_tab<TAB_Hero>(13405)->s_Name);
    client.tap("UICallNew/Panel_touch").advance(.3);
    EXPECT_TRUE(client.shows("Image_got_1") && client.widget("Button_get").grey());
    EXPECT_EQ(client.text("Text_reward_num"), "15/50");
    onServer().levelid = 170;
    onServer().exta_award_levelid = 150;
    EXPECT_EQ(client.advance(.1).text("Text_pass_1"), "第190关");
    EXPECT_EQ(client.widget("LoadingBar_1").percent(), 5);
}

TEST_F(Idle, AClaimedExtraRewardIsGoneAlsoWhereThePlayersRecordComesLast) {
    arrive(20, 15);
    EXPECT_TRUE(client.shows("Button_pro_get"));
    client.answer(chapter::MSG_CHAPTER_EXTRAWARD_RESP{}).advance(.3);
    onServer().exta_award_levelid = 15;
    EXPECT_FALSE(client.advance(.3).shows("Button_pro_get"));
}

TEST_F(Idle, InReviewThePlanIsClaimedInItsOrder) {
    arrive(20, 25);
    g_is_ios_check = true;
    client.tap("Button_rewards").advance(.3).tap("ListView_chapter_reward[1]/Button_get");
    EXPECT_EQ(client.toasts(), g_getStrById(741 /*请按顺序领取*/));
    client.tap("ListView_chapter_reward[0]/Button_get").advance(.3);
    closeRewards();
    EXPECT_EQ(client.text("ListView_chapter_reward[0]/Text_chapter"), "通关20关(20/20)");
}

TEST_F(Idle, TheDropPreviewUnfoldsAllButLockedChapters) {
    arrive(1, 1);
    client.tap("Button_look").advance(.3);
    EXPECT_EQ(client.text("ListView_goods[0]/Text_chapter_name"), "第1章  灯火小镇");
    client.tap("ListView_goods[0]/Panel_chapter");
    EXPECT_EQ(client.advance(0).tap("ListView_goods[1]/Panel_chapter").widget("ListView_goods").cells(), 2);
    client.tap("Button_now");
    EXPECT_EQ(client.widget("Panel_stanza_now/ListView_stanza").cells(), 4);
    onServer().levelid = 590;
    client.tap("UIHookDropShow/Panel_touch")
        .advance(.3)
        .tap("Button_look")
        .advance(.3)
        .tap("ListView_goods[4]/Panel_chapter");
    EXPECT_EQ(client.widget("ListView_goods").cells(), 5);
    EXPECT_GT(client.advance(0).tap("ListView_goods[4]/Panel_chapter").widget("ListView_goods").cells(), 5);
}

TEST_F(Idle, TheMapShowsTheProgressAndFliesToANewChapter) {
    arrive(60, 151);
    client.tap("Button_map").advance(.3);
    EXPECT_EQ(client.text("Panel_maps_now_2/Text_maopro"), "31/120");
    EXPECT_TRUE(client.shows("Panel_maps_now_1/Image_chapter_over") && client.shows("Image_lock_3"));
    EXPECT_NEAR(client.widget("ListView_all[5]/Image_right_pro").percent(), 51.7, .1);
    EXPECT_NEAR(client.widget("ListView_all[5]").centre().x, client.widget("Panel_hero").centre().x, 1);
    onServer().levelid = 152;  // a battle in the background has been won
    EXPECT_EQ(client.advance(.1).text("Panel_maps_now_2/Text_maopro"), "32/120");
    client.tap("Panel_maps_now_1").advance(.3).tap("Button_go").advance(.3).tap("Button_back").advance(.3);

    client.open("UIMap", {{"needGuide", true}}).advance(2);
    EXPECT_FALSE(client.shows("Button_back") || client.shows("Panel_maps_now_2"));
    EXPECT_EQ(client.advance(2).text("Text_base"), "雾语森林");
    EXPECT_FALSE(client.tap("Button_go").isOpen("UIMap"));
}

TEST_F(Idle, TheMapOpensWhereThePlayerIs) {
    arrive(60, 590);
    client.tap("Button_map").advance(.3);
    const Node& name = client.widget("Panel_maps_now_5/Image_maptitle");
    EXPECT_LT(name.toStage({name.size().width, 0}).x, Stage::current()->size().width);
}

TEST_F(Idle, TheReinforcementTasksOpenTheSlotForGood) {
    arrive(35, 60);
    client.role().give({{11513, 3}});
    client.advance(.1).tap("Button_challenge").advance(.5).tap("Panel_help_me_hero").advance(.3);
    for (const char* task : {"ListView_task[0]", "ListView_task[1]", "ListView_task[2]"}) {
        client.tap(std::string(task) + "/Button_get").advance(.3);
        closeRewards();
    }
    EXPECT_EQ(client.text("Text_name"), "援军");
    client.tap("Panel_touch").advance(.5);
    EXPECT_FALSE(client.isOpen("UIHelpTask") || client.isOpen("UISupportOpen") || client.shows("Panel_help_activie"));
    comeBack();
    EXPECT_TRUE(MissionCache->isRelieferOpen());
}

TEST(Chapters, StatusesAndBoxGains) {
    Client client;
    ChapterCache->chapteraward = "01";
    for (const auto& [chapter, status] : {std::pair(1, 1), {2, 2}, {3, 0}, {4, -1}})
        EXPECT_EQ(ChapterCache->getChapterStatus(chapter), status);
    client.answer(chapter::MSG_CHAPTER_HANGUP_AWARD_RESP{.box = {{.id = 1, .itemid = 8001, .itemcount = 9}}});
    client.answer(chapter::MSG_CHAPTER_HANGUP_AWARD_RESP{
        .box = {{.id = 1, .itemid = 8001, .itemcount = 2}, {.id = 1, .itemid = 8003, .itemcount = 5}}});
    ASSERT_EQ(ChapterCache->newGetHandlerData.size(), 1u);
    EXPECT_EQ(ChapterCache->newGetHandlerData[0].itemcount, 5);
}
