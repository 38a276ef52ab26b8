#pragma once
#include "tables/table.h"

struct TAB_ClimbTower : Row {
    COLUMN(s_Name);
    COLUMN(Type);
    COLUMN(Formationid);
    COLUMN(Level);
    COLUMN(u_Monster);
    COLUMN(FightGround);
    COLUMN(FirstDrop);
    COLUMN(ResDrop);
    COLUMN(FightValueRecommend);
    COLUMN(NeedRace);
};
TABLE(TAB_ClimbTower)

struct TAB_Tower : Row {
    COLUMN(Type);
    COLUMN(Class);
    COLUMN(Star);
    COLUMN(u_Need);
};
TABLE(TAB_Tower)

struct TAB_TowerChoice : Row {
    COLUMN(IconShow);
    COLUMN(s_Open);
    COLUMN(u_ItemShow);
    COLUMN(s_OpenUI);
};
TABLE(TAB_TowerChoice)

struct TAB_PurgatoryTower : Row {
    COLUMN(s_Name);
    COLUMN(IsMaster);
    COLUMN(Level);
    COLUMN(FightGround);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(FirstDrop);
    COLUMN(ResDrop);
    COLUMN(s_Video);
    COLUMN(u_StarType);
    COLUMN(recommendation);
};
TABLE(TAB_PurgatoryTower)

struct TAB_PurgatoryTask : Row {
    COLUMN(Type);
    COLUMN(Compare);
    COLUMN(HeroType);
    COLUMN(Progress);
    COLUMN(IsFight);
    COLUMN(s_Describe);
};
TABLE(TAB_PurgatoryTask)

struct TAB_PurgatoryPrice : Row {
    COLUMN(Type);
    COLUMN(Index);
    COLUMN(Star);
    COLUMN(DropId);
};
TABLE(TAB_PurgatoryPrice)
