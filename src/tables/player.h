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

// Advantages that grow with the VIP level (VIPType).
enum Privilege : int64_t {
    GUILD_GAME_FINDS = 17,
    FREE_QUICK_IDLES = 10011,
    PAID_QUICK_IDLES = 10012,
    FREE_TOWER_SWEEPS = 10021,
    BOUGHT_TOWER_SWEEPS = 10022,
    BOUGHT_INSTANCES = 10032,
    FREE_ARENA_CHALLENGES = 10041,
    BOUGHT_DIMENSION_ATTEMPTS = 10052,
    FREE_CHAOS_ATTEMPTS = 10071,
    BOUGHT_CHAOS_ATTEMPTS = 10072,
    HERO_BAG_ROOM = 20001,
    IDLE_HOURS = 30000,
    ALL_HERO_CHALLENGES = 30020,
    BOUGHT_ALL_HERO_CHALLENGES = 30021,
    PURGATORY_ATTEMPTS = 90011,
    TREASURE_WAR_ATTEMPTS = 90022,
    SUPREME_TRIES = 100000,
    BOUGHT_SUPREME_TRIES = 100001,
    PEAK_TRIES = 100010,
    BOUGHT_PEAK_TRIES = 100011,
    FREE_DATES = 200001
};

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

enum : int64_t {  // rows with the prices of the first purchase, the second, and so on
    TOWER_PRICES = 1,
    QUICK_IDLE_PRICES = 2,
    GUILD_COPY_PRICES = 9,
    DIMENSION_BOSS_PRICES = 12,
    CHAOS_PRICES = 13,
    LADDER_PRICES = 13,
    TREASURE_WAR_PRICES = 16,
    ALL_HERO_PRICES = 17,
    SUPREME_PRICES = 18,
    PEAK_PRICES = 19
};

struct TAB_Thumbsup : Row {
    COLUMN(Limit);
    COLUMN(TopNum);
};
TABLE(TAB_Thumbsup)

RowOf<TAB_Vip> g_getVipData(int64_t VIPType, int64_t param);
// Rows of TAB_Vip whose value is the same for every VIP level.
enum FixedAllowance : int64_t { LADDER_PURCHASES = 19, ALL_HERO_A_DAY = 320, ALL_HERO_PURCHASES_A_DAY = 321 };
int64_t allowanceOf(FixedAllowance);
int64_t g_getVipCount(int64_t VIPType, int64_t vip);  // what a privilege gives at a VIP level
// The price of the next purchase. Beyond the list it stays at the last price.
int64_t purchasePrice(int64_t kind, int64_t purchasesMade);
int64_t g_getPlayerVipLevel(int64_t vipexp);
