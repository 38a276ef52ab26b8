// The support companions and their games, from the city by taps against the practice game.
#include "app/activity/ActBase.h"
#include "app/city/UICity.h"
#include "cache/HeartenCache.h"
#include "cache/bag.h"
#include "cache/held.h"
#include "cache/player.h"
#include "client.h"
#include "kit/detail_popup.h"
#include "kit/goods.h"
#include "practice/activity.h"
#include "practice/fight.h"

namespace {
bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

struct Support : testing::Test {
    Client client;

    void tap(const Words& widget, double wait = .6) { client.tap(widget.text).advance(wait); }

    void dismiss(const char* screen) {
        ASSERT_TRUE(client.isOpen(screen)) << screen;
        g_manager->find(screen)->closeUI();
        client.advance(.4);
    }

    bool rewarded() {
        const bool shown = client.isOpen("UIReward") || client.isOpen("UIRewardNew");
        g_closeDlgWithName("UIReward");
        g_closeDlgWithName("UIRewardNew");
        client.advance(.3);
        return shown;
    }

    bool told(TextId text) { return has(client.toasts(), g_getStrById(text)); }

    void hold(int64_t item, int64_t count) {
        client.role().pay({{item, client.role().held(item)}});
        if (count) client.role().give({{item, count}});
        client.advance(.2);
    }

    static const Companion& first() { return HeartenCache->hearten[FIRST_COMPANION]; }

    void arrive(int64_t level) {
        client.logIn().role().player.lv = level;
        client.advance(.1).logInAnew().enterCity();
    }

    void openIntroduction() { tap("support_import/Button_limit"); }

    void watchToTheEnd() {
        for (int step = 0; step < 20 && client.isOpen("UISupportFinish"); step++)
            tap(client.shows("Panel_select") ? "Button_select_2" : "Panel_touch", .1);
        client.advance(.5);
    }

    void enterHub() {
        client.logInVeteran().enterCity();
        g_manager->find<UICity>("UICity")->bringIntoView("Button_trial");
        client.advance(1);
        tap("Button_trial");
    }

    void enterGame(int64_t activityid, int64_t picture = 1) {
        g_closeActivityView();
        const ActivityPtr game = findActivity({activityid, picture});
        ASSERT_TRUE(game);
        cityActivityBar()->zoomChargeArea(true);
        client.advance(.3);
        g_manager->find("UICityActivity")->root()[{"Panel_activity_", game->outside}].role("button")->name = "Games";
        tap("Games");
        const std::vector<ActivityPtr> tabs = ActivityCache->getPostableBy(game->outside);
        const int place = int(std::find(tabs.begin(), tabs.end(), game) - tabs.begin());
        client.widget("ListView_activity").showRow(place);
        client.advance(.1);
        tap({"ListView_activity[", place, "]/Button_crossing"});
    }

    static std::string back(int position) { return Words{"Panel_card_", position, "/Image_cardbg"}.text; }
};
}  // namespace

TEST_F(Support, TheDailyGiftComesOnceADay) {
    arrive(50);
    EXPECT_FALSE(client.shows("Button_trial"));
    openIntroduction();
    tap("Button_reword");
    EXPECT_TRUE(rewarded());
    tap("Button_reword");
    EXPECT_TRUE(told(1528 /*今天的礼物已经领过了，明…*/));
    EXPECT_EQ(heldOf(1033), 40);
    client.skip(86400).advance(2);
    EXPECT_TRUE(HeartenCache->reddotDailyReward());
    client.open("UISupportImport").advance(.5);
    tap("Button_reword");
    EXPECT_EQ(heldOf(1033), 80);
}

