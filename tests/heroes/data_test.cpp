#include "client.h"
#include "tables/collection.h"
#include "tables/hero.h"
#include "tables/monster.h"

TEST(HeroData, HeroesHaveARewardForTheirStoryAndTheCampOfTheirTwin) {
    Client client;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) {
        EXPECT_GT(g_tab<TAB_Biography>(hero.id)->u_Reward.size(), 0u) << "TAB_Biography " << hero.id;
        // Some monsters and heroes have the same id, and both tables show the camp. It must be the same.
        const auto twin = g_tab<TAB_Monster>(hero.id);
        EXPECT_TRUE(!twin || twin->HeroRace == hero.HeroRace) << "TAB_Monster " << hero.id;
    }
}
