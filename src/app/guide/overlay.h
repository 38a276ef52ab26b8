#pragma once
#include <optional>
#include <set>

#include "cache/guide_step.h"
#include "frame/ui_base.h"

// What both guides lay over the screen: a dim layer with a hole, a finger and a bubble at one widget, which alone takes
// touches while the step is locked. While another screen covers that widget, it draws nothing and lets all touches by.
class GuideOverlay : public UIBase {
public:
    GuideStep guideTaskData;  // the step that is drawn

protected:
    void onInit() override;
    void drawStep(const GuideStep&, double wait = .65);  // nothing but waiting until the screens have come to rest

    void update() override;
    virtual Node* findTarget();
    virtual void screenIsGone() = 0;  // at a touch, which goes on to the widgets
    virtual void skip() = 0;
    virtual bool offersSkip() const { return true; }
    virtual void missed() {}  // a locked step has swallowed a touch
    virtual void targetIsHidden() { close(); }

private:
    struct Dim;
    Dim* _dim = nullptr;
    bool _waiting = true;
    bool _mayCome = false;       // the target, with an answer or below the page; meanwhile the player is free
    std::optional<Rect> _box;    // of the target, while it can be reached
    std::optional<Rect> _begun;  // the same when the touch began on it; it may grow under the finger
    double _jumpTime = 0;
    std::set<const Node*> _openBefore;  // the screens when the step was drawn; some may have closed since

    void point();
    void follow();
    bool rests(const Node& target) const;
    bool closesScreen(Point) const;
    bool passes(const Touch&);
    bool begins(Point);
};
