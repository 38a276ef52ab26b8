#pragma once
#include "cache/ActivityCache.h"
#include "frame/frame.h"
#include "kit/activity_jump.h"
#include "kit/countdown.h"
#include "kit/goals.h"

// The page of one activity. Opened with {gmid}, with {guide = true, activityid, picture}, or with nothing for the first
// activity that TAB_ActivityDescribe gives this page. It wires its controls in uiInit() and shows `reader` in drawUI(),
// which runs when it opens, after each of its claims and whenever the record has been fetched anew. The argument
// `besideTabs` says that another screen shows its tabs beside the page; within a category that is implied.
class ActBase : public UIBase, public ActivityPage {
public:
    ActBase();
    void backendUpdate() override;
    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP&) override { drawUI(); }

protected:
    ActivityPtr reader;  // never null: empty while the activity is unknown. Its rules change with every refresh
    const Value aviewbase =
        _args["aviewbase"];                  // in a category the way back to it: {__cname, __gmid, __actid, __outside}
    const Value oriargs = _args["oriargs"];  // the arguments of the category, for its first page

    virtual void uiInit() {}
    virtual void onTuichu() {}  // called when the page has closed

    RowOf<TAB_ActivityDescribe> tab() const { return ActivityState::getActivityDesp(activityid, reader->picture); }
    // With `showReward` false the page itself has to show the rewards.
    void claim(const Rule&, int64_t count = 1, bool showReward = true);
    void operate(const Rule&, std::vector<int64_t> param = {});  // the page itself has to show the rewards
    void go(const Rule& rule) const { g_checkActivityOpenJump(rule.ruletype); }
    void showRules(RuleId ruleId, bool ownText = false) const;  // opens UIRule; `ownText`: with the record's text
    std::string datesText() const;                              // of the first and the last day
    // Callbacks for drawGoal and drawGoals, for goals made with goalOf(rule).
    Claim claimGoal();
    Claim goToGoal() const;

    void onInit() final;
    void onExit() final;

private:
    const bool _queued = _args["g_openfirst_popup"].toBool();
    const int64_t _wantedGmid = _args["gmid"].toInt();
    const bool _guide = _args["guide"].toBool();
    const ActivityId _wanted{_args["activityid"].toInt(), _args["picture"].toInt()};
    const bool _besideTabs = _args["besideTabs"].toBool() || aviewbase;
    void findRecord();
    bool hasWayOut() const;
};

// Shows a page without the tabs that it was laid out beside: it gets their room, and a back button.
void standAlone(Node& root, std::function<void()> back);

ActivityPtr findActivity(ActivityId);  // picture 0: any
item::Award firstAward(const std::vector<activity::ActivityReward>&);
Words bannerPath(int64_t number);
Words activityIcon(int64_t number);
