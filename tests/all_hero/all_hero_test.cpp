#include "practice/rules/all_hero.h"

#include "../fight/as_edited.h"
#include "app/all_hero/tier_ladder.h"
#include "cache/ActivityCache.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/player.h"
#include "client.h"
#include "practice/calendar.h"
#include "practice/rules/vip.h"
#include "tables/hero.h"

using namespace competition;

namespace {
class AllHero : public testing::Test {
protected:
    Client client;

    void enter(int64_t score) {
        practice::allHeroSeason(client.skipTo("12:00").logInVeteran().session()).score = score;
        comeBack();
    }

    void comeBack() {
        client.logInAnew().enterCity().advance(1);
        for (const auto layer : {DlgManager::_window, DlgManager::_border, DlgManager::_tips})  // other modes' notices
            g_manager->cleanUp(layer);
        cityActivityBar()->zoomChargeArea(true);
        client.advance(.3).tap(cityActivityBar()->getButtonByActui("UIAllHeroFight")).advance(.5);
    }

    practice::AllHeroSeason& season() { return practice::allHeroSeason(client.session()); }
    static std::string onTier(int tier, const char* widget) { return Words{"Panel_tier_", tier, "/", widget}.text; }
    Client& tapFight() { return client.tap(onTier(int(CompetitionCache->getMyRank()), "Button_fight")); }

    void match() {
        tapFight().advance(4);
        ASSERT_TRUE(client.isOpen("UIAllHeroFightNow"));
    }

    void waitForResult() {
        for (int second = 0; second < 900 && !client.isOpen("UIAllHeroWin"); second++) client.skip(5).advance(1);
        ASSERT_TRUE(client.isOpen("UIAllHeroWin"));
    }

    int challengesSent() {
        const std::string sent = client.sent();
        int count = 0;
        for (size_t at = 0; (at = sent.find("COMPETITION_CHALLENGE_REQ", at)) != sent.npos; at++) count++;
        return count;
    }
};
}  // namespace

TEST(AllHeroTiers, FollowTheScore) {
    Client client;
    for (const auto& [score, tier] : {std::pair{0, 1}, {1799, 1}, {1800, 2}, {5999, 8}, {100000, 9}, {-1, 9}})
        EXPECT_EQ(tierOfScore(score), tier) << score;
    for (const auto& [score, percent] : {std::pair{900, 0}, {2100, 10}, {3000, 20}, {4500, 50}, {7000, 100}})
        EXPECT_DOUBLE_EQ(tierBarPercent(score), percent) << score;
}

TEST(AllHeroTiers, HeroesAreBuiltAsThePoolShowsThem) {
    Client client;
    client.logInVeteran().advance(.5);
    for (const TAB_NationalArena& tier : g_tabSrc<TAB_NationalArena>()) {
        const int64_t score = tier.u_RankLv[0];
        send(MSG_COMPETITION_HERO_REQ{.heroid = 11512, .score = score});
        client.advance(.1);
        const hero::Hero shown = CompetitionCache->getHero(11512, score), &built = CompetitionCache->lookHeroData;
        EXPECT_EQ(std::pair(built.lv, built.star), std::pair(shown.lv, shown.star)) << tier.id;
    }
}

TEST_F(AllHero, TheLadderOpensWhereThePlayerStands) {
    enter(3350);
    const Node& fight = client.widget(onTier(int(CompetitionCache->getMyRank()), "Button_fight"));
    EXPECT_TRUE(client.widget("ListView_tower").covers(fight.centre()));
}

