#include "cache/ActivityCache.h"

#include <utility>

#include "frame/dlg_manager.h"
#include "proto/activity.h"
#include "proto/competition.h"

Module<ActivityState> ActivityCache;

void g_closeActivityView() {
    g_closeDlgWithName("UIActivityView");
    for (const std::string& page : std::exchange(ActivityCache->openlist, {})) g_closeDlgWithName(page);
}

ActivityState::ActivityState() {
    on([this](const activity::MSG_ACTIVITY_LIST_RESP& answer) {
        if (!g_manager->find("UILoading")) return;  // which waits for the data of all activities at once
        up6000ActidRefresh();
        activity::MSG_ACTIVITY_GETDATA_REQ request;
        for (const activity::ActivityBaseInfo& activity : answer.list) request.gmid.push_back(activity.gmid);
        send(request);
    });
}
void ActivityState::up6000ActidRefresh() const {
    send(activity::MSG_ACTIVITY_EXTREMETRAINING_REQ{});
    send(activity::MSG_ACTIVITY_MAKEWISH_REQ{});
    send(activity::MSG_ACTIVITY_BARGAINFUND_REQ{});
    send(activity::MSG_ACTIVITY_OPENSUMMON_REQ{});
    send(activity::MSG_ACTIVITY_TWISTEDEGGINFO_REQ{});
    send(activity::MSG_ACTIVITY_DIVINATIONINFO_REQ{});
    send(activity::MSG_ACTIVITY_TRIAL_REQ{});
    send(competition::MSG_COMPETITION_INFO_REQ{});
}
