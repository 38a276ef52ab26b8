// The event games and trials, from the city by taps against the practice game.
#include "../fight/as_edited.h"
#include "activities.h"
#include "app/activity/ActBase.h"
#include "cache/FightCache.h"
#include "cache/TrainingCache.h"
#include "kit/cost.h"
#include "practice/activity.h"
#include "practice/calendar.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/lineup.h"

using namespace activity;

namespace {
struct EventGames : testing::Test {
    Client client;

    void SetUp() override { client.logInVeteran().enterCity(); }

    // Opens an activity by its button on the bar, and by its tab if it has one.
    void enter(ActivityId id) {
        g_closeActivityView();
        const ActivityPtr one = findActivity(id);
        ASSERT_TRUE(one);
        cityActivityBar()->zoomChargeArea(true);
        client.advance(.3);
        const bool inCategory = bool(ActivityState::getActivityDesp(one->outside, 1));
        Node& cell =
            g_manager->find("UICityActivity")->root()[{"Panel_activity_", inCategory ? one->outside : one->activityid}];
        tap(cell.role("button")->name = "Button_on_bar" + std::to_string(taps++));
        if (!inCategory) return;
        const std::vector<ActivityPtr> tabs = ActivityCache->getPostableBy(one->outside);
        const int place = int(std::find(tabs.begin(), tabs.end(), one) - tabs.begin());
        client.widget("ListView_activity").showRow(place);
        client.advance(.1);
        tap({"ListView_activity[", place, "]/Button_crossing"});
    }

    void tap(const Words& widget) { client.tap(widget.text).advance(.6); }
    void agree() { tap("Button_Sure"); }

    void hold(int64_t item, int64_t count) {
        client.role().pay({{item, client.role().held(item) - count}});
        client.advance(.2);
    }

    bool rewarded() {
        const bool shown = client.isOpen("UIReward") || client.isOpen("UIRewardNew");
        g_closeDlgWithName("UIReward");
        g_closeDlgWithName("UIRewardNew");
        client.advance(.3);
        return shown;
    }

    void fight(int64_t type) {
        fightAsEdited(client, type);
        ASSERT_TRUE(FightCache->find(type));
        for (int second = 0; second < 600 && FightCache->find(type); second++) client.advance(1);
        client.advance(1);
    }

    size_t count(std::string_view request) {
        const std::string sent = client.sent();
        size_t found = 0;
        for (size_t at = sent.find(request); at != sent.npos; at = sent.find(request, at + 1)) found++;
        return found;
    }

    static const Rule& rule(ActivityId id, int64_t index) { return *findActivity(id)->ruleAt(index); }
    int taps = 0;
};
}  // namespace

TEST_F(EventGames, ADieIsThrownAgainOnceItsWalkIsSeen) {
    enter({1038});
    client.sent();
    client.tapFast("Panel_white_touch", 20, .35);
    EXPECT_EQ(count("OPERATION_REQ"), 1u);
}

TEST_F(EventGames, DiceWalkTheBoardAndItsBuildingsAreFought) {
    lineup::Lineup team = client.role().lineup(MAIN_LINEUP);
    team.lineuptype = ARTIFACT_LINEUP;
    client.role().setLineup(team);
    client.logInAnew().enterCity();
    enter({1038});
    tap("Panel_red_touch");
    tap("Panel_red_touch");
    EXPECT_EQ(client.toasts(), g_getStrById(2457 /*骰子不足*/));
    const int64_t diamonds = g_player.diamond;
    for (int die = 0; die < 4; die++) {
        tap("Button_add");
        agree();
    }
    EXPECT_EQ(diamonds - g_player.diamond, 20 + 40 + 60 + 100);
    tap("Panel_red_touch");
    tap("Image_dice_3");
    tap("Button_Sure");
    ASSERT_TRUE(client.advance(6).isOpen("UIActivityArtifactFight"));
    tap("Button_challenge");
    fight(FIGHT_TYPE_10001);
    EXPECT_TRUE(rewarded());
    EXPECT_TRUE(client.shows("Panel_rock_3/Image_won"));

    tap("Panel_red_touch");
    tap("Panel_red_touch");
    tap("Image_dice_2");
    tap("Button_Sure");
    tap("Button_back");  // during the walk
    EXPECT_TRUE(rewarded());
    EXPECT_FALSE(client.advance(6).isOpen("UIReward"));

    enter({1038});
    client.sent();
    client.tap("Panel_white_touch").tap("Panel_white_touch").advance(9);
    EXPECT_EQ(count("OPERATION_REQ"), 1u);
    EXPECT_EQ(client.text("Text_number_white"), "9");
    client.skip(2 * HOUR).advance(2);
    EXPECT_EQ(rule({1038}, 33).progress, 10);
    EXPECT_TRUE(claimed((client.logInAnew().enterCity(), rule({1038}, 3))));
}

