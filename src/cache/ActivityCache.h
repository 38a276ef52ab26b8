#pragma once
#include <map>
#include <set>

#include "cache/activity.h"
#include "frame/reddot.h"
#include "frame/state.h"
#include "proto/competition.h"
#include "proto/turntable.h"
#include "tables/activity.h"

// Pages and categories of the activity centre implement these interfaces to be told about changes.
struct ActivityPage {
    int64_t gmid = 0, activityid = 0;
    virtual ~ActivityPage() = default;
    virtual void backendUpdate() = 0;  // the activity's record has arrived again
    virtual void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP&) = 0;  // a rule has been claimed
};

struct ActivityCategory {
    virtual ~ActivityCategory() = default;
    virtual void backendUpdateList() = 0;
};

// The interface of UICityActivity. Its drawUI() updates all buttons.
struct CityActivityBar {
    virtual ~CityActivityBar() = default;
    virtual void drawEventsAct() = 0;
    virtual void zoomChargeArea(bool unfold = false) = 0;
    virtual std::string getButtonByActui(std::string_view screen) const = 0;  // the widget's name; "" without a button
};

CityActivityBar* cityActivityBar();  // null while UICityActivity is closed

struct ActivityId {
    int64_t activityid = 0, picture = 0;
};

// The activities that the server publishes: the list of those that are online, the record of each, and the data of the
// special activities, which have their own messages.
struct ActivityState : Listener {
    std::vector<activity::ActivityBaseInfo> actlist;  // the activities that are online
    std::map<int64_t, ActivityPtr> datacaches;  // by gmid; records change in place, and stay when the activity ends
    std::vector<std::string> openlist;          // names of the open pages and categories

    ActivityState();
    void up6000ActidRefresh() const;  // requests the data of all special activities
    bool isBeingTold() const;         // after an entry: the client doesn't know all activities yet
    void actOpenOrRemove(const std::string& screen, bool open);
    void remSpicialSinfo(const activity::SpecialActivityInfo&);  // the activity is over: removes it and its record
    // The next answer for this rule opens no reward popup if the page is open: the page shows the reward itself. A
    // refusal counts as an answer, too.
    void notShowReward(int64_t gmid, int64_t index) { _quietClaims.insert({gmid, index}); }

    // These return null or an empty row if there is no such activity.
    ActivityPtr record(int64_t gmid) const;
    ActivityPtr getGmdataByPicidAndActid(int64_t activityid, int64_t picture) const;
    ActivityPtr getGmdataByAnyActid(int64_t activityid) const;  // prefers one that is online
    static RowOf<TAB_ActivityDescribe> getActivityDesp(int64_t activityid, int64_t picture);
    bool actIsOnline(int64_t gmid) const;
    bool isLive(const ActivityRecord&) const;  // online, and a special activity is also open according to its status
    bool getActAvailability(int64_t activityid, int64_t picture) const;
    bool getActivityOpen(int64_t activityid, int64_t picture) const;  // for this player
    // The tabs of a category. `nolimit` is included even while it is closed.
    std::vector<ActivityPtr> getPostableBy(int64_t outside, ActivityId nolimit = {}) const;

    bool isOpen1013() const;  // dispatch missions are cheaper
    std::vector<int64_t> parameters1013() const;
    bool isOpen1039() const;  // heroes can be returned
    ActivityPtr parameters1039() const;

    // Data of single activities. Those of special activities are the last answers; the pages keep them up to date.
    struct LuckyWheels : turntable::MSG_TURNTABLE_GETINFO_RESP {
        std::vector<turntable::Table> lowboxreward, higboxreward;
        std::vector<turntable::Table>& of(int64_t kind) { return kind == 1 ? lowboxreward : higboxreward; }
        const turntable::Table* wheel(int64_t kind) const;  // 1: the ordinary wheel; null until its data arrive
    } luckTurnTable;
    std::vector<activity::GoldData> goldDataList;
    activity::MSG_ACTIVITY_MAKEWISH_RESP wishData;              // 6002
    activity::MSG_ACTIVITY_DIVINATIONINFO_RESP divinationData;  // 6003
    activity::MSG_ACTIVITY_TWISTEDEGGINFO_RESP EggData;         // 6004
    activity::MSG_ACTIVITY_OPENSUMMON_RESP summonData;          // 6005
    activity::MSG_ACTIVITY_BARGAINFUND_RESP bargainFund;        // 6007
    activity::MSG_ACTIVITY_TRIAL_RESP trialData;                // 7002

    // Pages that open by themselves after a login, a victory or a new level, one after another.
    struct Popup {
        const TAB_ActivityDescribe* actdes;
        bool open = false;
    };

    std::vector<Popup> g_openfirst_popup;
    bool g_first_popup_opening = false;
    void openFirstActivity();  // queues the pages that are due; does nothing while UICityActivity is closed
    void openNextPopup();

    // Red dots. reddotEachActRewards reads {gmid} or {outside} from the dot's arguments.
    bool reddotEachActRewards(const RedDot&) const;
    bool reddotEachGmdata(const ActivityRecord&, const RedDot& = {}) const;
    bool reddotSgmdata(const ActivityRecord&) const;
    bool reddotClassify(const RedDot&) const;    // {gmid, subid, classify}
    bool reddotSubidParty(const RedDot&) const;  // {gmid, subid}
    bool reddotLuckyStage(int64_t kind, int64_t box, int64_t score) const;
    bool reddotLuckyTabs(int64_t kind) const;
    bool reddotLuckyHome() const;
    bool reddotFreeGold() const;
    bool vipDayReddot() const;
    bool reddotDailyRedDot() const;
    bool reddotActivityidExtraCall() const;
    bool allHerocount() const, allHeroBox() const, allHero() const;
    bool AcFundPush(int64_t activityid, int64_t picture) const;
    bool allAcFundPush(int64_t activityid, int64_t picture) const;  // in any phase of this fund
    bool dowloadReward() const;

private:
    std::set<int64_t> _untold;  // what was requested at the entry and is pending: special activities, and Untold
    double _enteredAt = 0;
    std::set<std::pair<int64_t, int64_t>> _quietClaims;
    std::vector<std::pair<int64_t, void (*)()>> _special;  // the special activities, each with its request

    void initActList(const std::vector<activity::ActivityBaseInfo>&);
    void takeChanges(const std::vector<activity::ActivityBaseInfo>&);
    void withdraw(int64_t gmid);
    void store(ActivityRecord);
    void storeSpecial(activity::SpecialActivityInfo);
    void closeSpecial(int64_t activityid);
    void takeClaim(const activity::MSG_ACTIVITY_ONREWARD_RESP&);
    void updateViews(bool summonToo) const;
    void tellPages(int64_t gmid, const std::function<void(ActivityPage&)>& tell) const;  // the open pages
    bool isShown(int64_t gmid) const;
    template <class Request, class Answer>
    void keepSpecial(int64_t activityid, Answer* kept);
    void requestSpecial(int64_t activityid) const;
    void tellIfUnknown(const activity::ActivityBaseInfo&) const;  // only for special activities
    void listenForStores();
};

extern Module<ActivityState> ActivityCache;

void g_closeActivityView();  // closes the open category and all pages
// To read when a widget with a red dot was tapped: markerOf("UICall", "Button_gift").seenThisLogin()
RedDot markerOf(std::string screen, std::string widget, std::string clickArg = "");
std::string tabKey(const ActivityRecord&);  // distinguishes the tabs of a category: "60011"
