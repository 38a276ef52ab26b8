#pragma once
#include "tables/table.h"

struct TAB_LabyrinthMap : Row {
    COLUMN(u_Mould);
    COLUMN(u_Monster);
    COLUMN(Dropid);
    COLUMN(FightGroud);
};
TABLE(TAB_LabyrinthMap)

struct TAB_LabyrinthMould : Row {
    COLUMN(Mould);
    COLUMN(Place);
    COLUMN(EventType);
    COLUMN(EventParam);
    COLUMN(Auto);
    COLUMN(Effect);
};
TABLE(TAB_LabyrinthMould)

struct TAB_LabyrinthMonster : Row {
    COLUMN(Place);
    COLUMN(u_Monster);
};
TABLE(TAB_LabyrinthMonster)

struct TAB_LabyrinthBuff : Row {
    COLUMN(u_Attribute);
    COLUMN(s_AttrDes);
};
TABLE(TAB_LabyrinthBuff)

struct TAB_LabyrinthDivine : Row {
    COLUMN(u_Price);
    COLUMN(u_Reward);
};
TABLE(TAB_LabyrinthDivine)

struct TAB_LabyrinthGoal : Row {
    COLUMN(Number);
    COLUMN(Dropid);
    COLUMN(s_Name);
};
TABLE(TAB_LabyrinthGoal)

struct TAB_LabyrinthProblem : Row {
    COLUMN(s_Problem);
    COLUMN(s_Answer1);
    COLUMN(s_Answer2);
    COLUMN(s_Answer3);
    COLUMN(correct);
    COLUMN(Dropid1);
    COLUMN(Dropid2);
    COLUMN(Background);
};
TABLE(TAB_LabyrinthProblem)

struct TAB_LabyrinthTreasure : Row {
    COLUMN(key);
    COLUMN(Dropid);
    COLUMN(u_ShowItem);
    COLUMN(s_Description);
};
TABLE(TAB_LabyrinthTreasure)
