#include "client.h"
#include "kit/rewards.h"
#include "tables/island.h"

TEST(AdventureData, MoreDamageToTheDimensionalBossGivesMore) {
    Client client;
    std::vector<item::Award> before;
    for (const TAB_BossLevelReward& goal : g_tabSrc<TAB_BossLevelReward>()) {
        const std::vector<item::Award> rewards = dropRewards(goal.Reward);
        for (size_t i = 0; i < before.size(); i++) EXPECT_GT(rewards.at(i).count, before[i].count) << goal.id;
        before = rewards;
    }
}
