#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/rewards.h"

namespace {
// All that a draw can bring: `rewardpool` or `award`.
class PrizePreview : public UIBase {
    const std::vector<item::Award> prizes = rewardsOf(_args[_args.has("rewardpool") ? "rewardpool" : "award"]);
    void onInit() override { showRewards(nodes["ListView_hero"], prizes); }
};
Value samplePrizes() {
    return std::make_shared<std::vector<item::Award>>(
        awardsOf({{1003, 10}, {8002, 500}, {1008, 1}, {1001, 300}, {12516, 1}}));
}
}  // namespace
SCREEN_AS(PrizePreview, "UIActivityDivineReward")
SAMPLE(UIActivityDivineReward, {{"rewardpool", samplePrizes()}})
LAYOUT(UIActivityHeroReward, "UIActivityDivineReward")
SCREEN_AS(PrizePreview, "UIActivityHeroReward")
SAMPLE(UIActivityHeroReward, {{"award", samplePrizes()}})
