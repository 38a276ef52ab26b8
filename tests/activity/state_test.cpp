#include "activities.h"
#include "cache/TrainingCache.h"
#include "frame/game_user_default.h"

using namespace activity;

namespace {
struct Activities : testing::Test {
    Client client;

    Activities() {
        g_player.lv = 99;
        g_player.vipLv = 2;
    }

    bool dot(const Value& args) { return ActivityCache->reddotEachActRewards({.args = args}); }
};
}  // namespace

TEST_F(Activities, ChangedRecordsAreFetchedInOneRequest) {
    ActivityData rally = activityOf({1021, 1}, {step(1, 1007, {5}, 0)});
    publish(client, rally);
    client.open("UIActivityTitleRally");
    client.answer(MSG_ACTIVITY_NOTICECNANGE_RESP{.changelist = {{.gmid = 1, .activityid = 1001},
                                                                {.gmid = 0, .activityid = 6004},
                                                                {.gmid = 3, .activityid = 1002},
                                                                {.gmid = rally.gmid, .activityid = 1021}}});
    EXPECT_EQ(client.sent(), "MSG_ACTIVITY_TWISTEDEGGINFO_REQ\nMSG_ACTIVITY_GETDATA_REQ gmid: 1 gmid: 3 gmid: " +
                                 std::to_string(rally.gmid));
    client.answer(MSG_ACTIVITY_GETDATA_RESP{.returncode = 1019});
    EXPECT_EQ(ActivityCache->actlist.size(), 3u) << "a refusal takes none offline";

    rally.rule[0].progress = 3;
    client.answer(MSG_ACTIVITY_GETDATA_RESP{.list = {rally}}).advance(.05);
    EXPECT_EQ(client.text("ListView_rally[0]/Text_progress"), "(3/5)");
    EXPECT_EQ(client.sent(), "");
}

TEST_F(Activities, ADeletedOneKeepsItsRecordAndLosesItsDot) {
    const ActivityData rally = activityOf({1021, 1}, {step(1, 1007, {5}, 5)});
    publish(client, rally);
    EXPECT_TRUE(dot({{"outside", 2}}));
    client.answer(MSG_ACTIVITY_DELETE_RESP{.gmid = rally.gmid});
    EXPECT_FALSE(dot({{"outside", 2}}));
    EXPECT_FALSE(ActivityCache->getActAvailability(1021, 1));
    EXPECT_TRUE(ActivityCache->getGmdataByPicidAndActid(1021, 1));
    EXPECT_TRUE(ActivityCache->getPostableBy(2).empty());
}

TEST_F(Activities, OneThatTheServerDoesNotNameHasTheNameOfItsKind) {
    ActivityData rally = activityOf({1021, 1}, {});
    for (const std::string name : {"", "夏日集结"}) {
        rally.activityname = name;
        publish(client, rally);
        EXPECT_EQ(ActivityCache->record(rally.gmid)->activityname,
                  name.empty() ? ActivityCache->getActivityDesp(1021, 1)->s_Name : name);
    }
}

TEST_F(Activities, ASpecialOneIsReplacedByItsNextRunAndClosedByARefusal) {
    const auto run = [](int64_t gmid) {
        return MSG_ACTIVITY_OPENSUMMON_RESP{
            .sinfo = {.gmid = gmid, .activityid = 6005, .outside = 3, .status = 1, .picture = 1}, .free = 1};
    };
    client.answer(run(7)).answer(run(8));
    EXPECT_FALSE(ActivityCache->record(7) || ActivityCache->actIsOnline(7));
    EXPECT_EQ(ActivityCache->getPostableBy(3).size(), 1u);
    EXPECT_TRUE(dot({{"outside", 3}}));
    client.answer(MSG_ACTIVITY_OPENSUMMON_RESP{.returncode = 1019});
    EXPECT_TRUE(ActivityCache->getPostableBy(3).empty());
    EXPECT_EQ(ActivityCache->record(8)->sinfo->status, 2);
}

namespace {
struct UITestPage : UIBase, ActivityPage {
    UITestPage() { gmid = 5; }
    void onInit() override { ActivityCache->actOpenOrRemove(name(), true); }
    void backendUpdate() override {}
    void updateItem(const MSG_ACTIVITY_ONREWARD_RESP&) override {}
};
LAYOUT(UITestPage, "")
SCREEN(UITestPage)
}  // namespace

