#include "kit/line_scene.h"

#include "frame/ui_base.h"

LineScene* findLineScene(int64_t fightType) {
    for (UIBase* screen : g_manager->screens)
        if (auto* scene = dynamic_cast<LineScene*>(screen); scene && scene->fightType() == fightType) return scene;
    return nullptr;
}

LineScene* findLineScene() {
    LineScene* lowest = nullptr;
    for (UIBase* screen : g_manager->screens)
        if (auto* scene = dynamic_cast<LineScene*>(screen))
            if (!lowest || scene->fightType() < lowest->fightType()) lowest = scene;
    return lowest;
}