TEST_F(Support, FiveChaptersWinTheFirstCompanion) {
    arrive(90);
    openIntroduction();
    EXPECT_EQ(client.text("Text_frequency"), "0/5");
    tap("Button_go");
    tap("ListView_list[0]/Button_go");
    tap("Panel_touch");
    tap("Button_back");
    EXPECT_FALSE(HeartenCache->isWatched(1));

    openIntroduction();
    tap("Button_go");
    for (int chapter = 0; chapter < 5; chapter++) {
        tap({"ListView_list[", chapter, "]/Button_go"});
        watchToTheEnd();
        tap({"ListView_list[", chapter, "]/Button_receive"});
        ASSERT_TRUE(rewarded()) << chapter;
    }
    EXPECT_EQ(heldOf(1033), 750);
    EXPECT_TRUE(client.shows("ListView_list[4]/Button_review"));
    dismiss("UISupportPlotMain");

    const int64_t power = client.role().heroes[0].fight;
    openIntroduction();
    tap("Button_get");
    watchToTheEnd();
    EXPECT_TRUE(client.isOpen("UISupportLvUp"));
    g_manager->leave(Leave::ForPlace, "UICity");  // he goes elsewhere, and sees the rest there
    client.advance(2);
    tap("Panel_beauty");
    dismiss("UISupportOpen");
    EXPECT_TRUE(client.shows("Button_trial"));
    EXPECT_FALSE(g_manager->find("UICityActivity")->root().find("support_import"));
    EXPECT_GT(client.role().heroes[0].fight, power);
    client.logInAnew();
    EXPECT_TRUE(HeartenCache->owns(FIRST_COMPANION) && HeartenCache->isWatched(5));
}

TEST_F(Support, AnUpdateCountsAlsoWhileTheHubIsClosed) {
    client.answer(hearten::MSG_HEARTEN_LIST_RESP{.hearten = {{.configid = FIRST_COMPANION, .lv = 3}}})
        .answer(hearten::MSG_HEARTEN_UPDATE_RESP{.hearten = {.configid = FIRST_COMPANION, .lv = 4}});
    EXPECT_EQ(HeartenCache->hearten.at(FIRST_COMPANION).lv, 4);
}

TEST_F(Support, ARefusedActivationIsNoSuccess) {
    client.logIn().open("UISupportFinish", {{"StoryGroup", 0}}).advance(.5);
    watchToTheEnd();
    EXPECT_TRUE(has(client.sent(), "MSG_HEARTEN_OPEN_REQ"));
    EXPECT_FALSE(client.isOpen("UISupportLvUp"));
}

TEST_F(Support, OnlyTheFirstTokenShowsTheCompanionsCard) {
    constexpr int64_t TOKEN = 3041;
    const int64_t companion = g_tab<TAB_Item>(TOKEN)->HeroID;
    for (const bool first : {true, false}) {
        client.open("UITipsItem", {{"configid", TOKEN}, {"showUse", true}, {"data", {{"id", 77}, {"count", 1}}}});
        client.tap("Button_use")
            .answer(hearten::MSG_HEARTEN_LIST_RESP{.hearten = {{.configid = companion, .lv = 1}}})
            .answer(item::MSG_ITEM_USE_RESP{.award = {{.configid = DIAMONDS, .count = 5}}});
        EXPECT_EQ(client.isOpen("UISupportLvUp"), first);
        g_manager->cleanAll();
    }
}

TEST_F(Support, TheChapterThatUnfoldsFollowsLevelAndClaims) {
    const struct {
        int64_t level, claimed;
        int unfolded;
    } cases[] = {{40, 0, 0}, {55, 0, 1}, {65, 2, 2}, {85, 4, 0}, {95, 5, 5}};

    for (const auto& [level, claimed, unfolded] : cases) {
        hearten::MSG_HEARTEN_LIST_RESP list;
        for (int64_t chapter = 1; chapter <= claimed; chapter++) list.rewarded.push_back(chapter);
        g_player.lv = level;
        client.answer(list).open("UISupportImport").advance(.5);  // it takes claimed chapters as watched
        tap("Button_go");
        for (int row = 0; row < 5; row++)
            EXPECT_EQ(client.shows(Words{"ListView_list[", row, "]/Panel_script"}.text), row + 1 == unfolded) << level;
        EXPECT_FALSE(HeartenCache->reddotHeartenOpen());
        g_manager->cleanAll();
    }
}

