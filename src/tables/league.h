#pragma once
#include "tables/table.h"

struct TAB_GroupFight : Row {
    COLUMN(u_RankAtk);
    COLUMN(u_RankDef);
    COLUMN(winscore);
    COLUMN(lostscore);
};
TABLE(TAB_GroupFight)

struct TAB_GroupMenu : Row {
    COLUMN(Type);
    COLUMN(Param);
};
TABLE(TAB_GroupMenu)

struct TAB_GroupReward : Row {
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Dropid);
    COLUMN(Postid);
    COLUMN(s_Name);
};
TABLE(TAB_GroupReward)

struct TAB_GroupSearch : Row {
    COLUMN(ScoreMin);
    COLUMN(ScoreMax);
    COLUMN(Weight);
};
TABLE(TAB_GroupSearch)
