#include "data_checks.h"
#include "tables/tower.h"

TEST(TowerData, IdsNameRows) {
    Client client;
    fights<TAB_ClimbTower>();
    fights<TAB_PurgatoryTower>();
    gives(&TAB_ClimbTower::FirstDrop, &TAB_ClimbTower::ResDrop);
    gives(&TAB_PurgatoryTower::FirstDrop, &TAB_PurgatoryTower::ResDrop);
    gives(&TAB_PurgatoryPrice::DropId);
}
