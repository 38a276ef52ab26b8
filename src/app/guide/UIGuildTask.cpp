#include "app/guide/overlay.h"
#include "cache/GuideCache.h"
#include "frame/frame.h"
#include "kit/effect.h"

// The overlay of the strong guide; drawUI() draws the step g_learn_id anew. With `magicGuide` it points at the fifth
// artifact of the showcase instead, without dimming.
class UIGuildTask : public GuideOverlay {
    const bool magicGuide = _args["magicGuide"].toBool();

    void onInit() override {
        GuideOverlay::onInit();
        drawUI();
    }

    void drawUI() override {
        if (!magicGuide) return drawStep(strongStep(g_learn_id));
        drawStep({.locked = strongStep(g_learn_id).locked}, 0);
    }

    Node* findTarget() override {
        if (!magicGuide) return GuideOverlay::findTarget();
        UIBase* const showcase = g_manager->find("UIMagicShow");
        return showcase ? showcase->root().find("Panel_magic_effect_5") : nullptr;
    }

    void screenIsGone() override { GuideCache->passUnseen(GuideStep(guideTaskData)); }
    void skip() override { GuideCache->skipGroup(); }

    void missed() override {
        constexpr int64_t PULSE = 85;
        if (Node& place = nodes["Panel_pulse"]; place.children.empty()) playEffect(place, PULSE);
    }
};
SCREEN(UIGuildTask)
KIND(UIGuildTask, Always)
