#include "app/handbook/biography.h"
#include "cache/HandbookCache.h"
#include "frame/frame.h"
#include "tables/collection.h"

namespace {
// The biography of the hero `HeroId`, with its reward if that is unclaimed.
class UIHandbookStory : public UIBase {
    const int64_t configid = _args["HeroId"].toInt();

    void onInit() override {
        _args.ignore("Getreward");
        nodes["Text_explain"].setText(g_tab<TAB_Biography>(configid)->s_Biography);
        nodes["Panel_item"].onTap([this] { claimBiographyReward(configid, bound([this] { drawUI(); })); });
        drawUI();
    }

    void drawUI() override {
        if (nodes["Panel_item"].setVisible(HandbookCache->isWaiting(configid)).visible())
            showBiographyReward(nodes["Panel_item_1"], nodes["Panel_get_effect"], configid);
    }
};
}  // namespace
SAMPLE(UIHandbookStory, {{"HeroId", 11407}})
SCREEN(UIHandbookStory)
