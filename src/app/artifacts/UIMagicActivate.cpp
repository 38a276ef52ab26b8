#include "app/artifacts/artifact_widgets.h"
#include "kit/splash.h"

namespace {
// Celebrates the artifact `magicId`, or where that is 0 the skin `skinId`. The last artifact leads on to the showcase.
class UIMagicActivate : public Splash {
    const int64_t magicId = _args["magicId"].toInt(), skinId = _args["skinId"].toInt();

    void onInit() override {
        constexpr int64_t NEW_ARTIFACT = 99, NEW_SKIN = 112;
        celebrate("Panel_win_effect", magicId ? NEW_ARTIFACT : NEW_SKIN);
        const ArtifactLook look = lookOf(magicId, magicId ? 0 : skinId);
        nodes["Text_title"].setText(magicId ? "获得神器" : "幻化激活");
        nodes["Text_name"].setText(look.name);
        showModel(nodes["Panel_magic_effect"], look.model, "holdon", 1.5f);
        if (marlo()) nodes["Image_skill_name"].setPicture(look.skillPicture());
        const List bonuses = magicId ? artifactLevel(1).u_Attribute : g_tab<TAB_ArtifactTrans>(skinId)->u_Attribute;
        drawAttributes(nodes["ListView_att"], attributesOf(bonuses.pairs()));
    }

    void after() override {
        if (magicId != int64_t(g_tabSrc<TAB_Artifact>().size())) return;
        g_closeDlgWithName("UIReward");
        if (!marlo()) g_openDlgWithName("UIMagicShow", DlgManager::_ui, {{"showguide", true}});
    }
};
}  // namespace
SAMPLE(UIMagicActivate, {{"magicId", 2}, {"skinId", 0}})
SCREEN(UIMagicActivate)
KIND(UIMagicActivate, Result)