TEST_F(Support, FreeDatesAreSpentAndComeBack) {
    enterHub();
    const int64_t exp = first().exp;
    EXPECT_TRUE(client.widget("Button_date").dot().on);
    tap("CheckBox_choice");
    tap("Button_date");
    EXPECT_EQ(client.widget("ListView_show").cells(), 1);
    dismiss("UISupportOneKey");
    EXPECT_GT(first().exp, exp);
    EXPECT_FALSE(client.widget("Button_date").dot().on);
    tap("Button_date");
    EXPECT_EQ(client.widget("ListView_show").cells(), 1) << "the box stays unticked";
    dismiss("UISupportOneKey");
    tap("CheckBox_choice");
    tap("Button_date");
    EXPECT_EQ(client.widget("ListView_show").cells(), 2);
    dismiss("UISupportOneKey");
    tap("Button_date");
    EXPECT_TRUE(told(1720 /*免费约会次数已用完*/) && client.shows("Text_countdown"));

    tap("Button_overview");
    EXPECT_EQ(client.text("ListView_likability[0]/Text_attribute_num"), "0.3%");
    tap("Button_group");
    EXPECT_EQ(client.widget("ListView_show_made").cells(), 4);
    tap("ListView_show_made[1]/Image_character");
    EXPECT_EQ(client.text("Text_gift_lv"), g_getStrById(1448 /*礼物%s个*/, {553}));
    tap("Panel_date");
    EXPECT_FALSE(client.shows("Panel_go"));

    client.skip(2 * 86400).advance(2);
    EXPECT_EQ(HeartenCache->free_count, 2);
}

TEST_F(Support, FourTracksGrowWithinTheCapsOfTheDateLevel) {
    enterHub();
    tap("ListView_list_made[0]/Image_character");
    const int64_t sweets = heldOf(1033), power = client.role().heroes[0].fight;
    tap("Panel_skill");
    tap("Button_date");
    EXPECT_TRUE(told(1759 /*技能升级成功*/) && client.shows("Text_des"));
    tap("Button_date");
    EXPECT_TRUE(told(1735 /*技能已达到当前上限*/));
    dismiss("UISupportSkill");

    tap("Panel_favour");
    for (int step = 0; step < 4; step++) tap("Button_onekey");
    EXPECT_TRUE(told(1734 /*约会等级不足，不能提升好…*/));
    dismiss("UISupportGood");

    tap("Panel_gift");
    client.drag("Button_slippage", -200);
    tap("Button_onekey");
    EXPECT_TRUE(told(1760 /*请选择赠送的数量*/));
    tap("Button_max");
    tap("Button_onekey");
    tap("Button_onekey");
    EXPECT_TRUE(told(1733 /*礼物已送满，提升约会等级…*/));
    dismiss("UISupportGift");
    EXPECT_EQ(std::tuple(first().skilllv, first().refinelv, first().sealcount), std::tuple(2, 9, 49));
    EXPECT_FALSE(client.widget("Panel_gift").dot().on);

    tap("Panel_date");
    tap("Button_date");
    EXPECT_EQ(heldOf(1033), sweets - 54);
    tap("Button_onekey", 15);
    EXPECT_EQ(std::pair(first().lv, first().exp), std::pair(int64_t(8), int64_t(0)));  // it has stopped there
    EXPECT_EQ(client.text("Text_next_lv"), "Lv.8");
    dismiss("UISupportUp");
    EXPECT_TRUE(HeartenCache->reddotHeartenGift(FIRST_COMPANION) && HeartenCache->reddotHeartenGood(FIRST_COMPANION));
    EXPECT_GT(client.role().heroes[0].fight, power);
}

TEST_F(Support, AnOpenCompanionIsUpToDateAfterALostConnection) {
    enterHub();
    tap("ListView_list_made[0]/Image_character");
    tap("Panel_skill");
    client.answersAfter(1).tap("Button_date").breakLine().advance(8);
    ASSERT_EQ(first().skilllv, 2);
    EXPECT_EQ(client.text("UISupportSkill/Text_now_lv"), g_getStrById(1440 /*技能%s级*/, {2}));
    EXPECT_EQ(client.text("UISupportMain/Text_skill_lv"), g_getStrById(1449 /*技能%s级*/, {2}));
}

