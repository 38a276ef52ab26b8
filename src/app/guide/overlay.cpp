#include "app/guide/overlay.h"

#include "cache/GuideCache.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "kit/bubble.h"
#include "kit/effect.h"
#include "kit/guided.h"
#include "kit/line_scene.h"
#include "kit/main_screens.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/window_exit.h"
#include "tables/global_value.h"

static constexpr int POINTING = 1;  // the tag of the timer that looks for the target

struct GuideOverlay::Dim : Painter {
    uint8_t opacity = 0;
    Rect hole;

    void paint(Canvas& canvas, const Node&) override {
        if (opacity) canvas.dim({0, 0, 0, opacity}, {hole});
    }
};

static bool isWithin(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent;
    return node;
}

// The part of a window that contains the target. The bubble stands beside it, so that the window stays readable.
static const Node* sheetAround(const Node& target, UIBase* screen) {
    if (!screen || !backdropOf(screen->root())) return nullptr;
    const Node* part = &target;
    while (part && part->parent != &screen->root()) part = part->parent;
    return part;
}

static bool isShown(const Node* node) {
    while (node && node->visible()) node = node->parent;
    return !node;
}

static bool holds(const Rect& box, Point at) {
    return at.x >= box.x && at.x <= box.x + box.width && at.y >= box.y && at.y <= box.y + box.height;
}

void GuideOverlay::onInit() {
    needPlayUIAction = false;
    auto painter = std::make_unique<Dim>();
    _dim = painter.get();
    nodes["Panel_dim"].setPainter(std::move(painter));
    nodes["Button_jump"].onTap([this] { skip(); });
    loopEffect(nodes["Panel_finger"], FINGER).setScale(.8f);
    g_manager->stage->setFilter(_root, [this](const Touch& touch) { return passes(touch); });
}

void GuideOverlay::drawStep(const GuideStep& step, double wait) {
    constexpr double SKIP_AFTER = 10;
    guideTaskData = step;
    _waiting = true;
    _mayCome = false;
    _box.reset();
    _begun.reset();
    _jumpTime = g_manager->stage->now() + SKIP_AFTER;
    nodes["Button_jump"].setVisible(false);
    nodes["Panel_marks"].setVisible(false);
    if (step.screenName() == "UICity")  // later: the city must be arranged first
        delayFunc([this] { tell("UICity.bringIntoView", guideTaskData.widgetName()); }, .1);
    _root.stop(POINTING);
    _root.after(
        wait, [this] { point(); }, POINTING);
}

void GuideOverlay::point() {
    const Node* target = findTarget();
    if (!target || !isShown(target)) {
        UIBase* const screen = guideTaskData.screen();
        const bool belowPage = target && guideTaskData.weak && screen && givesWay(*screen);
        _mayCome = belowPage || (screen && NetWorkManager::sharedInstance().isAnswerPending());
        if (!_mayCome) return targetIsHidden();
        return _root.after(
            .1, [this] { point(); }, POINTING);
    }
    _waiting = false;
    _openBefore.clear();
    for (UIBase* screen : g_manager->uiTables()) _openBefore.insert(&screen->root());
    // No dimming over a window: its backdrop darkens the rest already, and the window must stay readable.
    const bool onBackdrop = guideTaskData.screen() && backdropOf(guideTaskData.screen()->root());
    _dim->opacity = guideTaskData.locked && !onBackdrop ? uint8_t(within(guideTaskData.Mask, 0, 255)) : 0;
    showBubble(nodes["Panel_words"], "BubbleText", guideTaskData.BubbleText, guideTaskData.u_Dialogue[0][0].text());
    nodes["Panel_marks"].setVisible(true);
    g_manager->stage->arrange();
    follow();
}

