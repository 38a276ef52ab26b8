#pragma once
#include "cache/activity.h"
#include "frame/value.h"
#include "practice/rules.h"

// The activities of the practice game. Each is a file in practice/activities/, whose README tells what it may say;
// claims, progress, days and the notices to the client need no code. A kind with rules of its own adds an ActivityKind.
namespace practice {

enum ActivityRefusal : int64_t {
    ERR_ACTIVITY_OVER = 1601,
    ERR_SOLD_OUT = 1604,
};
constexpr int64_t HARVEST_GOLD = 1100;  // a deed: one gold harvest

// What a role has done in one run of an activity. The next run begins with none of it.
struct ActivityStep {
    int64_t progress = 0;  // counted deeds; of exchanges and purchases how many were made
    int64_t status = 0;    // the rule's `rewardstatus`
    KEEP(progress, status)
};
struct ActivityRun {
    int64_t gmid = 0;
    int64_t logins = 0, lastLogin = 0;      // days on which the role was seen; the `openday` of the last one
    int64_t claims = 0;                     // the points for its boxes
    std::map<int64_t, ActivityStep> steps;  // by the rule's index
    std::map<std::string, std::vector<int64_t>> notes;  // whatever else its kind keeps
    KEEP(gmid, logins, lastLogin, claims, steps, notes)
};

struct ActivityPlan {  // its file
    activity::ActivityData data;
    Value file;  // also for what only its kind reads
};

// A running activity of one role. Good for one request.
class Activity {
public:
    Session& session;
    const ActivityPlan& plan;
    int64_t gmid = 0, start = 0, end = 0, openday = 0;  // it is listed for `delayday` days beyond its end

    ActivityRun& run() const;
    ActivityStep& step(int64_t index) const { return run().steps[index]; }
    ActivityRecord record() const;                // as the client gets it
    activity::SpecialActivityInfo sinfo() const;  // for the answer of a special one, a kind from 6000
    // The client hears by itself when the record or the run has changed. This has it fetch the record in any case.
    void announce() const;

    // The usual claim of a rule of `record()`: an exchange, a special offer, or a reward once its target is reached.
    std::vector<item::Award> claimUsually(const Rule&, int64_t count) const;
};
std::vector<Activity> runningActivities(Session&);
std::optional<Activity> runningActivity(Session&, int64_t activityid, int64_t picture = 0);  // 0: any picture
Amounts amountsOf(const std::vector<activity::ActivityReward>&);

// The rules of a kind, where they differ from the usual ones. What is left out stays as usual.
//     static const OwnActivity card({.activityid = activities::LifetimeCard, .newDay = openNextStep});
struct ActivityKind {
    int64_t activityid = 0, picture = 0;  // 0: all pictures
    // Adds to the record, which has the usual progress and status. It must change nothing else.
    std::function<void(const Activity&, ActivityRecord&)> show;
    // Sets `step(rule.index).status`, which goes into the answer, and gives the rewards.
    std::function<std::vector<item::Award>(const Activity&, const Rule&, int64_t count)> claim;
    // The answer comes with the request's gmid, index and param. Without it operations are refused.
    std::function<void(const Activity&, const Rule&, activity::MSG_ACTIVITY_OPERATION_RESP&)> operate;
    std::function<void(const Activity&, const Deed&)> deed;  // beside the usual counting
    std::function<void(const Activity&)> newDay;             // also on the first day of a run
};
struct OwnActivity {
    explicit OwnActivity(ActivityKind);
};

// For the engine's own files.
const std::vector<ActivityPlan>& activityPlans();
const ActivityKind& kindOf(const ActivityPlan&);
void countDeed(const Activity&, const Deed&);
int64_t usualProgress(const Activity&, const Rule&);
}  // namespace practice
