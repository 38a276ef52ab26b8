#pragma once
#include "tables/table.h"

struct TAB_Attribute : Row {
    COLUMN(s_Describe);
    COLUMN(Percent);
    COLUMN(ChangeType);
    COLUMN(StartValue);
    COLUMN(f_FightValue);
    COLUMN(Display);
    COLUMN(Imitate);
    COLUMN(Icon);
    COLUMN(f_Percentage);
    COLUMN(f_Score);
};
TABLE(TAB_Attribute)

struct TAB_ExtraAttributes : Row {
    COLUMN(u_AddAtt);
    COLUMN(Duration);
    COLUMN(u_InfPvep);
    COLUMN(s_Describe);
    COLUMN(Icon);
};
TABLE(TAB_ExtraAttributes)

struct TAB_Character : Row {
    COLUMN(s_Name);
    COLUMN(u_Attribute);
    COLUMN(Weight);
};
TABLE(TAB_Character)
