#pragma once
#include "tables/table.h"

struct TAB_WildCatch : Row {
    COLUMN(Sort);
    COLUMN(FreeGive);
    COLUMN(u_ItemId);
    COLUMN(u_Instead);
};
TABLE(TAB_WildCatch)

struct TAB_ProphetCards : Row {
    COLUMN(u_Demand);
};
TABLE(TAB_ProphetCards)

struct TAB_ProphetCrystal : Row {
    COLUMN(s_Des1);
    COLUMN(u_ShowItem1);
    COLUMN(s_Des2);
    COLUMN(u_ShowItem2);
};
TABLE(TAB_ProphetCrystal)

struct TAB_ProphetExchange : Row {
    COLUMN(Race);
    COLUMN(Star);
    COLUMN(u_Demand);
};
TABLE(TAB_ProphetExchange)
