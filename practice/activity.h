#pragma once
#include "cache/activity.h"
#include "frame/value.h"
#include "practice/rules.h"

// The activities of the practice game. Each is a file in practice/activities/, whose README explains the format.
// Claims, progress, days and the notices to the client need no code. A kind with special rules adds an ActivityKind.
namespace practice {

enum ActivityRefusal : int64_t {
    ERR_ACTIVITY_OVER = 1601,
    ERR_SOLD_OUT = 1604,
};

constexpr int64_t HARVEST_GOLD = 1100;  // the deed (see deeds.h) of one gold harvest

// What a role has done in one run of an activity. Each run begins with empty records.
struct ActivityStep {
    int64_t progress = 0;  // counted deeds, or the number of exchanges or purchases
    int64_t status = 0;    // the rule's `rewardstatus`
    KEEP(progress, status)
};

struct ActivityRun {
    int64_t gmid = 0;
    int64_t logins = 0, lastLogin = 0;                  // days with a login; the `openday` of the last one
    int64_t sinceLogin = 0;                             // days between the last two logins, for `newDay`
    int64_t claims = 0;                                 // number of claims: the points for the boxes
    std::map<int64_t, ActivityStep> steps;              // by the rule's index
    std::map<std::string, std::vector<int64_t>> notes;  // other data that the activity's kind stores
    KEEP(gmid, logins, lastLogin, claims, steps, notes)
};

struct ActivityPlan {  // an activity as its file describes it
    activity::ActivityData data;
    Value file;  // the whole file, with keys that only the activity's kind reads
};

// A running activity of one role. Don't keep it beyond the request.
class Activity {
public:
    Session& session;
    const ActivityPlan& plan;
    int64_t gmid = 0, start = 0, end = 0, openday = 0;  // the client still lists it for `delayday` days after `end`

    ActivityRun& run() const;
    ActivityStep& step(int64_t index) const { return run().steps[index]; }
    ActivityRecord record() const;                // as the client gets it
    activity::SpecialActivityInfo sinfo() const;  // for the answers of special activities, kinds from 6000
    // Makes the client fetch the record again. After changes of the record or the run this happens automatically.
    void announce() const;

    // The default claim of a rule of `record()`: an exchange, a special offer, or a reward whose target is reached.
    std::vector<item::Award> claimUsually(const Rule&, int64_t count) const;
};

std::vector<Activity> runningActivities(Session&);
std::optional<Activity> runningActivity(Session&, int64_t activityid, int64_t picture = 0);  // 0: any picture
Amounts amountsOf(const std::vector<activity::ActivityReward>&);

// The special rules of a kind of activity. Members that are left out keep their default.
//     static const OwnActivity card({.activityid = activities::LifetimeCard, .newDay = openNextStep});
struct ActivityKind {
    int64_t activityid = 0;
    // Changes the record for the client, which already has the default progress and status. Must change nothing else.
    std::function<void(const Activity&, ActivityRecord&)> show;
    // Gives the rewards and sets `step(rule.index).status`, which the answer contains.
    std::function<std::vector<item::Award>(const Activity&, const Rule&, int64_t count)> claim;
    // Handles MSG_ACTIVITY_OPERATION_REQ. The answer already has the request's gmid, index and param. Without this
    // function such requests are refused.
    std::function<void(const Activity&, const Rule&, activity::MSG_ACTIVITY_OPERATION_RESP&)> operate;
    std::function<void(const Activity&, const Deed&)> deed;  // in addition to the default counting
    std::function<void(const Activity&)> newDay;             // also on the first day of a run
};

struct OwnActivity {
    explicit OwnActivity(ActivityKind);
};

// Only for activity.cpp, activity_plans.cpp and activity_progress.cpp.
const std::vector<ActivityPlan>& activityPlans();
const ActivityKind& kindOf(const ActivityPlan&);
void countDeed(const Activity&, const Deed&);
int64_t usualProgress(const Activity&, const Rule&);
}  // namespace practice
