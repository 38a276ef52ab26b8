#pragma once
#include "tables/table.h"

struct TAB_Area : Row {
    COLUMN(ProvinceId);
    COLUMN(s_ProvinceName);
    COLUMN(CityId);
    COLUMN(s_CityName);
};
TABLE(TAB_Area)

struct TAB_Holiday : Row {
    COLUMN(Year);
    COLUMN(Month);
    COLUMN(Day);
    COLUMN(IsHoliday);
};
TABLE(TAB_Holiday)

struct TAB_Music : Row {
    COLUMN(s_Path);
    COLUMN(Type);
    COLUMN(LoadType);
    COLUMN(Loop);
};
TABLE(TAB_Music)

struct TAB_MusicLoad : Row {
    COLUMN(s_Name);
    COLUMN(Loop);
    COLUMN(s_Describe);
};
TABLE(TAB_MusicLoad)

struct TAB_ReVideo : Row {
    COLUMN(time);
};
TABLE(TAB_ReVideo)

struct TAB_BuryingPoint : Row {
    COLUMN(s_Name);
    COLUMN(s_Explain);
};
TABLE(TAB_BuryingPoint)

struct TAB_Gm : Row {
    COLUMN(u_Item);
    COLUMN(s_Des);
};
TABLE(TAB_Gm)

struct TAB_ModelInfo : Row {
    COLUMN(Cloud);
};
TABLE(TAB_ModelInfo)
