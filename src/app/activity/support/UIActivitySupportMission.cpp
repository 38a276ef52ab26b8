#include "app/activity/AViewBase.h"
#include "app/activity/support/card_faces.h"

using namespace activity;
using namespace cardBoard;

// The missions of the activity `gmid`, over its page. The back button replaces the one of the category `aviewbase`.
class UIActivitySupportMission : public UIBase {
    const int64_t gmid = _args["gmid"].toInt();
    const std::string category = _args["aviewbase"]["__cname"].toText();

    void onInit() override {
        ActivityCache->actOpenOrRemove(name(), true);
        visibleBack(false);
        if (category.empty()) {
            nodes["Panel_actions"].setVisible(false);
            standAlone(_root, [this] { closeUI(); });
        }
        drawOn<MSG_ACTIVITY_ONREWARD_RESP, MSG_ACTIVITY_GETDATA_RESP>();
        drawUI();
    }

    void onExit() override {
        ActivityCache->actOpenOrRemove(name(), false);
        visibleBack(true);
    }

    void visibleBack(bool visible) const {
        if (AViewBase* view = g_manager->find<AViewBase>(category)) {
            if (visible)
                view->showBackButton();
            else
                view->hideBackButton();
        }
    }

    void drawUI() override {
        const ActivityPtr record = ActivityCache->record(gmid);
        Rules missions;
        for (const Rule& rule : orEmpty(record.get()).rule)
            if (rule.ruletype < FIRST_OWN) missions.push_back(rule);
        std::stable_sort(missions.begin(), missions.end(), g_sort_table_min(&Rule::index));
        const auto claim = [this](const Goal& goal) {
            submit(MSG_ACTIVITY_ONREWARD_REQ{.gmid = gmid, .index = goal.key, .count = 1}, [] {});
        };
        const auto go = [record](const Goal& goal) {
            g_checkActivityOpenJump(orEmpty(record->ruleAt(goal.key)).ruletype);
        };
        drawGoals(*this, byState(goalsOf(missions)), claim, go);
    }
};

static int64_t sampleBoard() { return orEmpty(findActivity({activities::CardFlip, 0}).get()).gmid; }
SCREEN(UIActivitySupportMission)
SAMPLE(UIActivitySupportMission, {{"gmid", sampleBoard()}})