TEST_F(EventGames, TheLotterysPoolShrinksAndARefusalBlocksNothing) {
    enter({1037});
    tap("Button_once");
    EXPECT_EQ(client.toasts(), g_getStrById(2435 /*请先选择一份大奖*/));
    tap("Image_item_bg");
    EXPECT_EQ(client.text("ListView_reward[0]/Text_times"), g_getStrById(2411 /*剩余%s份*/, {3}));
    tap("ListView_reward[0]");
    tap("Button_sure");
    EXPECT_EQ(client.widget("ListView_things").cells(), 25);
    tap("Button_five_times");
    client.advance(1);
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(client.widget("ListView_things").cells(), 20);
    tap("Button_reset");
    agree();
    EXPECT_EQ(client.widget("ListView_things").cells(), 24);

    tap("Image_item_bg");
    tap("ListView_reward[1]");
    tap("Button_sure");
    client.world().answer(MSG_ACTIVITY_OPERATION_RESP{.returncode = 1604});
    client.sent();
    tap("Button_once");
    tap("Button_once");
    EXPECT_EQ(count("OPERATION_REQ"), 2u);
}

TEST_F(EventGames, TheLotteryIsNotResetWhenNoBigPrizeIsLeftToDrawWith) {
    const practice::Activity lottery = *practice::runningActivity(client.session(), 1037);
    for (const Rule& prize : lottery.record().rule) lottery.step(prize.index).progress = 1;
    enter({1037});
    tap("Button_reset");
    agree();
    EXPECT_EQ(client.toasts(), "奖励已经领取过了");
}

TEST_F(EventGames, PointsOpenBoxesAndTheActivationShowsItsSkin) {
    client.role().give({{1072, 50}});
    client.advance(1);
    enter({1036});
    tap("Panel_box_1");
    EXPECT_TRUE(rewarded());
    tap("Button_jihuo");
    agree();
    EXPECT_FALSE(client.advance(3).isOpen("UIMagicActivate"));
    EXPECT_TRUE(rewarded());
    EXPECT_TRUE(client.advance(3).isOpen("UIMagicActivate"));
    EXPECT_EQ(client.text("Text_jihuo"), g_getStrById(690 /*已激活*/));
}

TEST_F(EventGames, TheLimitedSummonIsFreeOnceAndCountsToItsBoxes) {
    enter({6005});
    tap("Image_floor");
    tap("ListView_hero[2]");
    EXPECT_EQ(client.tap("Button_Sure").advance(.6).toasts(), g_getStrById(1969 /*更换成功*/));
    EXPECT_EQ(ActivityCache->summonData.id, 3);
    client.role().give({{1003, 10}, {8002, 2000}});
    client.advance(.2);
    const int64_t scrolls = heldOf(1003);
    tap("Button_one_call");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(heldOf(1003), scrolls);
    tap("Button_refresh_one");
    client.toasts();
    EXPECT_EQ(client.tap("Button_one_call").toasts(), "这次需要220钻石") << "the last tap was free";
    const std::string price = client.widget("Image_ten_damion").picture();
    EXPECT_EQ(price.find("8002"), std::string::npos) << "the new scrolls suffice";
    tap("Button_refresh_ten");
    tap("Button_ten_call");
    rewarded();
    EXPECT_EQ(client.text("Text_number"), g_getStrById(2076 /*钻石召唤：*/) + "10/50");
    EXPECT_EQ(client.text("Text_next_num"), "10/10");
    tap("Panel_item_next");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(client.text("Text_next_num"), "11/30");
    EXPECT_EQ(client.widget("LoadingBar_1").percent(), 5);

    hold(1003, 0);
    const int64_t diamonds = g_player.diamond;
    tap("Button_refresh_one");
    EXPECT_EQ(client.text("Text_one_cost"), "1");
    tap("Button_one_call");
    EXPECT_EQ(g_player.diamond, diamonds) << "the button names a scroll";
}

