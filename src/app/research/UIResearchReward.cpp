#include "frame/frame.h"
#include "kit/returns_popup.h"
#include "kit/rewards.h"

namespace {
// What the chosen heroes would give: the Awards `reward`.
class UIResearchReward : public UIBase {
    void onInit() override {
        showRewards(nodes["ListView_reward"], rewardsOf(_args["reward"]));
        nodes["Button_Sure"].onTap([this] { close(); });
    }
};
}  // namespace
SAMPLE(UIResearchReward, {{"reward", std::make_shared<Awards>(Awards{{.configid = HERO_EXP, .count = 5000},
                                                                     {.configid = HERO_ESSENCE, .count = 250}})}})
SCREEN(UIResearchReward)
