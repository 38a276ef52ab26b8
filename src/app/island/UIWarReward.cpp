#include "app/island/treasure_war.h"
#include "kit/goals.h"

// The star boxes of a `stage`, as a list.
class UIWarReward : public UIBase {
    const int64_t stage = _args["stage"].toInt();

    void onInit() override {
        drawOn<treasure::MSG_TREASURE_GETBOXREWARD_RESP, treasure::MSG_TREASURE_INFO_RESP>();
        drawUI();
    }

    void drawUI() override {
        const auto claim = [this](const Goal& box) { claimStarBox(stage, box.key); };
        const auto go = [this](const Goal&) {
            close();
            openWarStage(stage);
        };
        drawGoals(*this, TreasureCache->starBoxes(stage), claim, go);
    }
};
SAMPLE(UIWarReward, {{"stage", 2}})
SCREEN(UIWarReward)