TEST_F(EventGames, WishDrawsLowerTheGuaranteeAndUnlockGifts) {
    enter({1044});
    tap("ListView_gifts[1]/Button_buy");
    EXPECT_TRUE(g_manager->findMore("UISureAgain", "payment")) << "the server decides from when on it sells";
    g_closeMoreDlgWithName("UISureAgain", "payment");
    enter({1040});
    tap("Button_refresh");
    tap("Button_left");
    g_manager->find("UIActivityHeroSelect")->drawUI();  // as after a lost line
    tap("Button_change");
    agree();
    EXPECT_EQ(client.text("Text_earth_hero"), g_tab<TAB_Item>(51509)->s_Name);
    tap("Button_ten");
    EXPECT_TRUE(rewarded());
    EXPECT_NE(client.text("Text_must_reward").find("70"), std::string::npos);
    enter({1044});
    tap("ListView_gifts[0]/Panel_gift_icon");
    EXPECT_TRUE(rewarded());
    tap("ListView_gifts[0]/Button_buy");
    agree();
    EXPECT_TRUE(rewarded());
    tap("ListView_gifts[0]/Button_buy");
    EXPECT_FALSE(g_manager->findMore("UISureAgain", "payment"));
}

TEST_F(EventGames, DivinationTakesPlatesForTheShownPrice) {
    hold(1073, 20);
    enter({6003});
    tap("Button_one");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(client.text("Text_propnum"), "19");
    client.tapFast("Button_refresh", 2).advance(1);
    EXPECT_EQ(ActivityCache->divinationData.refreshnum, 1);
    for (int redraw = 0; redraw < 3; redraw++) client.tap("Button_refresh").advance(.7);
    EXPECT_EQ(client.toasts(), g_getStrById(2146 /*刷新次数已用完*/));
    ActivityCache->divinationData.costitemnumten = 20;
    tap("Button_ten");
    EXPECT_TRUE(client.isOpen("UIGetAway"));
}

TEST_F(EventGames, EggsAreOpenedUntilTheGrandPrizeBeginsTheNextPass) {
    const auto& machine = ActivityCache->EggData;
    hold(1074, 40);
    enter({6004});
    tap("ListView_draw[0]");
    EXPECT_EQ(client.toasts(), g_getStrById(2122 /*请先选择大奖*/));
    tap("Panel_choose");
    tap("ListView_choose[7]");
    tap("Button_confirm");  // locked
    EXPECT_EQ(machine.chooseitem, 0);
    tap("Panel_choose");
    tap("ListView_choose[0]");
    tap("Button_confirm");
    tap("ListView_draw[0]");
    int slot = 0;
    while (rewarded() && !machine.getbigreward) tap({"ListView_draw[", ++slot, "]"});
    EXPECT_EQ(heldOf(1074), 40 - slot - 1);
    tap({"ListView_draw[", slot, "]"});
    agree();
    EXPECT_EQ(client.text("Text_turn"), g_getStrById(2115 /*第%s轮*/, {2}));
    EXPECT_EQ(machine.jackpot.size(), 34u);
}

TEST_F(EventGames, TheLampStopsOnTheDrawnPrizeWhicheverTabIsShown) {
    enter({1020});
    for (const char* claim : {"ListView_rally[0]/Button_get", "Panel_box_1"}) {
        tap(claim);
        EXPECT_TRUE(rewarded()) << claim;
    }
    tap("Button_loot");
    client.world().answer(MSG_ACTIVITY_ONREWARD_RESP{
        .gmid = findActivity({1020})->gmid, .index = 13, .award = {{.configid = 1011, .count = 5}}});
    client.sent();
    client.tap("Button_one").tap("Button_ten").tap("Button_mission");
    for (int frame = 0; frame < 600 && !client.isOpen("UIReward"); frame++) client.advance(1. / 60);
    EXPECT_EQ(count("ONREWARD_REQ"), 1u);
    EXPECT_TRUE(g_manager->find("UIActivityLord")->root()["Panel_item_6"]["Image_select_show"].visible());
    EXPECT_TRUE(rewarded());

    g_closeActivityView();
    client.open("UIActivityLord");  // without the tabs of its category
    EXPECT_EQ(client.text("Panel_loot/Text_num"), g_getBigNumString(heldOf(1075)));
}

