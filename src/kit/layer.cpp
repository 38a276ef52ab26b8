#include "kit/layer.h"

#include <algorithm>

#include "frame/ui_base.h"
#include "platform/widgets/stage.h"

DlgManager::Layer layerOf(UIBase& screen) {
    const auto& layers = g_manager->root.children;
    const auto own =
        std::find_if(layers.begin(), layers.end(), [&](auto& one) { return one.get() == screen.root().parent; });
    return DlgManager::Layer(own - layers.begin());
}

bool isInFront(UIBase& screen) {
    const Size seen = g_manager->stage->size();
    const Node* at = g_manager->stage->hit({seen.width / 2, seen.height / 2});
    while (at && at != &screen.root()) at = at->parent;
    return at;
}
