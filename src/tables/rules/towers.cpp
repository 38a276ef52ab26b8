#include "tables/rules.h"

REFERS(TAB_PurgatoryPrice, TAB_Drop, DropId)
REFERS(TAB_ClimbTower TAB_PurgatoryTower, TAB_Drop, FirstDrop, ResDrop)
REFERS(TAB_ClimbTower TAB_PurgatoryTower, TAB_FightGround, FightGround)
REFERS(TAB_TowerChoice, TAB_Item, u_ItemShow)
REFERS(TAB_ClimbTower TAB_PurgatoryTower, TAB_Monster, u_Monster)
REFERS(TAB_TowerChoice, screen, s_OpenUI)