TEST_F(AllHero, ATeamIsSetAndWinsTheNextTier) {
    client.logInVeteran();
    season() = {.score = 1790, .losses = 3};
    comeBack();
    EXPECT_FALSE(g_manager->find("UIMainHome")->root().visible());
    EXPECT_TRUE(client.shows("Panel_buff"));
    client.toasts();
    EXPECT_EQ(tapFight().toasts(), g_getStrById(2841 /*请先编排阵容*/));
    client.tap("Button_3").advance(.5);
    client.tap("ListView_commodity[0]").advance(.5);
    EXPECT_EQ(client.text("Text_hero_name"), g_tab<TAB_Hero>(54506)->s_Name);
    g_manager->cleanUp(DlgManager::_border);

    client.tap("Button_2").advance(1).tap("Button_battle").tap("Button_challenge").advance(.5);
    comeBack();
    EXPECT_GT(CompetitionCache->def_line[0].power, 0);
    tapFight().advance(1);
    EXPECT_FALSE(client.advance(1.5).shows("Image_success"));
    client.advance(1.5).tap("Button_again").advance(4).tap("Button_again").advance(4).tap("Button_again").advance(.5);
    EXPECT_EQ(client.text("Text_last_0"), "0");
    client.tap("Button_challenge").advance(2).tap("Button_skip").advance(1);
    ASSERT_TRUE(client.shows("Panel_two"));
    EXPECT_TRUE(client.shows(onTier(1, "Button_fight")));
    client.tap("Button_sure").advance(7);
    EXPECT_TRUE(client.shows(onTier(2, "Button_fight")));
    EXPECT_FALSE(client.shows("Panel_buff"));
    EXPECT_EQ(client.text("Text_last_num_1"), "9");
    EXPECT_EQ(CompetitionCache->def_line[0].heroid[1] % 10000, 2);

    const int64_t diamonds = g_player.diamond;
    client.tap(onTier(2, "Panel_box_effect")).advance(1);
    EXPECT_EQ(g_player.diamond, diamonds + 60);
    g_closeDlgWithName("UIReward");
    EXPECT_TRUE(client.tap(onTier(2, "Button_box")).isOpen("UIRewardBox"));
    g_closeDlgWithName("UIRewardBox");
    EXPECT_TRUE(client.widget("Button_reward").dot().on);
    client.tap("Button_reward").advance(.5);
    client.tap("ListView_chapter_reward[0]/Button_get").advance(1);
    EXPECT_TRUE(client.shows("ListView_chapter_reward[0]/Image_ready_reward"));
    EXPECT_FALSE(client.widget("Button_reward").dot().on);
}

TEST_F(AllHero, WhoTapsAResultAwayLooksForNoFurtherRival) {
    client.logInVeteran();
    season() = {.score = 1790};
    comeBack();
    client.tap("Button_2").advance(1).tap("Button_battle").tap("Button_challenge").advance(.5);
    comeBack();
    const Point below = client.widget(onTier(1, "Button_fight")).centre();
    client.openSample("UIAllHeroWin").advance(1);
    for (int taps = 0; taps < 9; taps++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, below);
        client.advance(.35);
    }
    EXPECT_FALSE(client.isOpen("UIAllHeroWin") || client.isOpen("UIAllHeroFightLoading"));
}

TEST_F(AllHero, TheNextBoxOpensWithoutWaitingForTheFirst) {
    enter(4900);
    client.answersAfter(2).tap(onTier(7, "Panel_box_effect")).advance(.5).tap(onTier(6, "Panel_box_effect")).advance(3);
    for (const int tier : {6, 7}) EXPECT_TRUE(g_isFinishByIndex(CompetitionCache->scoremark, tier)) << tier;
}

TEST_F(AllHero, ASeriesStartsByItselfEndsUnwatchedAndIsReplayed) {
    enter(4900);
    client.tap("Button_2").advance(1).tap("Button_change_3").tap("Button_battle").tap("Button_challenge").advance(.5);
    comeBack();
    match();
    client.sent();
    client.tap("Button_change").advance(31);  // the scene plays what the hidden screen has asked for
    ASSERT_TRUE(FightCache->find(FIGHT_TYPE_10002));
    EXPECT_EQ(challengesSent(), 1);
    client.tap("Button_btn_func6").advance(.5);
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_10002) || client.isOpen("UIAllHeroFightNow"));
    waitForResult();
    EXPECT_FALSE(client.isOpen("UIFight"));
    EXPECT_FALSE(CompetitionCache->hasRival()) << "he has been fought";
    EXPECT_EQ(client.text("Text_exp_num"), g_getBigNumString(season().score) + "/5,399");

    const size_t battles = CompetitionCache->battleids.size() + 1;
    client.tap("Button_sure");
    comeBack();
    client.tap("Button_1").advance(.5);
    client.tap("ListView_list[0]/Button_data").advance(.5);
    EXPECT_EQ(size_t(client.widget("ListView_list").cells()), battles);
    EXPECT_TRUE(client.tap("ListView_list[0]/Panel_hero_line_2").advance(.5).isOpen("UIAllHeroMessage"));
    g_closeDlgWithName("UIAllHeroMessage");
    EXPECT_TRUE(client.tap("ListView_list[1]/Button_round").advance(.5).isOpen("UIFight"));
}

