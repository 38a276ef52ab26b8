#include "kit/layer.h"

#include <algorithm>

#include "frame/ui_base.h"

DlgManager::Layer layerOf(UIBase& screen) {
    const auto& layers = g_manager->root.children;
    const auto own =
        std::find_if(layers.begin(), layers.end(), [&](auto& one) { return one.get() == screen.root().parent; });
    return DlgManager::Layer(own - layers.begin());
}