TEST_F(EventGames, RewardsArePlacedAndWishedFor) {
    const auto dot = [] {
        return ActivityCache->reddotEachActRewards({.args = {{"gmid", findActivity({1043, 1})->gmid}}});
    };
    EXPECT_FALSE(dot()) << "no three rewards can be chosen yet";
    client.role().did(practice::Summon, 100);
    client.role().did(practice::Recharged, 60);
    client.advance(1);
    enter({1043, 1});
    EXPECT_TRUE(dot());
    for (const int slot : {1, 5, 1}) tap({"Panel_zongzi_", slot, "/CheckBox_1"});
    tap("Button_wish");
    EXPECT_EQ(client.toasts(), g_getStrById(2823 /*请先选满心愿*/));
    for (const int slot : {6, 1}) tap({"Panel_zongzi_", slot, "/CheckBox_1"});
    tap("Button_wish");
    agree();
    EXPECT_FALSE(dot());
    EXPECT_TRUE(client.shows("Panel_zongzi_5/Image_open_zongzi"));
    EXPECT_FALSE(client.shows("Panel_zongzi_2/Image_open_zongzi"));

    enter({1043, 2});
    client.answersAfter(2);
    for (const int slot : {5, 6, 1}) tap({"Panel_zongzi_", slot, "/CheckBox_1"});
    client.advance(6);
    for (const int slot : {5, 6, 1})
        EXPECT_TRUE(client.widget(Words{"Panel_zongzi_", slot, "/CheckBox_1"}.text).checked()) << slot;
    client.answersAfter(0);
    client.world().answer(MSG_ACTIVITY_OPERATION_RESP{.returncode = 1601});
    tap("Panel_zongzi_1/CheckBox_1");
    EXPECT_TRUE(client.widget("Panel_zongzi_1/CheckBox_1").checked());
    tap("Button_wish");
    agree();
    EXPECT_TRUE(client.widget("Button_wish").children.empty()) << "a refused wish is no reason to celebrate";
}

TEST_F(EventGames, NewYearWishesAreChosenLockedClaimedAndEndInAnOffer) {
    hold(1076, 60);
    enter({6002});
    tap("Button_mission");
    EXPECT_EQ(client.toasts(), g_getStrById(2051 /*请先选好全部五个心愿*/));
    for (int wish = 2; wish <= 5; wish++) {
        tap({"Panel_reword_", wish});
        tap("ListView_hero[1]");
        tap("Button_choose");
    }
    tap("Button_mission");
    agree();
    EXPECT_TRUE(client.shows("Image_over") && !client.widget("Button_mission").touchable());
    tap("Button_loot");
    tap("Button_buy");
    rewarded();
    EXPECT_EQ(client.text("Text_progress_num"), "100/100");
    for (int wish = 1; wish <= 5; wish++) {
        tap({"Panel_reword_", wish});
        EXPECT_TRUE(rewarded()) << wish;
    }
    tap("Button_mission");
    agree();
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(client.text("Text_buy"), g_getStrById(2106 /*已领取%s钻石*/, {1500}));
}

TEST_F(EventGames, ChoicesStandWhenThePlayerGoesOnBeforeTheAnswer) {
    enter({6002});
    client.answersAfter(2.5);
    for (int wish = 2; wish <= 5; wish++) {
        tap({"Panel_reword_", wish});
        tap("ListView_hero[1]");
        tap("Button_choose");
    }
    client.advance(3);
    for (int wish = 2; wish <= 5; wish++) EXPECT_TRUE(client.shows(Words{"Panel_item_", wish}.text)) << wish;

    client.answersAfter(0);
    enter({6004});
    client.answersAfter(2.5);
    tap("Panel_choose");
    tap("ListView_choose[0]");
    tap("Button_confirm");
    tap("ListView_draw[0]");
    client.advance(3);
    EXPECT_EQ(ActivityCache->EggData.jackpot.size(), 35u);
}

TEST_F(EventGames, ShardsTiersAndTheVisitAreClaimed) {
    client.role().give({{1077, 40}});
    client.role().did(practice::SeniorSummon, 30);
    client.role().did(practice::Recharged, 980);
    client.advance(1);
    enter({1033});
    for (const int piece : {1, 2}) {
        tap({"Panel_skin_get_", piece});
        rewarded();
    }
    EXPECT_FALSE(client.shows("Image_line_1"));
    EXPECT_TRUE(client.shows("Image_line_2") && client.shows("Image_skin_2"));
    tap("Button_convert");
    rewarded();
    EXPECT_EQ(client.text("Text_convert"), g_getStrById(2208 /*已兑换*/));

    enter({1045});
    tap("ListView_show[0]/Button_get");
    EXPECT_TRUE(rewarded());
    tap("Button_2");
    EXPECT_EQ(client.toasts(), g_getStrById(3165 /*完成上一阶的全部目标，并…*/, {2}));

    enter({1018});
    const int64_t shards = heldOf(6032516);
    tap("Panel_mission_3/Button_get");
    rewarded();
    tap("Button_core");
    rewarded();
    EXPECT_EQ(heldOf(6032516), shards + 50);
    EXPECT_EQ(client.text("Text_no_complete"), g_getStrById(846 /*已领取*/));
}

