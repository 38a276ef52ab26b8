#pragma once
#include "app/activity/ActBase.h"

// A category screen: the activities of one button of the city's bar are its tabs, beside the chosen one's page.
// Opened with {outside, gmid}, or with {guide = true, activityid, picture, nolimit} for the tab of that activity.
class AViewBase : public UIBase, public ActivityCategory {
public:
    void backendUpdateList() override { showReddot(); }  // an activity that has ended keeps its tab and its page
    void closeUI() override { g_closeActivityView(); }
    void showBackButton() { nodes["Button_back"].setVisible(true); }
    void hideBackButton() { nodes["Button_back"].setVisible(false); }

private:
    Value _oriargs = _args;  // passed on to the first page
    int64_t _outside = _args["outside"].toInt(), _gmid = _args["gmid"].toInt();
    std::vector<ActivityPtr> _postable;
    std::string _actui;  // the page that is open

    void onInit() override;
    void onExit() override;
    void findTabs();
    RedDot dotOf(const ActivityRecord&) const;
    void drawTabs();
    void tabbuttonSelected(const ActivityPtr&);
    void drawTabActivityinfo(const ActivityRecord&);
};

// Draws a tab of a category, or of the opening events' hub, and returns the button that chooses it.
Node& drawActivityTab(Node& cell, const TAB_ActivityDescribe&, const Words& name, bool chosen);
constexpr int PAGE_Z = 8888, CATEGORY_Z = 9999;
