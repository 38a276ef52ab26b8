#include "app/artifacts/UIMagic.h"
#include "app/artifacts/artifact_widgets.h"
#include "kit/splash.h"

namespace {
// An artifact has risen by a level. Opened with its records before and after.
class UIMagicLevelUp : public Splash {
    const Artifact before = *_args[0].to<Artifact>(), now = *_args[1].to<Artifact>();

    static Attributes valuesOf(const Artifact& one) { return attributesOf(artifactLevel(one.lv).u_Attribute.pairs()); }

    void onInit() override {
        if (auto* hub = g_manager->find<ArtifactHub>("UIMagic")) hub->setOneKeyStop();
        celebrate("Panel_lvup_effect", 9);
        nodes["Image_magic"].setPicture(lookOf(now.configid, now.skinid).picture());
        nodes["Text_lvup"].setText(lookOf(now.configid, 0).name);
        nodes["Text_lvup_now"].setText(before.lv);
        nodes["Text_lvup_next"].setText(now.lv);
        drawAttributes(nodes["ListView_att"], change(valuesOf(before), valuesOf(now)));
    }
};

Value sampleAt(int64_t lv) { return std::make_shared<Artifact>(Artifact{.configid = 1, .lv = lv}); }
}  // namespace
SAMPLE(UIMagicLevelUp, Value::list({sampleAt(3), sampleAt(4)}))
SCREEN(UIMagicLevelUp)
