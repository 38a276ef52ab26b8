#pragma once
#include "tables/table.h"

struct TAB_RoleExp : Row {
    COLUMN(Exp);
    COLUMN(HeroLvDrop);
    COLUMN(RiskValueLimit);
};
TABLE(TAB_RoleExp)

struct TAB_RoleHead : Row {
    COLUMN(s_HeadIcon);
    COLUMN(Quality);
    COLUMN(Sort);
    COLUMN(s_Describe);
};
TABLE(TAB_RoleHead)

struct TAB_RoleHeadFrame : Row {
    COLUMN(s_Name);
    COLUMN(HeadFrameIcon);
    COLUMN(Sort);
    COLUMN(u_Rule);
    COLUMN(UseShow);
    COLUMN(s_Activate);
    COLUMN(s_Describe);
    COLUMN(Effective);
};
TABLE(TAB_RoleHeadFrame)

struct TAB_RoleModel : Row {
    COLUMN(s_Modelid);
    COLUMN(s_HeadIcon);
    COLUMN(Quality);
    COLUMN(Sort);
    COLUMN(u_AddAttribute);
    COLUMN(u_Rule);
    COLUMN(s_Describe);
};
TABLE(TAB_RoleModel)

struct TAB_RoleTitle : Row {
    COLUMN(s_Name);
    COLUMN(TitlesIcon);
    COLUMN(u_AddAttribute);
    COLUMN(s_Describe);
    COLUMN(Effective);
    COLUMN(s_EffDes);
    COLUMN(u_Rule);
    COLUMN(Sourse);
};
TABLE(TAB_RoleTitle)

struct TAB_HeadPortrait : Row {
    COLUMN(Type);
    COLUMN(Headtype);
    COLUMN(s_Name);
    COLUMN(Quality);
    COLUMN(Photoid);
    COLUMN(s_Unlock);
    COLUMN(Time);
    COLUMN(Configure);
};
TABLE(TAB_HeadPortrait)

struct TAB_CharacterImage : Row {
    COLUMN(s_Name);
    COLUMN(Configure);
    COLUMN(Quality);
    COLUMN(SpeciesLv);
    COLUMN(NeedItemNum);
    COLUMN(InitialStar);
    COLUMN(s_Unlock);
    COLUMN(s_Describe);
};
TABLE(TAB_CharacterImage)

struct TAB_Protagonist : Row {
    COLUMN(Num);
    COLUMN(Starlevel);
    COLUMN(u_Ability);
    COLUMN(u_AbilityExx);
    COLUMN(u_NeedItemNum);
};
TABLE(TAB_Protagonist)

struct TAB_Vip : Row {
    COLUMN(VIPType);
    COLUMN(param);
    COLUMN(u_Configure);
    COLUMN(Type);
    COLUMN(s_Description);
    COLUMN(New);
    COLUMN(ValueUp);
    COLUMN(Top);
};
TABLE(TAB_Vip)

struct TAB_VipPrivilege : Row {
    COLUMN(Vip);
    COLUMN(VipExp);
    COLUMN(s_title);
    COLUMN(u_WeekGiftsCost);
};
TABLE(TAB_VipPrivilege)

struct TAB_PurchaseTimes : Row {
    COLUMN(u_Price);
};
TABLE(TAB_PurchaseTimes)

struct TAB_Thumbsup : Row {
    COLUMN(Limit);
    COLUMN(TopNum);
};
TABLE(TAB_Thumbsup)

RowOf<TAB_Vip> g_getVipData(int64_t VIPType, int64_t param);
int64_t g_getVipCount(int64_t VIPType, int64_t vip);         // what a privilege gives at a VIP level
int64_t purchasePrice(int64_t kind, int64_t purchasesMade);  // of the next one; behind the list the last price holds
int64_t g_getPlayerVipLevel(int64_t vipexp);