TEST_F(AllHero, TheTeamsFightAsTheyStandInTheEditorAlsoWhenTheMatchBeginsByItself) {
    enter(4900);
    client.tap("Button_2").advance(1).tap("Button_change_3").tap("Button_battle").tap("Button_challenge").advance(.5);
    comeBack();
    for (const bool byHand : {true, false}) {
        match();
        if (HasFatalFailure()) return;
        client.tap("Button_change").advance(.5);
        EXPECT_EQ(client.text("Text_challenge").substr(0, 7), "挑战 ");
        if (byHand) {
            fightAsEdited(client, FIGHT_TYPE_10002);
        } else {
            editByTaps(client, FIGHT_TYPE_10002);
            if (HasFatalFailure()) return;
            const LineupShown shown = lineupIn(*FightScene::of(FIGHT_TYPE_10002));
            fought.reset();
            client.tap("Button_formation");
            g_openDlgWithName("UITipsHelp", DlgManager::_window, sampleOf("UITipsHelp"));
            client.advance(40);
            ASSERT_TRUE(fought);
            EXPECT_FALSE(client.isOpen("UILineArray")) << "it would lie over the battle";
            EXPECT_FALSE(g_manager->find("UITipsHelp")->root().visible()) << "likewise, but it comes back";
            EXPECT_EQ(*fought, shown);
        }
        g_closeMoreDlgWithName("UILine", FIGHT_TYPE_10002);
        waitForResult();
        client.tap("Button_sure");
        comeBack();
    }
}

TEST_F(AllHero, ATeamThatIsEditedOverALostLineStillMeetsItsOwnRivals) {
    enter(4900);
    client.tap("Button_2").advance(1).tap("Button_change_3").tap("Button_battle").tap("Button_challenge").advance(.5);
    comeBack();
    match();
    client.tap("Button_change").advance(.5).tap("Button_change_2").advance(.1);
    editByTaps(client, FIGHT_TYPE_10002);
    if (HasFatalFailure()) return;
    const FightScene* scene = FightScene::of(FIGHT_TYPE_10002);
    const LineupShown edited = lineupIn(*scene);
    const std::vector<battle::WarriorInfo> rivals = scene->foes.warriors;
    client.breakLine();
    send(MSG_COMPETITION_HERO_REQ{.heroid = 11512, .score = 4900});
    client.advance(8);
    scene = FightScene::of(FIGHT_TYPE_10002);
    ASSERT_TRUE(scene);
    EXPECT_EQ(scene->draft.page(), 1u);
    EXPECT_EQ(lineupIn(*scene), edited);
    ASSERT_EQ(scene->foes.warriors.size(), rivals.size());
    for (size_t i = 0; i < rivals.size(); i++) EXPECT_EQ(scene->foes.warriors[i].configid, rivals[i].configid) << i;
}

