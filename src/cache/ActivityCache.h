#pragma once
#include <map>
#include <set>

#include "cache/activity.h"
#include "frame/reddot.h"
#include "frame/state.h"
#include "proto/competition.h"
#include "proto/turntable.h"
#include "tables/activity.h"

// What the open screens of the activity centre are told.
struct ActivityPage {
    int64_t gmid = 0, activityid = 0;
    virtual ~ActivityPage() = default;
    virtual void backendUpdate() = 0;                                          // its record has been fetched anew
    virtual void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP&) = 0;  // one of its rules has been claimed
};
struct ActivityCategory {
    virtual ~ActivityCategory() = default;
    virtual void backendUpdateList() = 0;
};
// UICityActivity. Its drawUI() builds all buttons anew.
struct CityActivityBar {
    virtual ~CityActivityBar() = default;
    virtual void drawEventsAct() = 0;
    virtual void zoomChargeArea(bool unfold = false) = 0;
    virtual std::string getButtonByActui(std::string_view screen) const = 0;  // the widget's name; "" without one
};
CityActivityBar* cityActivityBar();  // null while it is not open

struct ActivityId {
    int64_t activityid = 0, picture = 0;
};

// The activities that the server publishes: which are online, the record of each, and the stores of those that have
// answers of their own.
struct ActivityState : Listener {
    std::vector<activity::ActivityBaseInfo> actlist;  // those that are online
    std::map<int64_t, ActivityPtr> datacaches;        // by gmid, changed in place; a record outlives its activity
    std::vector<std::string> openlist;                // pages and categories that are open, by class

    ActivityState();
    void up6000ActidRefresh() const;  // asks for the special activities' state
    bool isBeingTold() const;         // after an entry: not all has been answered yet that says what there is
    void actOpenOrRemove(const std::string& screen, bool open);
    void remSpicialSinfo(const activity::SpecialActivityInfo&);  // it is over: gone with its record
    // The next answer for this rule opens no reward popup, whether it grants or refuses: the page shows it.
    void notShowReward(int64_t gmid, int64_t index) { _quietClaims.insert({gmid, index}); }

    // Records are null, and rows empty, where there is none.
    ActivityPtr record(int64_t gmid) const;
    ActivityPtr getGmdataByPicidAndActid(int64_t activityid, int64_t picture) const;
    ActivityPtr getGmdataByAnyActid(int64_t activityid) const;  // one that is online, if any is
    static RowOf<TAB_ActivityDescribe> getActivityDesp(int64_t activityid, int64_t picture);
    bool actIsOnline(int64_t gmid) const;
    bool isLive(const ActivityRecord&) const;  // online; a special one: open by its status
    bool getActAvailability(int64_t activityid, int64_t picture) const;
    bool getActivityOpen(int64_t activityid, int64_t picture) const;  // to this player
    // The tabs of a category. `nolimit` is among them also while it is closed.
    std::vector<ActivityPtr> getPostableBy(int64_t outside, ActivityId nolimit = {}) const;

    bool isOpen1013() const;  // training is cheaper
    std::vector<int64_t> parameters1013() const;
    bool isOpen1039() const;  // heroes can be returned
    ActivityPtr parameters1039() const;

    // The stores. Those of special activities are their last answers, which their pages keep up to date.
    struct LuckyWheels : turntable::MSG_TURNTABLE_GETINFO_RESP {
        std::vector<turntable::Table> lowboxreward, higboxreward;
        std::vector<turntable::Table>& of(int64_t kind) { return kind == 1 ? lowboxreward : higboxreward; }
        const turntable::Table* wheel(int64_t kind) const;  // 1 the ordinary one; null until it is known
    } luckTurnTable;
    std::vector<activity::GoldData> goldDataList;
    activity::MSG_ACTIVITY_MAKEWISH_RESP wishData;              // 6002
    activity::MSG_ACTIVITY_DIVINATIONINFO_RESP divinationData;  // 6003
    activity::MSG_ACTIVITY_TWISTEDEGGINFO_RESP EggData;         // 6004
    activity::MSG_ACTIVITY_OPENSUMMON_RESP summonData;          // 6005
    activity::MSG_ACTIVITY_BARGAINFUND_RESP bargainFund;        // 6007
    activity::MSG_ACTIVITY_TRIAL_RESP trialData;                // 7002

    // Pages that open by themselves after the login, one after another.
    struct Popup {
        const TAB_ActivityDescribe* actdes;
        bool open = false;
    };
    std::vector<Popup> g_openfirst_popup;
    bool g_first_popup_opening = false;
    void openFirstActivity();  // queues those that are due; nothing without the city's bar
    void openNextPopup();

    // Red dots. The first takes {gmid} or {outside} from the dot's arguments.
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
    bool allAcFundPush(int64_t activityid, int64_t picture) const;  // with the other phases of that fund
    bool dowloadReward() const;

private:
    std::set<int64_t> _untold;  // special kinds, and what else an entry asks for
    double _enteredAt = 0;
    std::set<std::pair<int64_t, int64_t>> _quietClaims;
    std::vector<std::pair<int64_t, void (*)()>> _special;  // the special kinds: asks for their state, in this order

    void initActList(const std::vector<activity::ActivityBaseInfo>&);
    void takeChanges(const std::vector<activity::ActivityBaseInfo>&);
    void withdraw(int64_t gmid);
    void store(ActivityRecord);
    void storeSpecial(activity::SpecialActivityInfo);
    void closeSpecial(int64_t activityid);
    void takeClaim(const activity::MSG_ACTIVITY_ONREWARD_RESP&);
    void updateViews(bool summonToo) const;
    void tellPages(int64_t gmid, const std::function<void(ActivityPage&)>& tell) const;  // the open ones
    bool isShown(int64_t gmid) const;
    template <class Request, class Answer>
    void keepSpecial(int64_t activityid, Answer* kept);
    void requestSpecial(int64_t activityid) const;
    void tellIfUnknown(const activity::ActivityBaseInfo&) const;  // a special one; others are known by their row
    void listenForStores();
};
extern Module<ActivityState> ActivityCache;

void g_closeActivityView();  // the open category and every page
// Whether the dot of that widget has been tapped, in this login or today.
RedDot markerOf(std::string screen, std::string widget, std::string clickArg = "");
std::string tabKey(const ActivityRecord&);  // tells the tabs of a category apart: "60011"