TEST_F(Support, OneKeyDatingStopsAtARefusal) {
    client.logIn().role().give({{1033, 500}, {8001, 5000000}});
    client.advance(.1).openSample("UISupportDate").advance(.5).sent();  // of a companion that the role doesn't have
    tap("Button_onekey", .2);
    EXPECT_TRUE(has(client.sent(), "UPLV"));
    EXPECT_FALSE(has(client.advance(2).sent(), "UPLV"));
    EXPECT_EQ(client.text("Text_onekey"), g_getStrById(1435 /*一键约会*/));
}

TEST_F(Support, AnItemBringsASecondCompanionForTheLineup) {
    client.logInVeteran().enterCity().open("UIBag").advance(.5);
    client.open("UITipsItem", bagEntry(itemsWhere([](const auto& one) { return one->configid == 3041; }).at(0)))
        .advance(.5);
    client.answersAfter(1).tap("Button_use");
    g_openDlgWithName("UIChat", DlgManager::_window, {}, 99999);
    client.advance(4).answersAfter(0);
    tap("Panel_beauty");  // above the chat
    EXPECT_FALSE(client.isOpen("UISupportOpen"));
    for (const char* open : {"UIChat", "UIBag"}) g_closeDlgWithName(open);

    tap("Button_btn_func9");
    tap("Button_challenge");
    tap("Panel_support");
    EXPECT_TRUE(client.shows("ListView_show[2]/Text_max"));
    tap("ListView_show[1]/Button_date");
    tap("Button_challenge");
    client.logInAnew();
    EXPECT_EQ(HeartenCache->heartennum(), 2);
    EXPECT_EQ(client.role().lineup(MAIN_LINEUP).heartenid, 102);
    tryBuy({{.itemId = 3041}}, {});
    EXPECT_EQ(client.toasts(), "已拥有");
}

TEST_F(Support, ASupporterFightsWithItsOwnSkillAsFarAsItIsTrained) {
    enterHub();
    tap("ListView_list_made[0]/Image_character");
    tap("Panel_skill");
    tap("Button_date");
    const practice::Side plain = practice::ownSide(client.session(), 1);
    lineup::Lineup line = client.role().lineup(MAIN_LINEUP);
    line.heartenid = FIRST_COMPANION;
    client.role().setLineup(line);
    const practice::Fight fought =
        practice::fight(client.session(), 1001, practice::ownSide(client.session(), 1), plain);
    const std::vector<battle::Action>& actions = fought.data.round.at(0).action;
    EXPECT_EQ(std::count_if(actions.begin(), actions.end(), [](auto& one) { return one.configid == 70000102; }), 1);
}

TEST_F(Support, CardsTurnPayAndAreReplaced) {
    client.logInVeteran().enterCity();
    hold(1091, 9);
    enterGame(1030);
    tap("Button_refresh");
    EXPECT_TRUE(told(2299 /*还没有翻开任何一张牌，不…*/));
    const int64_t gifts = heldOf(1037);
    for (const int position : {1, 5, 9}) tap(back(position), 1.5);
    EXPECT_EQ(client.text("ListView_reward[0]/Text_special_award"), g_getStrById(2228 /*特等奖*/));
    dismiss("UIActivitySupportReward");
    EXPECT_EQ(heldOf(1037), gifts + 10);
    EXPECT_TRUE(client.shows("Image_line_5_9/Image_light_line") && !client.shows(back(5)));
    tap("Button_preview");
    EXPECT_TRUE(client.shows("Panel_special_award/Image_get"));
    dismiss("UIActivitySupportPrizes");

    tap("Button_onekey", .6);
    EXPECT_FALSE(client.shows(back(2)));  // the full board is shown before the new one
    client.advance(2);
    EXPECT_EQ(heldOf(1091), 0);
    EXPECT_TRUE(client.shows(back(5)) && !client.shows("Image_line_5_9/Image_light_line"));

    tap("Button_get");
    tap("ListView_rally[0]/Button_get");
    EXPECT_TRUE(rewarded());
    tap("Button_back");
    tap(back(2));
    const int64_t diamonds = g_player.diamond;
    tap("Button_refresh");
    tap("Button_Sure", 1.5);
    EXPECT_TRUE(client.shows(back(2)));
    EXPECT_EQ(g_player.diamond, diamonds - 50);
    EXPECT_EQ(client.text("Text_refresh_num"), "4");
}

