#include "views.h"

#include <algorithm>

#include "driver.h"

void addView(const Node& node, View& view) {
    if (!node.visible()) return;
    view.push_back(node.name + "=" + node.text() + node.picture() + std::to_string(int(node.percent())) +
                   (node.grey() ? "g" : "") + (node.bright() ? "b" : "") + (node.dot().on ? "!" : ""));
    for (const auto& child : node.children) addView(*child, view);
}

void addDots(const Node& node, View& view) {
    if (!node.visible()) return;
    if (node.dot().on) view.push_back(node.name + " " + std::to_string(node.dot().number));
    for (const auto& child : node.children) addDots(*child, view);
}

std::string difference(const View& before, const View& after) {
    const auto [one, other] = std::mismatch(before.begin(), before.end(), after.begin(), after.end());
    if (one == before.end() && other == after.end()) return "";
    return (one == before.end() ? "nothing" : *one) + " -> " + (other == after.end() ? "nothing" : *other);
}

const Node* nextToTouch(const Node& node, std::set<std::string>& tried) {
    if (!node.visible()) return nullptr;
    for (const auto& child : node.children)
        if (const Node* const found = nextToTouch(*child, tried)) return found;
    const bool isNew = node.touchable() && !node.name.empty() && !tried.count(node.name) && placeToTouch(node);
    return isNew && tried.insert(node.name).second ? &node : nullptr;
}
