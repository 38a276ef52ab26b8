#pragma once
#include "tables/table.h"

struct TAB_Arrangment : Row {
    COLUMN(s_Name);
    COLUMN(u_Point);
    COLUMN(NeedLv);
    COLUMN(u_IconShow);
};
TABLE(TAB_Arrangment)

struct TAB_ArrangmentAtt : Row {
    COLUMN(GroupId);
    COLUMN(s_Name);
    COLUMN(s_AttShow);
    COLUMN(s_AttShowLock);
    COLUMN(Icon);
    COLUMN(u_RaceGroup);
    COLUMN(u_AttAdd);
    COLUMN(Priority);
    COLUMN(s_Explain);
};
TABLE(TAB_ArrangmentAtt)

struct TAB_Formation : Row {
    COLUMN(u_Race);
    COLUMN(Icon);
};
TABLE(TAB_Formation)

struct TAB_GotoBattle : Row {
    COLUMN(HeroType);
    COLUMN(u_Arrange);
};
TABLE(TAB_GotoBattle)

struct TAB_Deploy : Row {
    COLUMN(u_Arrange);
};
TABLE(TAB_Deploy)

struct TAB_Defense : Row {
    COLUMN(DefendCoeff);
};
TABLE(TAB_Defense)

struct TAB_SupportAtt : Row {
    COLUMN(s_BuffDes);
};
TABLE(TAB_SupportAtt)
