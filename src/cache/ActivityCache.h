#pragma once
#include "frame/state.h"

// The activity centre.
struct ActivityState : Listener {
    ActivityState();
    std::vector<std::string> openlist;  // pages of activities that are open, by class
    void up6000ActidRefresh() const;    // asks for the special activities' state
};
extern Module<ActivityState> ActivityCache;
void g_closeActivityView();  // the open view with its pages