TEST_F(EventGames, TheAwakeningTrialGoesThroughItsBossesAndChapters) {
    enter({6001});
    tap("Panel_hard");
    tap("Button_challenge");
    EXPECT_EQ(client.toasts(), g_getStrById(1701 /*请先击败前面的首领*/));
    tap("Panel_nomel");
    for (int boss = 1; boss <= 3; boss++) {
        tap("Button_challenge");
        fight(FIGHT_TYPE_8000);
        ASSERT_TRUE(rewarded()) << boss;
    }
    tap("Button_challenge");
    EXPECT_TRUE(rewarded());
    EXPECT_EQ(client.text("Text_challenge"), g_getStrById(2212 /*已完成*/));
    const std::string boss = client.text("Text_hero_name");
    tap("Button_video");
    tap("ListView_video[1]/Button_look");
    EXPECT_EQ(client.text("UIFight/Text_foename"), boss);
    tap("Button_fight_close");
    EXPECT_TRUE(client.isOpen("UIActivityTitleTrial"));

    client.logInAnew().enterCity();
    enter({6001});
    EXPECT_EQ(TrainingCache->TrainingCacheData.bossindex, 4);
    client.skip(DAY).advance(3);
    EXPECT_EQ(TrainingCache->TrainingCacheData.chapterid, 2);
    client.skip(6 * DAY).advance(8);
    EXPECT_EQ(cityActivityBar()->getButtonByActui("UIActivityTitleTrial"), "");
}

TEST_F(EventGames, AServerThatNamesAnEndedChapterIsAskedSparingly) {
    MSG_ACTIVITY_EXTREMETRAINING_RESP late = TrainingCache->TrainingCacheData;
    for (ChapterInfo& entry : late.chapterlist)
        if (entry.chapterid == late.chapterid) entry.endimte = g_server_time - 1;
    client.world().answer(late);
    enter({6001});
    client.sent();
    client.advance(7);
    EXPECT_EQ(count("EXTREMETRAINING_REQ"), 1u);
}

TEST_F(EventGames, TheCrossServerTrialComesBackToTheBossThatWasFought) {
    enter({7002});
    tap("Button_challenge");
    tap("Panel_fighthero_2");
    tap("Button_challenge");
    fight(FIGHT_TYPE_10000);
    ASSERT_TRUE(client.isOpen("UIActivityTitleFightEnd"));
    g_closeDlgWithName("UIActivityTitleFightEnd");
    EXPECT_TRUE(client.advance(.5).shows("Panel_fighthero_2/Image_select"));
    EXPECT_EQ(client.text("Text_last_num"), "4");
    EXPECT_NE(client.text("Text_title").find(g_getStrById(2142 /*普通*/)), std::string::npos);
    tap("Panel_box_effect");
    EXPECT_TRUE(rewarded());

    const std::string score = client.text("Text_hurt_num");
    EXPECT_EQ(client.answer(MSG_ACTIVITY_TRIAL_RANK_RESP{.ranktype = 2}).text("Text_hurt_num"), score);
    for (const auto& [button, ranking] : {std::pair{"Button_bosshurt_rank", "UIActivityTitleFightHurt"},
                                          {"Button_rank_look", "UIActivityTitleFightRank"}}) {
        tap(button);
        EXPECT_EQ(client.text("Panel_player_my/Text_integral_num"), score);
        g_closeDlgWithName(ranking);
    }
    tap("Button_bosshurt_rank");
    tap("ListView_reward[1]/Button_data");
    EXPECT_GT(client.widget("ListView_atk").cells(), 0);
    for (const char* popup : {"UIFightData", "UIActivityTitleFightHurt"}) g_closeDlgWithName(popup);
    tap("Button_back");
    EXPECT_FALSE(client.answer(ActivityCache->trialData).isOpen("UIActivityTitleFighting"));
    ActivityCache->trialData.bosslist.resize(2);
    client.open("UIActivityTitleFighting").advance(.5);
    EXPECT_TRUE(client.shows("Panel_fighthero_1/Image_select")) << "not the one that is missing";
}