Node* GuideOverlay::findTarget() {
    const GuideStep& step = guideTaskData;
    UIBase* const screen = step.screen();
    if (!screen || step.Operate == GuideStep::Dialogue) return nullptr;
    if (!step.pointsAtHero() && !step.widgetName().empty()) return screen->root().find(step.widgetName());
    if (auto* list = dynamic_cast<GuidedList*>(screen)) return list->getItemNode(step.u_ExecuteScript[0]);
    if (!step.pointsAtHero()) return nullptr;
    LineScene* const scene = findLineScene(step.Fight);
    return scene ? scene->getHeroNode() : nullptr;
}

void GuideOverlay::update() {
    nodes["Button_jump"].setVisible(offersSkip() && g_manager->stage->now() >= _jumpTime);
    if (!_waiting) follow();
}

// True while the player is on a page that he has opened himself: there the hand would cover something.
bool GuideOverlay::rests(const Node& target) const {
    const Node* const page = guideTaskData.locked ? nullptr : topmostPage();
    return page && !isWithin(&target, *page) && !_openBefore.count(page);
}

void GuideOverlay::follow() {
    const auto isCovered = [this](Point at) {
        const Node* hit = g_manager->stage->hit(at);
        UIBase* const screen = guideTaskData.screen();
        return hit && screen && !isWithin(hit, screen->root()) && !isWithin(hit, _root);
    };
    const Node* target = findTarget();
    const bool reachable = target && isShown(target) && !isCovered(target->centre()) && !rests(*target);
    nodes["Panel_marks"].setVisible(reachable);
    if (!reachable) return _box.reset();

    const Point middle{target->centre().x + float(guideTaskData.Abscissa), target->centre().y};
    const Size size = target->size();
    _box = Rect{middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
    const float radius = float(globalValue(GUIDE_HOLE_RADIUS)) * std::abs(target->scale().x);
    _dim->hole = {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius};
    nodes["Panel_point"].setPosition(middle);
    nodes["Panel_finger"].setScale(turnsHandLeft(middle) ? -1 : 1, turnsHandUp(middle) ? -1 : 1);
    placeBubble(nodes["Panel_words"], middle, sheetAround(*target, guideTaskData.screen()));
}

// Does a tap at this point close the window whose closing ends the step? A tap beside the window does.
bool GuideOverlay::closesScreen(Point at) const {
    UIBase* const screen = guideTaskData.Type == GuideStep::Closes ? guideTaskData.screen() : nullptr;
    const Node* const backdrop = screen ? backdropOf(screen->root()) : nullptr;
    return backdrop && g_manager->stage->hit(at) == backdrop;
}

bool GuideOverlay::passes(const Touch& touch) {
    if (touch.phase == Touch::Began) return begins(touch.at);
    constexpr double FOR_ITS_ANSWER = .5;
    const bool tapped = touch.phase == Touch::Ended && _begun && _box && holds(*_begun, touch.at);
    if (tapped && guideTaskData.endsWithTap() && !isPendingFrom(g_manager->stage->hit(touch.at)))
        GuideCache->pass(GuideStep(guideTaskData), FOR_ITS_ANSWER);
    return true;
}

bool GuideOverlay::begins(Point at) {
    if (const Node* target = _waiting ? findTarget() : nullptr; target && isShown(target)) {
        _root.stop(POINTING);  // for a tap it doesn't wait until the screens rest: the player sees the target at once
        point();
    }
    _begun = _box && holds(*_box, at) ? _box : std::nullopt;
    if (const Node& button = nodes["Button_jump"]; button.visible() && button.covers(at)) {
        _begun.reset();
        return true;
    }
    const bool byScreen = guideTaskData.Operate == GuideStep::TapWidget ||
                          guideTaskData.Operate == GuideStep::Dialogue ||
                          (guideTaskData.weak && guideTaskData.Operate == GuideStep::TapInScene);
    if (guideTaskData && byScreen && !guideTaskData.screen()) {
        screenIsGone();
        return true;
    }
    if (_waiting) return _mayCome;
    if (!_box || _begun || !guideTaskData.locked || closesScreen(at)) return true;
    missed();
    return false;
}