TEST_F(Support, WhoLeavesTheBoardSeesWhatItPaysAllTheSame) {
    client.logInVeteran().enterCity();
    for (const double late : {0., 2.}) {
        hold(1091, 9);
        enterGame(1030);
        client.answersAfter(late).tap("Button_onekey").advance(.3);
        g_closeActivityView();
        client.advance(3);
        EXPECT_TRUE(client.isOpen("UIActivitySupportReward")) << "answered after " << late;
        client.answersAfter(0);
        g_manager->cleanUp(DlgManager::_window);
    }
}

TEST_F(Support, ARefusedFlipOrRefreshLeavesTheBoardAlive) {
    client.logInVeteran().enterCity();
    enterGame(1030);
    client.role().pay({{1091, client.role().held(1091)}});  // the client has yet to hear of it
    tap(back(1));
    EXPECT_TRUE(has(client.sent(), "BEAUTYOPEN") && client.shows(back(1)));
    hold(1091, 2);
    tap(back(1));
    EXPECT_FALSE(client.shows(back(1)));

    client.world().answer(activity::MSG_ACTIVITY_BEAUTYREFRESH_RESP{.returncode = 3001});
    tap("Button_refresh");
    tap("Button_Sure", 1.5);
    tap(back(2));
    EXPECT_FALSE(client.shows(back(1)) || client.shows(back(2)));
}

TEST_F(Support, TheTowerIsClimbedAndItsShopOutlastsIt) {
    client.logInVeteran().enterCity();
    enterGame(1032, 8);
    tap("Button_go");
    hold(1092, 500);
    client.tap("Button_get_one").tap("Button_get_one").advance(1).tap("Button_get_five");
    EXPECT_FALSE(rewarded());
    client.advance(4);
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(heldOf(1092), 499);
    for (int draws = 0; draws < 20 && client.shows("Image_mask_2"); draws++) {
        tap("Button_get_five", 5);
        g_closeDlgWithName("UIActivitySupportOver");
        ASSERT_TRUE(rewarded());
    }
    EXPECT_FALSE(client.shows("Image_mask_2"));

    client.skip(findActivity({1034, 1})->endtime - g_server_time + 60).advance(2);
    client.logInAnew().enterCity().advance(1);
    g_manager->cleanUp(DlgManager::_window);  // the news of the days between
    enterGame(1034);
    tap("Button_get_one");
    EXPECT_TRUE(told(1841 /*活动已结束*/) && client.widget("Button_reward").dot().on);
    const int64_t coins = heldOf(3099);
    tap("Button_reward");
    tap("ListView_commodity[0]/Text_name");
    tap("Button_Sure");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(heldOf(3099), coins - 5);
    EXPECT_EQ(client.text("ListView_commodity[0]/Text_lock"), g_getStrById(1213 /*限购：%s*/, {"1/20"}));
}

TEST_F(Support, APackIsBoughtOnceAndSoldOut) {
    client.logInVeteran().enterCity();
    enterGame(1032, 9);
    const int64_t tokens = heldOf(3041);
    EXPECT_EQ(client.text("Text_price"), g_getStrById(1682 /*原价：%s*/, {"￥648"}));
    tap("Button_buy");
    tap("Button_Sure");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(heldOf(3041), tokens + 1);
    EXPECT_EQ(client.text("Text_limit"), "限购：1/1");
    EXPECT_TRUE(client.shows("Image_sell"));
}