TEST_F(AllHero, WhoComesBackBeforeTheAnswerFindsTheTeamsThatHeHasSaved) {
    enter(4900);
    client.tap("Button_2").advance(1);
    for (const char* team : {"Button_change_1", "Button_change_2", "Button_change_3"})
        client.tap(team).tap("Button_battle");
    const LineupShown saved = lineupIn(*FightScene::of(FIGHT_TYPE_10002));
    client.answersAfter(2).tap("UILine/Button_challenge").advance(.2);
    FightScene::of(FIGHT_TYPE_10002)->leave();
    client.advance(.2).tap("Button_2").advance(.5).tap("Button_change_3");
    EXPECT_EQ(lineupIn(*FightScene::of(FIGHT_TYPE_10002)), saved);
    EXPECT_EQ(client.text("Image_myline/Text_fight_num"), "???") << "only the server knows it";
    client.advance(3);
    EXPECT_EQ(lineupIn(*FightScene::of(FIGHT_TYPE_10002)), saved);
    EXPECT_NE(client.text("Image_myline/Text_fight_num"), "???");
}

TEST_F(AllHero, WhoFightsWithAnEmptyTeamIsAskedFirst) {
    enter(4900);
    tapFight().advance(.5);
    EXPECT_EQ(client.text("Text_tips").substr(0, 9), "第三队");
    client.tap("Button_Close").advance(1);
    EXPECT_TRUE(isSceneOpen(FIGHT_TYPE_10002));
    comeBack();
    tapFight().advance(.5).tap("Button_Sure").advance(4);
    EXPECT_TRUE(client.isOpen("UIAllHeroFightNow"));
}

TEST_F(AllHero, AMatchIsChallengedOnceAndRefusalsLeaveAWayOut) {
    enter(3350);
    client.world().answer(MSG_COMPETITION_CHALLENGE_RESP{.returncode = 1601});
    match();
    EXPECT_FALSE(client.widget("Panel_button")["Button_back"].visible());
    client.sent();
    client.tap("Button_challenge").advance(35);
    EXPECT_EQ(challengesSent(), 1);
    client.tap("Panel_button/Button_back");
    tapFight().advance(.5);  // the match still exists, but its countdown is over
    EXPECT_EQ(challengesSent(), 1);
    client.world().answer(MSG_COMPETITION_MATCHING_RESP{.returncode = 1601});
    client.tap("Button_again").advance(.5);
    EXPECT_FALSE(client.isOpen("UIAllHeroFightLoading"));
}

TEST_F(AllHero, ARivalWhoIsBeingFoughtIsOfferedNoMore) {
    enter(3350);
    match();
    client.answersAfter(2).tap("Button_challenge").advance(.5).tap("Button_change").advance(3);
    ASSERT_TRUE(isSceneOpen(FIGHT_TYPE_10002));
    EXPECT_TRUE(FightScene::of(FIGHT_TYPE_10002)->battle) << "an editor would cover the battle";
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_10002);
    waitForResult();
    client.tap("Button_sure");

    comeBack();
    match();
    client.tap("Button_change").advance(.5).answersAfter(2).tap("UILine/Button_challenge").advance(.2);
    client.tap("UILine/Button_back").advance(.5);
    EXPECT_FALSE(tapFight().advance(.5).isOpen("UIAllHeroFightNow"));
}

TEST_F(AllHero, APurchaseGivesAChallengeAndCountsAsNoFight) {
    enter(3350);
    practice::addVipCount(client.session(), 30020, 10);
    const int64_t diamonds = g_player.diamond;
    client.advance(.1);
    tapFight().advance(.5).tap("Button_Sure").advance(4);
    EXPECT_TRUE(client.isOpen("UIAllHeroFightNow"));
    EXPECT_EQ(g_player.diamond, diamonds - 50);
    EXPECT_EQ(client.text("Text_last_num_1") + client.text("Text_last_num_2"), "14");
    EXPECT_FALSE(ActivityCache->allHeroBox());

    client.tap("Button_challenge").advance(2).tap("Button_skip").advance(1);
    practice::addVipCount(client.session(), 30020, 1);  // now fewer than 0 challenges are left
    client.advance(.1).tap("Button_next").advance(.5);
    EXPECT_TRUE(client.isOpen("UISureAgain"));
    EXPECT_FALSE(client.isOpen("UIAllHeroFightLoading"));
}

