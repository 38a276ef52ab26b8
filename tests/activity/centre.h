#pragma once
#include "activities.h"
#include "app/activity/ActBase.h"
#include "practice/world.h"

// For tests that go from the city to the activities by taps, in the edition that is their parameter.
struct CentreTest : testing::TestWithParam<const char*> {
    Client client{GetParam()};

    void enter(int64_t level) {
        client.logIn().role().player.lv = level;
        client.role().give({{8002, 2000}});
        client.advance(.2).enterCity();
    }

    // Waits until the activities have loaded and the windows stand still. Closes the reward window.
    Client& settle() {
        client.advance(.8);
        g_closeDlgWithName("UIReward");
        return client.advance(.1);
    }

    static Node* barButton(std::string_view page) {
        const auto rows = g_tabSrc<TAB_ActivityDescribe>([=](auto& row) { return row.s_activity == page; });
        return barButtonOf(*rows.at(0));
    }

    static Node* barButtonOf(const TAB_ActivityDescribe& row) {
        for (const char* list : {"ListView_activity", "ListView_recharge"})
            for (const auto& cell : g_manager->find("UICityActivity")->root()[list].children)
                if (cell->role("button")->picture() == activityIcon(row.Buttonid).text) return cell->role("button");
        return nullptr;
    }

    void tapButton(const std::function<Node*()>& find) {  // called again after a wait, as the bar may be redrawn
        g_closeDlgWithName("UISureAgain");                // the reminder of the idle stage
        Node* button = find();
        if (!button) return;
        if (!button->touchable()) {  // in the folded part of the bar
            cityActivityBar()->zoomChargeArea(true);
            client.advance(.3);
            button = find();
        }
        const std::string name = std::exchange(button->name, "Button_wanted");  // other buttons may have the same name
        client.tap(button->name);
        if (Node* tapped = g_manager->root.find("Button_wanted")) tapped->name = name;
    }

    Client& tapBar(const char* page) {
        tapButton([page] { return barButton(page); });
        EXPECT_TRUE(settle().isOpen(page)) << page;
        return client;
    }

    Client& tapTab(int64_t outside, ActivityId id) {
        const std::vector<ActivityPtr> tabs = ActivityCache->getPostableBy(outside);
        const int place = int(std::find(tabs.begin(), tabs.end(), record(id)) - tabs.begin());
        client.widget("ListView_activity").showRow(place);
        return client.advance(.1).tap(Words{"ListView_activity[", place, "]/Button_crossing"}.text).advance(.4);
    }

    static ActivityPtr record(ActivityId id) {
        return ActivityCache->getGmdataByPicidAndActid(id.activityid, id.picture);
    }

    static int64_t claims(ActivityId id) {
        const auto& rules = record(id)->rule;
        return std::count_if(rules.begin(), rules.end(), claimed);
    }

    void did(int64_t goal, int64_t count, int64_t subject = 0) {
        client.role().did(goal, count, subject);
        settle();
    }
};
