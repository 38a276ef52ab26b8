#include "frame/steady_window.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/widgets/arranger.h"
#include "platform/widgets/stage.h"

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
static float heightIn(const Node& window, const Node& widget) { return window.fromStage(widget.centre()).y; }

void SteadyWindows::tapped(UIBase& screen, Node& widget) {
    Node* window = &widget;
    while (window->parent && window->parent != &screen.root()) window = window->parent;
    if (!window->parent || window->arrangement().fill || window->arrangement().moved) return;
    if (std::abs(window->arrangement().alignY) == 1) return;  // the window stays at its edge of the screen

    const auto isGone = [](const Held& one) { return !one.screen || !holds(one.screen->root(), one.window); };
    _all.erase(std::remove_if(_all.begin(), _all.end(), isGone), _all.end());
    auto held = std::find_if(_all.begin(), _all.end(), [=](const Held& one) { return one.window == window; });
    if (held == _all.end()) held = _all.insert(held, {screen, window, nullptr, footOf(*window), window->size().height});
    held->widget = isInList(widget, *window) ? nullptr : &widget;  // a list may use the row for other data
    held->at = heightIn(*window, widget);
}

void SteadyWindows::arranged() {
    constexpr float BELOW = 76, ABOVE = 40;  // room for the closing hint and for the ribbon
    for (Held& one : _all) {
        if (!one.screen || !holds(one.screen->root(), one.window) || !one.window->visible()) continue;
        const float height = one.window->size().height;
        if (height == one.height) continue;
        const bool stands = one.widget && holds(*one.window, one.widget);
        if (!stands) one.at = one.at > one.height / 2 ? one.height : 0;  // the nearer edge of the window
        const float at = stands ? heightIn(*one.window, *one.widget) : one.at > 0 ? height : 0;
        const float highest = std::max(BELOW, g_manager->stage->size().height - ABOVE - height);
        const float foot = std::clamp(one.foot + one.at - at, BELOW, highest), by = foot - footOf(*one.window);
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
