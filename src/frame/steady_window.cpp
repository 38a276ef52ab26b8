#include "frame/steady_window.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "frame/awaited_content.h"
#include "platform/widgets/arranger.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/window_exit.h"

static constexpr float REACH = 30;  // of a finger around its middle

static bool holds(const Node& around, const Node* part) {
    return std::any_of(around.children.begin(), around.children.end(),
                       [part](const auto& child) { return child.get() == part || holds(*child, part); });
}
static bool isInList(const Node& widget, const Node& window) {
    const Node* at = &widget;
    while (at != &window && at->cells() == 0) at = at->parent;
    return at != &window;
}
static float footOf(const Node& window) { return window.position().y - window.anchor().y * window.size().height; }
static bool isMovable(const Node& window) {
    const Arrangement& place = window.arrangement();
    return !place.fill && !place.moved && std::abs(place.alignY) != 1;  // else it keeps to its edge of the screen
}
static constexpr float BELOW = 76, ABOVE = 40;  // the line that says how it is closed; the ribbon
static float highest(const Node& window) {
    return std::max(BELOW, g_manager->stage->size().height - ABOVE - window.size().height);
}
static float heightIn(const Node& window, const Node& widget) { return window.fromStage(widget.centre()).y; }

void SteadyWindows::tapped(UIBase& screen, Node& widget) {
    Node* window = &widget;
    while (window->parent && window->parent != &screen.root()) window = window->parent;
    if (!window->parent || !isMovable(*window)) return;

    const auto isGone = [](const Held& one) { return !one.screen || !holds(one.screen->root(), one.window); };
    _all.erase(std::remove_if(_all.begin(), _all.end(), isGone), _all.end());
    auto held = std::find_if(_all.begin(), _all.end(), [=](const Held& one) { return one.window == window; });
    if (held == _all.end()) held = _all.insert(held, {screen, window, nullptr, footOf(*window), window->size().height});
    held->widget = isInList(widget, *window) ? nullptr : &widget;  // a row may show another one by then
    held->at = heightIn(*window, widget);
}
// What agrees, in a window at rest: it may still be coming towards the player.
static const Node* answerAt(Point finger, const Node& window, const Node& around) {
    constexpr const char* ANSWERS[] = {"Button_Sure",    "Button_sure",    "Button_buy",      "Button_choose",
                                       "Button_compose", "Button_resolve", "Button_sell",     "Button_confirm",
                                       "Button_use",     "Button_lvup",    "Button_sure_get", "Button_onekey"};
    if (!around.visible()) return nullptr;
    for (const auto& child : around.children)
        if (const Node* const found = answerAt(finger, window, *child)) return found;
    if (std::find(std::begin(ANSWERS), std::end(ANSWERS), around.name) == std::end(ANSWERS)) return nullptr;
    const float left = window.position().x - window.anchor().x * window.size().width;
    const Point at = window.fromStage(around.centre());
    const bool near = std::abs(left + at.x - finger.x) < around.size().width / 2 + REACH &&
                      std::abs(footOf(window) + at.y - finger.y) < around.size().height / 2 + REACH;
    return near ? &around : nullptr;
}
void SteadyWindows::stepAside(UIBase& screen) {
    for (const auto& part : screen.root().children) {
        Node& window = *part;
        const Node* const answer = isMovable(window) ? answerAt(_finger, window, window) : nullptr;
        if (!answer) continue;
        const float foot = footOf(window), off = _finger.y - foot - heightIn(window, *answer);
        const float away = answer->size().height / 2 + REACH;
        const auto fits = [&](float by) { return foot + by >= BELOW && foot + by <= highest(window); };
        float by = off > 0 ? off - away : off + away;  // the shorter way
        if (!fits(by)) by = off > 0 ? off + away : off - away;
        if (!fits(by)) continue;
        Arranger::raise(window, by);
        _all.push_back({screen, &window, nullptr, foot + by, window.size().height, 0, by});
    }
}
void SteadyWindows::shows(UIBase& screen) {
    const auto isIt = [&screen](const ScreenRef& one) { return one.is(&screen); };
    if (!screen.root().visible() || isHiddenUntilFilled(screen) || std::any_of(_shown.begin(), _shown.end(), isIt))
        return;
    _shown.erase(std::remove_if(_shown.begin(), _shown.end(), [](const ScreenRef& one) { return !one; }), _shown.end());
    _shown.emplace_back(screen);
    if (backdropOf(screen.root())) stepAside(screen);
}
void SteadyWindows::arranged() {
    for (Held& one : _all) {
        if (!one.screen || !holds(one.screen->root(), one.window) || !one.window->visible()) continue;
        const float height = one.window->size().height;
        if (height == one.height) continue;
        const bool stands = one.widget && holds(*one.window, one.widget);
        if (!stands) one.at = one.at > one.height / 2 ? one.height : 0;  // the nearer edge of the window
        const float at = stands ? heightIn(*one.window, *one.widget) : one.at > 0 ? height : 0;
        const float foot = std::clamp(one.foot + one.at - at, BELOW, highest(*one.window)),
                    by = foot - footOf(*one.window);
        Arranger::raise(*one.window, by);
        one.moved += by;
        one.foot = foot;
        one.height = height;
        one.at = at;
    }
}
void SteadyWindows::centre() {
    for (const Held& one : std::exchange(_all, {}))
        if (one.screen && holds(one.screen->root(), one.window)) Arranger::raise(*one.window, -one.moved);
}
