#include "cache/ActivityCache.h"
#include "practice/activity.h"
#include "practice_player.h"
#include "tables/common.h"

using namespace activity;

// The page of the fund counts down to the end of the season.
TEST_F(Practice, TheSeasonsFundEndsWithTheSeason) {
    Gamer gamer;
    for (int day = 0; day < 42; day++, gamer.now += DAY) {
        gamer.step();
        const auto fund = practice::runningActivity(gamer.session(), activities::SeasonFund);
        ASSERT_TRUE(fund);
        EXPECT_EQ(fund->end, practice::seasonOf(gamer.world, gamer.session().serverid).end) << "day " << day;
    }
}

TEST_F(Practice, ActivitiesPayEachRuleOnceAndOnlyWhenItIsDue) {
    Gamer gamer;
    gamer.role().give({{8002, 1000}});
    const auto claim = [&](int64_t kind, int64_t index, int64_t count = 1) {
        const int64_t gmid = kind * 100 + 1;
        return gamer
            .ask<MSG_ACTIVITY_ONREWARD_RESP>(MSG_ACTIVITY_ONREWARD_REQ{.gmid = gmid, .index = index, .count = count})
            .returncode;
    };
    EXPECT_EQ(claim(1001, 1, 2), practice::ERR_INVALID_REQUEST);
    EXPECT_EQ(claim(1001, 1), 0);
    EXPECT_EQ(claim(1001, 1), practice::ERR_CLAIMED);
    EXPECT_EQ(claim(1001, 2), practice::ERR_NOT_REACHED);
    EXPECT_EQ(claim(1002, 16), practice::ERR_NOT_REACHED) << "the free offer of the second day";
    EXPECT_EQ(claim(1002, 9), practice::ERR_VIP_LEVEL);
    EXPECT_EQ(claim(1007, 2, 4), practice::ERR_SOLD_OUT);
    EXPECT_NE(claim(1007, 1), 0) << "60 tokens of 600";
    EXPECT_EQ(claim(1031, 1), 0);
    EXPECT_EQ(claim(1031, 1), practice::ERR_NOT_REACHED) << "without a recharge";
    gamer.now += 8 * DAY;
    EXPECT_EQ(claim(1002, 7), practice::ERR_ACTIVITY_OVER);
    EXPECT_EQ(claim(1001, 2), 0);
    EXPECT_EQ(claim(1001, 3), practice::ERR_NOT_REACHED) << "days without a login do not count";
}

TEST_F(Practice, RechargesAreRewardedInFullOnWhicheverDayTheyBegin) {
    Gamer gamer;
    const auto claim = [&](int64_t kind, int64_t index) {
        const int64_t gmid = practice::runningActivity(gamer.session(), kind)->gmid;
        return gamer.ask<MSG_ACTIVITY_ONREWARD_RESP>(MSG_ACTIVITY_ONREWARD_REQ{.gmid = gmid, .index = index})
            .returncode;
    };
    gamer.now += 19 * DAY;
    for (int offer = 0; offer < 2; offer++) {
        EXPECT_EQ(claim(activities::RechargeReturn, 2), practice::ERR_NOT_REACHED);
        for (int day = 1; day <= 10; day++, gamer.now += DAY) {
            gamer.role().did(practice::Recharged, 300);
            EXPECT_EQ(claim(activities::RechargeReturn, day + 1), 0) << "day " << day;
        }
        for (int step = 1; step <= 5; step++) EXPECT_EQ(claim(activities::RechargeDays, step), 0) << "step " << step;
        gamer.now += DAY;
    }
}

TEST_F(Practice, EveryActivityHasAPageAndRealRewards) {
    for (const practice::ActivityPlan& plan : practice::activityPlans()) {
        SCOPED_TRACE(plan.data.activityname);
        EXPECT_TRUE(ActivityState::getActivityDesp(plan.data.activityid, plan.data.picture));
        for (const auto* rules : {&plan.data.rule, &plan.data.rank})
            for (const Rule& rule : *rules)
                for (const auto* lines : {&rule.award, &rule.cost})
                    for (const ActivityReward& line : *lines)
                        EXPECT_TRUE(g_tab<TAB_Item>(line.configid)) << line.configid;
    }
}

TEST_F(Practice, TheEggMachineBeginsNoPassWithoutAGrandPrize) {
    Gamer gamer;
    gamer.role().give({{1074, 300}});
    const auto machine = gamer.ask<MSG_ACTIVITY_TWISTEDEGGINFO_RESP>(MSG_ACTIVITY_TWISTEDEGGINFO_REQ{});
    for (const EggReward& grand : machine.bigreward) {
        gamer.ask<MSG_ACTIVITY_TWISTEDEGGCHOOSE_RESP>(MSG_ACTIVITY_TWISTEDEGGCHOOSE_REQ{.chooseitem = grand.id});
        for (int64_t slot = 1, out = 0; slot <= 35 && !out; slot++)
            out = gamer.ask<MSG_ACTIVITY_TWISTEDEGGREWARD_RESP>(MSG_ACTIVITY_TWISTEDEGGREWARD_REQ{.pos = slot})
                      .getbigreward;
        const auto next = gamer.ask<MSG_ACTIVITY_TWISTEDEGGNEXT_RESP>(MSG_ACTIVITY_TWISTEDEGGNEXT_REQ{});
        EXPECT_EQ(next.returncode, &grand == &machine.bigreward.back() ? practice::ERR_CLAIMED : 0);
    }
}
