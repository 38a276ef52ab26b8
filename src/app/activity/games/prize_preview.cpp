#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/rewards.h"

namespace {
// All prizes that a draw can bring. Opened with `rewardpool` or `award`.
class PrizePreview : public UIBase {
    const std::vector<item::Award> prizes = rewardsOf(_args[_args.has("rewardpool") ? "rewardpool" : "award"]);
    void onInit() override { showRewards(nodes["ListView_hero"], prizes); }
};

Value samplePrizes() {
    return std::make_shared<std::vector<item::Award>>(awardsOf({{.itemid = SENIOR_SCROLL, .count = 10},
                                                                {.itemid = DIAMONDS, .count = 500},
                                                                {.itemid = SUMMON_CRYSTAL, .count = 1},
                                                                {.itemid = BREAK_STONE, .count = 300},
                                                                {.itemid = 12516, .count = 1}}));
}
}  // namespace
SCREEN_AS(PrizePreview, "UIActivityDivineReward")
SAMPLE(UIActivityDivineReward, {{"rewardpool", samplePrizes()}})
LAYOUT(UIActivityHeroReward, "UIActivityDivineReward")
SCREEN_AS(PrizePreview, "UIActivityHeroReward")
SAMPLE(UIActivityHeroReward, {{"award", samplePrizes()}})