TEST_F(AllHero, AnAttackMovesTheScoreAndTheHallAndRewardsFollowIt) {
    enter(3350);
    client.toasts();
    practice::attackInAllHeroArena(client.session());
    EXPECT_EQ(client.advance(.1).toasts(), g_getStrById(2873 /*你的阵容受到了挑战，积分…*/));
    EXPECT_NE(client.text("Text_num"), "3350");
    EXPECT_TRUE(client.widget("Button_1").dot().on);
    client.tap("Button_1").advance(.5);
    EXPECT_EQ(client.text("ListView_list[0]/Text_success"),
              g_getStrById(season().score > 3350 ? 924 /*防守胜利*/ : 925 /*防守失败*/));
    EXPECT_FALSE(client.widget("Button_1").dot().on);
    g_closeDlgWithName("UIAllHeroVideo");

    client.tap(onTier(4, "Button_enemy")).advance(.5);
    EXPECT_EQ(client.text("Text_num_2"), "3000~3599");
    g_closeDlgWithName("UIAllHeroLevel");
    client.tap("Button_4").advance(.5);
    EXPECT_EQ(client.widget("Panel_first_reward")["ListView_first"].cells(), 8);
    EXPECT_EQ(client.tap("Button_last").text("Text_num_1"), "21%~30%");

    season().score = 2990;
    client.sent();
    client.answer(MSG_COMPETITION_SCORECHANGE_RESP{.score = 2990, .oldscore = 3040}).advance(3);
    EXPECT_NE(client.sent().find("MSG_COMPETITION_INFO_REQ"), std::string::npos) << "another tier has other heroes";
    EXPECT_TRUE(client.shows(onTier(3, "Button_fight")));
}

TEST_F(AllHero, ADrawnSeriesIsRecordedAsItWasDecided) {
    enter(3350);  // two teams
    for (int attack = 0; attack < 12; attack++) practice::attackInAllHeroArena(client.session());
    client.advance(.1).tap("Button_1").advance(.5);
    const auto& series = CompetitionCache->fightlog;
    ASSERT_EQ(series.size(), 12u);
    int drawn = 0;
    for (size_t i = 0; i < series.size(); i++) {
        const auto& battles = CompetitionCache->groudFightlog[series[i].group];
        drawn += battles.size() == 2 && battles[0].result != battles[1].result;
        const bool won = series[i].def.score > series[i].def.oldscore;
        EXPECT_EQ(client.text(Words{"ListView_list[", i, "]/Text_success"}.text),
                  g_getStrById(won ? 924 /*防守胜利*/ : 925 /*防守失败*/))
            << i;
        int64_t power = 0;
        for (const WarRecord& battle : battles) power += battle.def.power;
        EXPECT_EQ(client.text(Words{"ListView_list[", i, "]/Panel_line_show/Text_power_number"}.text),
                  std::to_string(power));
    }
    EXPECT_GT(drawn, 0);
}

TEST_F(AllHero, DaysAndSeasonsEnd) {
    enter(3350);
    match();
    client.tap("Button_challenge").advance(2).tap("Button_skip").advance(1).tap("Button_sure");
    client.skipTo("00:01").advance(3);
    EXPECT_EQ(CompetitionCache->count, 10);
    EXPECT_EQ(CompetitionCache->fightcount, 0);

    client.skip(CompetitionCache->endimte - g_server_time + 60);
    comeBack();
    client.toasts();
    EXPECT_EQ(tapFight().toasts(), g_getStrById(1841 /*活动已结束*/));
    EXPECT_FALSE(ActivityCache->allHero());
    const auto& mails = MailCache->allInfo;
    EXPECT_EQ(std::count_if(mails.begin(), mails.end(), [](auto& mail) { return mail->configid == 4501; }), 1);
    EXPECT_FALSE(CompetitionCache->getActAllHeroOutView());
    CompetitionCache->sinfo.delayday = 0;
    EXPECT_TRUE(CompetitionCache->getActAllHeroOutView());
    EXPECT_FALSE(CompetitionCache->getActAllHeroOutView());

    client.skip(2 * DAY);
    comeBack();
    EXPECT_EQ(client.text("Text_num"), "1200");
}
