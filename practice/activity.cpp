#include "practice/activity.h"

#include "frame/time.h"
#include "tables/player.h"

using namespace activity;

namespace practice {
namespace {
constexpr int64_t RUNS_APART = 1'000'000, MOST_RUNS = 4000;  // a gmid has 32 bits
constexpr int64_t FOR_EVER = 3650;

struct Activities {
    int64_t firstDay = 0;                 // a time on the role's first day: all days count from it
    std::map<int64_t, ActivityRun> runs;  // by the gmid of the plan
    KEEP(firstDay, runs)
};

const Kept<Activities> activities("activities");

struct Told {
    bool known = false;
    std::map<int64_t, size_t> records;  // by gmid: a hash of the record that the client has
};

int64_t midnight(const Date& first, int64_t daysLater) {
    return g_getAppointTimestamp(0, 0, int(24 * daysLater), first.day, first.month, first.year);
}

ActivityBaseInfo entryOf(const Activity& act) {
    const ActivityData& data = act.plan.data;
    return {.gmid = data.activityid < activities::FIRST_SPECIAL ? act.gmid : 0,
            .activityid = data.activityid,
            .outside = data.outside,
            .inside = data.inside,
            .activityname = data.activityname};
}

size_t digestOf(const Activity& act) {
    const ActivityData record = act.record();
    return std::hash<std::string>()(packing::pack(record) + packing::pack(act.run()));
}

void beginDay(const Activity& act) {
    ActivityRun& run = act.run();
    run.sinceLogin = act.openday - std::exchange(run.lastLogin, act.openday);
    run.logins++;
    int place = 0;
    for (const Rule& rule : act.plan.data.rule)
        if (act.plan.file["rule"][place++]["daily"].toBool() || act.plan.file["daily"].toBool())
            run.steps.erase(rule.index);
    if (const auto& newDay = kindOf(act.plan).newDay) newDay(act);
}

Activity withGmid(Session& session, int64_t gmid) {
    for (const Activity& act : runningActivities(session))
        if (act.gmid == gmid) return act;
    refuse(ERR_ACTIVITY_OVER);
}
}  // namespace

std::vector<Activity> runningActivities(Session& session) {
    int64_t& firstDay = activities(session).firstDay;
    if (!firstDay) firstDay = session.now();
    const Date first = g_FormatUnixTime2Date(firstDay);
    const int64_t today = daysBetween(firstDay, session.now());
    const int64_t season = seasonOf(session.world, session.serverid).day - 1 - today;  // day of the season on firstDay
    std::map<int64_t, int64_t> midnights;  // cached, because most activities share them
    const auto at = [&](int64_t day) {
        return midnights.count(day) ? midnights[day] : midnights[day] = midnight(first, day);
    };

    std::vector<Activity> running;
    for (const ActivityPlan& plan : activityPlans()) {
        const int64_t weekday = plan.file["weekday"].toInt(), every = plan.file["every"].toInt();
        const int64_t days = plan.file["days"].toInt(FOR_EVER);
        const int64_t opens = plan.file["season"].toBool() ? -((season % SEASON_DAYS + SEASON_DAYS) % SEASON_DAYS)
                              : weekday                    ? -((first.weekday - weekday + 7) % 7)
                                                           : plan.file["first"].toInt(1) - 1;
        if (today < opens) continue;
        const int64_t number = every > 0 ? (today - opens) / every : 0, begun = opens + number * every;
        if (today >= begun + days + plan.data.delayday) continue;
        running.push_back({session, plan, plan.data.gmid + number % MOST_RUNS * RUNS_APART, at(begun), at(begun + days),
                           today - begun + 1});
        if (running.back().run().lastLogin != running.back().openday) beginDay(running.back());
    }
    return running;
}

std::optional<Activity> runningActivity(Session& session, int64_t activityid, int64_t picture) {
    for (const Activity& act : runningActivities(session))
        if (act.plan.data.activityid == activityid && (!picture || act.plan.data.picture == picture)) return act;
    return std::nullopt;
}

ActivityRun& Activity::run() const {
    ActivityRun& kept = activities(session).runs[plan.data.gmid];
    if (kept.gmid != gmid) kept = {gmid};
    return kept;
}

ActivityRecord Activity::record() const {
    ActivityRecord record{plan.data};
    record.gmid = gmid;
    record.starttime = start;
    record.endtime = end;
    record.openday = openday;
    const auto& steps = run().steps;
    for (Rule& rule : record.rule) {
        rule.gmid = gmid;
        rule.progress = usualProgress(*this, rule);
        if (const auto step = steps.find(rule.index); step != steps.end()) rule.rewardstatus = step->second.status;
        if (rule.ruletype == CHARGE_1001 && rule.award.empty()) rule.rewardstatus = 1;  // nothing to claim
        if (rule.ruletype == SEVENDAY_1034 && rule.condition.size() >= offer::TAKEN)
            rule.condition[offer::TAKEN - 1] = std::exchange(rule.progress, 0);
    }
    if (const auto& show = kindOf(plan).show) show(*this, record);
    return record;
}

SpecialActivityInfo Activity::sinfo() const {
    const ActivityData& data = plan.data;
    return {.gmid = gmid,
            .activityid = data.activityid,
            .outside = data.outside,
            .inside = data.inside,
            .activityname = data.activityname,
            .starttime = start,
            .endimte = end,
            .status = 1,
            .picture = data.picture,
            .delayday = data.delayday,
            .des = data.des,
            .effectid = plan.file["effectid"].toInt()};
}

std::vector<item::Award> Activity::claimUsually(const Rule& rule, int64_t count) const {
    ActivityStep& done = step(rule.index);
    const auto sell = [&](const Amounts& price, int64_t limit) {
        require(count > 0 && done.progress + counted(count) <= limit, ERR_SOLD_OUT);  // 0: no more can be chosen
        session.pay(times(price, count));
        done.progress += count;
        done.status = done.progress >= limit;
    };
    require(rule.subid <= openday || !plan.file["byDays"].toBool(), ERR_NOT_REACHED);
    if (rule.ruletype == EXCHANGE_1023) {
        sell(amountsOf(rule.cost), conditionOf(rule));
    } else if (rule.ruletype == SEVENDAY_1034) {
        require(g_getPlayerVipLevel(session.role->player.vipexp) >= conditionOf(rule, offer::VIP_LEVEL), ERR_VIP_LEVEL);
        const int64_t price = conditionOf(rule, offer::PRICE);
        sell(price ? Amounts{{DIAMONDS, price}} : Amounts{}, conditionOf(rule, offer::COPIES));
    } else {
        require(rule.ruletype != RULE_1035 && !rule.award.empty() && (count == 0 || count == 1));
        require(!claimed(rule), ERR_CLAIMED);
        require(reached(rule), ERR_NOT_REACHED);
        done.status = count = 1;
    }
    return session.give(times(amountsOf(rule.award), count));
}

void Activity::announce() const {
    auto& records = session.remembered<Told>().records;
    if (records.count(gmid)) records[gmid] = 0;
}

// Pushes which activities have begun, changed or ended.
static void announceActivities(Session& session) {
    if (!session.inScene) return;
    Told& told = session.remembered<Told>();
    std::map<int64_t, size_t> before = std::exchange(told.records, {});
    MSG_ACTIVITY_NOTICECNANGE_RESP notice;
    for (const Activity& act : runningActivities(session)) {
        told.records[act.gmid] = digestOf(act);
        if (before[act.gmid] != told.records[act.gmid]) notice.changelist.push_back(entryOf(act));
        before.erase(act.gmid);
    }
    if (!std::exchange(told.known, true)) return;  // the client asks for the list itself
    for (const auto& [gmid, digest] : before) session.push(MSG_ACTIVITY_DELETE_RESP{.gmid = gmid});
    if (!notice.changelist.empty()) session.push(notice);
}

static const On changed(Changed, announceActivities);
static const On newDay(NewDay, [](Session& session) { runningActivities(session); });
static const On first(Tick, [](Session& session) {
    if (!session.remembered<Told>().known) announceActivities(session);
});
static const OnDeed count([](Session& session, const Deed& deed) {
    for (const Activity& act : runningActivities(session)) {
        countDeed(act, deed);
        if (const auto& own = kindOf(act.plan).deed) own(act, deed);
    }
});

static const Handler list([](Session& session, const MSG_ACTIVITY_LIST_REQ&, MSG_ACTIVITY_LIST_RESP& answer) {
    for (const Activity& act : runningActivities(session)) answer.list.push_back(entryOf(act));
    session.remembered<Told>().known = false;
    announceActivities(session);
});
static const Handler data([](Session& session, const MSG_ACTIVITY_GETDATA_REQ& request,
                             MSG_ACTIVITY_GETDATA_RESP& answer) {
    for (const Activity& act : runningActivities(session))
        if (act.plan.data.activityid < activities::FIRST_SPECIAL &&
            std::count(request.gmid.begin(), request.gmid.end(), act.gmid))
            answer.list.push_back(act.record());
});
static const Handler claim([](Session& session, const MSG_ACTIVITY_ONREWARD_REQ& request,
                              MSG_ACTIVITY_ONREWARD_RESP& answer) {
    const Activity act = withGmid(session, request.gmid);
    const ActivityRecord record = act.record();
    const Rule* const rule = record.ruleAt(request.index);
    require(rule);
    const auto& own = kindOf(act.plan).claim;
    answer.award = own ? own(act, *rule, request.count) : act.claimUsually(*rule, request.count);
    answer.gmid = act.gmid;
    answer.index = rule->index;
    answer.rewardstatus = act.step(rule->index).status;
    act.run().claims++;
    session.role->changed();
});
static const Handler operate([](Session& session, const MSG_ACTIVITY_OPERATION_REQ& request,
                                MSG_ACTIVITY_OPERATION_RESP& answer) {
    const Activity act = withGmid(session, request.gmid);
    const ActivityRecord record = act.record();
    const Rule* const rule = record.ruleAt(request.index);
    const auto& own = kindOf(act.plan).operate;
    require(rule && own);
    answer.gmid = act.gmid;
    answer.index = rule->index;
    answer.param = request.param;
    own(act, *rule, answer);
    act.announce();
    session.role->changed();
});
}  // namespace practice
