#pragma once
#include "cache/ArtifactCache.h"
#include "kit/growth.h"
#include "kit/tabs.h"

// The hub's three pages for an owned artifact. It checks each step; the hub sends the requests.
class TrainingPanel {
public:
    enum Page { Level = 1, Skill, Refine };

    struct Requests {
        Fn feed, raiseSkill, refine;
    };

    TrainingPanel(Node& panel, const int64_t& configid, const Requests&);

    void switchPage(Page page) { _tabs.select(page); }
    void draw() { _tabs.select(std::max<int64_t>(_tabs.page(), Level)); }
    void fed() { _feed.answered(); }  // the one-click level-up goes on
    void setOneKeyStop();

private:
    Node& _panel;
    const int64_t& _configid;
    Tabs _tabs;
    GrowthButton _feed, _raiseSkill, _refine;

    const Artifact& shown() const;
    void drawPage(int64_t page);
    void drawLevel();
    void drawOneKey();
    void drawSkill();
    void drawSkillBonuses();
    void drawRefine();
    void drawStep(const GrowthStep&, Node& costs);
    void drawCappedStep(const GrowthStep&, const char* button, const char* costs, const char* notice);
};