TEST_F(Activities, AQuietClaimIsLeftToItsPageWhileThatIsOpen) {
    const MSG_ACTIVITY_ONREWARD_RESP granted{.gmid = 5, .index = 1, .award = {{.configid = 8002, .count = 1}}};
    ActivityCache->notShowReward(5, 1);
    EXPECT_TRUE(client.answer(granted).isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    client.open("UITestPage");
    ActivityCache->notShowReward(5, 1);
    EXPECT_FALSE(client.answer(granted).isOpen("UIReward"));
    ActivityCache->notShowReward(5, 1);
    client.answer(MSG_ACTIVITY_ONREWARD_RESP{.returncode = 1603});
    EXPECT_TRUE(client.answer(granted).isOpen("UIReward"));
}

TEST_F(Activities, EachKindHasItsRuleForTheDot) {
    const auto onDay = [](int64_t day, Rule rule) {
        rule.subid = day;
        return rule;
    };
    const Rule ready = step(9, 1007, {1}, 1), open = step(8, 1007, {1}, 0);

    const struct {
        const char* what;
        ActivityId id;
        std::vector<Rule> rules;
        bool lit;
    } cases[] = {
        {"any claimable rule", {1021, 1}, {open, ready}, true},
        {"not behind a rule without conditions", {1021, 1}, {step(1, 1007, {}, 0), ready}, false},
        {"a carnival's later day", {1002, 1}, {onDay(2, ready)}, false},
        {"a carnival's free offer", {1002, 1}, {onDay(1, step(1, 1034, {100, 0, 0, 0, 1}, 0))}, true},
        {"level gifts that are gone", {1004, 1}, {step(1, 4004, {1, 0, 0, 5, 5}, 1)}, false},
        {"first recharge: not its recharge rule", {1011, 1}, {step(1, 1033, {6}, 6)}, false},
        {"the first two rules of a visit", {1018, 1}, {ready, ready}, false},
        {"its third", {1018, 1}, {open, open, ready}, true},
        {"a free gift among offers", {1025, 1}, {step(1, 1002, {1}, 0)}, true},
        {"the store's gifts by their first rule", {1026, 1}, {step(1, 1035, {1}, 0), step(2, 1002, {1}, 0, 1)}, false},
        {"a pass's levels", {1029, 1}, {step(1, 1040, {1, 0, 0}, 1)}, false},
        {"a week card", {1046, 1}, {ready}, false},
        {"a fund's paid line, not bought", {1049, 1}, {step(1, 1035, {1}, 0), step(2, 1, {1}, 1, 1)}, false},
        {"bought", {1049, 1}, {step(1, 1035, {1}, 1), step(2, 1, {1}, 1, 1)}, true},
        {"a lifetime card above the VIP level", {1052, 1}, {step(1, 4012, {3}, 0), step(2, 1002, {1}, 0)}, false},
        {"within it", {1052, 1}, {step(1, 4012, {2}, 0), step(2, 1002, {1}, 0)}, true},
        {"a VIP gate is nothing to claim", {1054, 1}, {step(1, 4012, {2}, 2)}, false},
    };

    for (const auto& [what, id, rules, lit] : cases) {
        publish(client, activityOf(id, rules));
        EXPECT_EQ(dot({{"gmid", activityOf(id).gmid}}), lit) << what;
    }
}

TEST_F(Activities, SomeDotsLastUntilThePageIsSeen) {
    ActivityData chosen = activityOf({1055, 1});
    publish(client, chosen);
    EXPECT_TRUE(dot({{"gmid", chosen.gmid}}));
    GameUserDefault::setString(Words{"UIActivityTitlePrivate_Button_crossing10551_", g_player.id}.text,
                               Words{"false_", chosen.endtime}.text);
    EXPECT_FALSE(dot({{"gmid", chosen.gmid}}));
    chosen.endtime++;
    publish(client, chosen);
    EXPECT_TRUE(dot({{"gmid", chosen.gmid}})) << "a new run";

    ActivityData linked = activityOf({1051, 1}, {step(1, 1035, {1}, 0), step(2, 1035, {1, 0, 0, 0, 0, 0, 1}, 0)});
    publish(client, linked);
    EXPECT_FALSE(dot({{"gmid", linked.gmid}}));
    linked.rule[0].progress = 1;
    publish(client, linked);
    EXPECT_TRUE(dot({{"gmid", linked.gmid}})) << "one more is unlocked";

    ActivityData exchange = activityOf({1007, 1}, {step(1, 1023, {1}, 0)});
    exchange.rule[0].cost = {{.configid = 80031, .count = 5}};
    g_player.active_money = {1};
    publish(client, exchange);
    EXPECT_FALSE(dot({{"gmid", exchange.gmid}}));
    setServerTime(exchange.endtime + 1);  // the device's clock stays behind
    EXPECT_TRUE(dot({{"gmid", exchange.gmid}}));
    client.open("UIActivityTitleHang").tap("Button_exchange");
    EXPECT_FALSE(dot({{"gmid", exchange.gmid}}));
}

TEST_F(Activities, TheStoresFollowTheirAnswers) {
    client.answer(turntable::MSG_TURNTABLE_GETINFO_RESP{.tablelist = {{.ttype = 1}, {.ttype = 2, .boxmark = 2}}});
    client.answer(turntable::MSG_TURNTABLE_RURN_RESP{.ttype = 2, .table = {.boxscore = 300}});
    const auto box = [](int kind, int index, int score) { return ActivityCache->reddotLuckyStage(kind, index, score); };
    EXPECT_TRUE(box(2, 1, 300));
    EXPECT_FALSE(box(2, 1, 301) || box(2, 2, 300) || box(1, 1, 300));

    client.answer(MSG_ACTIVITY_TWISTEDEGGNEXT_RESP{.chooseitem = 7, .rounds = 2});
    EXPECT_EQ(std::pair(ActivityCache->EggData.chooseitem, ActivityCache->EggData.rounds), std::pair(0L, 2L));

    client.answer(MSG_ACTIVITY_EXTREMETRAINING_RESP{
        .chapterid = 2,
        .bossindex = 3,
        .chapterlist = {{.chapterid = 1, .bossindex = 1, .endimte = 100},
                        {.chapterid = 2, .bossindex = 1, .endimte = 200, .logs = {{.name = "晨羽"}}}}});
    EXPECT_EQ(TrainingCache->getEndTime(), 200);
    EXPECT_EQ(TrainingCache->getEndTimeByChapterId(1), 100);
    EXPECT_EQ(TrainingCache->getReport(1).size(), 1u);
    client.answer(MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP{.chapterid = 2, .bossindex = 0});
    EXPECT_NE(TrainingCache->bossName(), "") << "its battle may still be running";
    client.answer(MSG_ACTIVITY_EXTREMETRAINING_RESP{.returncode = 1019});
    EXPECT_TRUE(TrainingCache->getReport(1).empty());
    EXPECT_EQ(TrainingCache->getEndTime(), 200);
}
