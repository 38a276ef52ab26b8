#pragma once
#include <optional>
#include <set>

#include "cache/guide_step.h"
#include "frame/ui_base.h"

// The overlay of both guides: a dim layer with a hole, a finger and a bubble at one widget, the target. While the step
// is locked, only the target takes touches. While another screen covers the target, the overlay is invisible and passes
// all touches on.
class GuideOverlay : public UIBase {
public:
    GuideStep guideTaskData;  // the step that is drawn

protected:
    void onInit() override;
    void drawStep(const GuideStep&, double wait = .65);  // draws after `wait`, when the screens have come to rest

    void update() override;
    virtual Node* findTarget();
    virtual void screenIsGone() = 0;  // called at a touch while the step's screen is closed
    virtual void skip() = 0;
    virtual bool offersSkip() const { return true; }
    virtual void missed() {}  // a locked step has swallowed a touch
    virtual void targetIsHidden() { close(); }

private:
    struct Dim;
    Dim* _dim = nullptr;
    bool _waiting = true;
    bool _mayCome = false;       // an answer or a closing page may still show the target; until then nothing is blocked
    std::optional<Rect> _box;    // of the target, while it can be reached
    std::optional<Rect> _begun;  // `_box` when the touch began; the target may grow under the finger
    double _jumpTime = 0;
    std::set<const Node*> _openBefore;  // the screens when the step was drawn; some may have closed since

    void point();
    void follow();
    bool rests(const Node& target) const;
    bool closesScreen(Point) const;
    bool passes(const Touch&);
    bool begins(Point);
};
