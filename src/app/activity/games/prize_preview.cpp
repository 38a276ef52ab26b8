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
    return std::make_shared<std::vector<item::Award>>(awardsOf({{.itemid = 1003, .count = 10},
                                                                {.itemid = DIAMONDS, .count = 500},
                                                                {.itemid = 1008, .count = 1},
                                                                {.itemid = 1001, .count = 300},
                                                                {.itemid = 12516, .count = 1}}));
}
}  // namespace
SCREEN_AS(PrizePreview, "UIActivityDivineReward")
SAMPLE(UIActivityDivineReward, {{"rewardpool", samplePrizes()}})
LAYOUT(UIActivityHeroReward, "UIActivityDivineReward")
SCREEN_AS(PrizePreview, "UIActivityHeroReward")
SAMPLE(UIActivityHeroReward, {{"award", samplePrizes()}})