TEST_F(EventGames, ABattleThatWasLeftIsResumedByItsTab) {
    enter({7002});
    for (int screen = 0; screen < 3; screen++) tap("Button_challenge");
    g_manager->findMoreAny("UILine")->closeUI();
    client.advance(.6);
    EXPECT_TRUE(FightCache->find(FIGHT_TYPE_10000));
    if (!g_manager->findMoreAny("UILine")) enter({7002});
    EXPECT_TRUE(g_manager->findMoreAny("UILine"));
}

TEST_F(EventGames, ShowcaseBattlesPlayAndReturnToTheirPages) {
    for (const auto& [kind, button] : {std::pair{1033, "Button_video"}, {1040, "Button_play"}, {6004, "Button_look"}}) {
        enter({kind});
        tap(button);
        ASSERT_TRUE(client.advance(3).isOpen("UIFight")) << kind;
        tap("Button_fight_close");
        EXPECT_FALSE(client.isOpen("UIFight")) << kind;
        EXPECT_TRUE(client.shows(button)) << kind;
    }
}

TEST_F(EventGames, TheBarStaysAboveTheRoofsOnEveryScreen) {
    client.skipTo("fri 12:00").advance(2);  // 赛事 is there only on some days
    Node& bar = g_manager->find("UICityActivity")->root();
    for (const Size screen : {Size{720, 1280}, {720, 1600}, {960, 1280}}) {
        SCOPED_TRACE(std::to_string(screen.width) + " x " + std::to_string(screen.height));
        client.stage().setSize(screen);
        client.advance(.3);
        const auto roofOf = [](const char* house) {
            const Node& sign = g_manager->find("UICity")->root()[house];
            return sign.toStage({0, sign.size().height}).y;
        };
        const float tower = roofOf("Button_tower"), lower = roofOf("Button_research");
        constexpr float COUNTDOWN = 24;  // the lowest line of a cell, which few have
        constexpr float GLOW = 10;       // above the tower
        size_t shown = 0;
        // The timed entries are at the edge, where the houses are lower.
        for (const auto& [list, roof] :
             {std::pair{"ListView_activity", tower}, {"ListView_recharge", tower}, {"ListView_sys", lower}})
            for (const auto& cell : bar[list].children) {
                if (cell->opacity() == 0) continue;
                EXPECT_GE(cell->toStage({}).y + COUNTDOWN, roof - GLOW) << cell->name;
                shown++;
            }
        EXPECT_GE(shown, 7u);
        const Node& last = *bar["ListView_recharge"].children.back();
        EXPECT_EQ(client.tap("Button_retract_out").advance(.3).widget("ListView_activity").children[0]->opacity(), 1);
        EXPECT_EQ(last.opacity(), 1);
        for (const auto& cell : bar["ListView_activity"].children)
            // The sparse game's activities have no categories, so they need more room.
            if (screen.width > 720 && !Client::sparse) {
                EXPECT_GE(cell->toStage({}).y + COUNTDOWN, lower) << cell->name;
            }
        client.tap("Button_retract_in").advance(.3);
        EXPECT_TRUE(client.shows("Button_retract_out"));
    }
}

TEST(EggMachine, ASecondTapPaysNothingAndAnEqualPrizeIsNotTheGrandOne) {
    Client client;
    MSG_ACTIVITY_TWISTEDEGGINFO_RESP machine{
        .chooseitem = 1,
        .gridlist = {{.pos = 1, .itemid = 1003, .itemnum = 10}},
        .bigreward = {{.rtype = 1, .id = 1, .itemid = 1003, .itemnum = 10, .rounds = 1}}};
    machine.jackpot.resize(35, {.rtype = 0, .id = 0, .itemid = 1003, .itemnum = 10});
    client.answer(machine).open("UIActivityEgg").advance(.5).sent();
    EXPECT_FALSE(client.shows("ListView_draw[0]/Image_cover_over"));
    EXPECT_EQ(client.tap("ListView_draw[1]").tap("ListView_draw[2]").sent(),
              "MSG_ACTIVITY_TWISTEDEGGREWARD_REQ pos: 2");
}
