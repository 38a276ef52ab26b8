#include "client.h"
#include "tables/collection.h"
#include "tables/hero.h"
#include "tables/monster.h"

TEST(HeroData, HeroesHaveARewardForTheirStoryAndTheCampOfTheirTwin) {
    Client client;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) {
        EXPECT_GT(g_tab<TAB_Biography>(hero.id)->u_Reward.size(), 0u) << "TAB_Biography " << hero.id;
        // Told ids of monsters meet those of heroes: both tables then show the same camp.
        const auto twin = g_tab<TAB_Monster>(hero.id);
        EXPECT_TRUE(!twin || twin->HeroRace == hero.HeroRace) << "TAB_Monster " << hero.id;
    }
}
