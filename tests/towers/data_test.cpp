#include "client.h"
#include "tables/global_value.h"
#include "tables/tower.h"

TEST(TowersData, WhoeverOpensThePurgatoryTowerIsStrongEnoughForItsFirstFloor) {
    Client client;
    const auto last = g_tab<TAB_ClimbTower>(globalValue(PURGATORY_FLOOR));
    EXPECT_GE(last->FightValueRecommend, g_tab<TAB_PurgatoryTower>(1)->recommendation);
    // The row in the choice of towers tells when it opens.
    const std::string told = std::to_string(last->id) + "层";
    EXPECT_NE(g_tab<TAB_TowerChoice>(2)->s_Open.find(told), std::string_view::npos);
}
