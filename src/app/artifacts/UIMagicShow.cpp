#include "app/artifacts/UIMagic.h"
#include "app/artifacts/artifact_widgets.h"
#include "cache/RechargeCache.h"
#include "kit/openers.h"

namespace {
// All five artifacts; a tap on one shows it in the hub. With `showguide` the artifact guide begins here.
class UIMagicShow : public UIBase {
    static constexpr int64_t SLOTS = 5;
    const bool showguide = _args["showguide"].toBool();

    void onInit() override {
        g_closeDlgWithName("UISureAgain");
        drawUI();
        if (showguide) guideThroughArtifacts();
    }

    void drawUI() override {
        for (int64_t configid = 1; configid <= SLOTS; configid++) {
            const ArtifactLook look = lookOf(configid);
            const bool locked = !ArtifactCache->find(configid);
            Node& slot = nodes[{"Panel_magic_effect_", configid}].onTap([this, configid] { choose(configid); });
            showModel(slot, look.model, locked ? "black" : "holdon", .8f, locked);
            nodes[{"Text_magic_name_", configid}].setText(look.name);
        }
    }

    void choose(int64_t configid) {
        if (!ArtifactCache->count() || configid > ArtifactCache->reachable()) return g_showTipsById(1525 /*尚未解锁*/);
        if (auto* hub = g_manager->find<ArtifactHub>("UIMagic")) hub->showArtifact(configid);
        closeUI();
    }

    void closeUI() override {
        close();
        RechargeCache->pushGift();
    }

    void onExit() override { g_closeDlgWithName("UIGuildTask"); }  // the artifact guide points into this screen
};
}  // namespace
SCREEN(UIMagicShow)
