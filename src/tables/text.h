#pragma once
#include "tables/table.h"

struct TAB_Des : Row {
    COLUMN(s_Describe);
};
TABLE(TAB_Des)

struct TAB_Error : Row {
    COLUMN(s_ErrorInformation);
    COLUMN(WhetherShow);
};
TABLE(TAB_Error)

struct TAB_Language : Row {
    COLUMN(s_Type);
    COLUMN(s_Word);
};
TABLE(TAB_Language)

struct TAB_LanguageClass : Row {
    COLUMN(s_Type);
};
TABLE(TAB_LanguageClass)

struct TAB_Loading : Row {
    COLUMN(s_Describe_cn);
};
TABLE(TAB_Loading)

struct TAB_LoadingPic : Row {
    COLUMN(Type);
    COLUMN(LevelMin);
    COLUMN(LevelMax);
    COLUMN(u_Picid);
};
TABLE(TAB_LoadingPic)

struct TAB_GradeName : Row {
    COLUMN(s_Name);
};
TABLE(TAB_GradeName)

struct TAB_ColorName : Row {
    COLUMN(s_Name);
};
TABLE(TAB_ColorName)

struct TAB_Mark : Row {
    COLUMN(Mark);
};
TABLE(TAB_Mark)

struct TAB_Download : Row {
    COLUMN(u_Reward);
};
TABLE(TAB_Download)

struct TAB_local : Row {
    COLUMN(s_Describe_cn);
};
TABLE(TAB_local)

struct TAB_Update : Row {
    COLUMN(s_Describe_cn);
};
TABLE(TAB_Update)

struct TAB_Privacy : Row {
    COLUMN(Type);
    COLUMN(s_Privacy);
};
TABLE(TAB_Privacy)

struct TAB_UserAgree : Row {
    COLUMN(Type);
    COLUMN(s_UserAgree);
};
TABLE(TAB_UserAgree)

struct TAB_Rule : Row {
    COLUMN(u_describeid);
};
TABLE(TAB_Rule)

struct TAB_WorldBulletin : Row {
    COLUMN(s_PublicNotice);
};
TABLE(TAB_WorldBulletin)

struct TAB_RandomName : Row {
    COLUMN(s_FirstName);
    COLUMN(s_LastName);
    COLUMN(s_GirlLastName);
};
TABLE(TAB_RandomName)

std::string g_getCoinCharacterByCoin(std::string_view currency);  // "￥" for "cny", right before the number
