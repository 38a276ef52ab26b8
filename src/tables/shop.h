#pragma once
#include "tables/table.h"

struct TAB_Currency : Row {
    COLUMN(s_Kind);
    COLUMN(s_Sign);
};
TABLE(TAB_Currency)

struct TAB_Shop : Row {
    COLUMN(u_DisplayCost);
    COLUMN(CostBase);
    COLUMN(ManualRenovate);
    COLUMN(RenovateLimit);
    COLUMN(u_Param);
    COLUMN(SourceID);
    COLUMN(CostType);
    COLUMN(RenovateType);
};
TABLE(TAB_Shop)

enum : int64_t {  // rows that the code refers to
    LADDER_SHOP = 14,
    PURGATORY_SHOP = 21,
    PURGATORY_STARS_SHOP = 22,
    DIMENSION_BOSS_SHOP = 23,
    LEAGUE_SHOP = 24,
    CONTEST_SHOP = 25,
    FIRST_TREASURE_SHOP = 26  // one for each kind of treasure
};

constexpr int64_t FREE_BY_TIMER = 3;  // a RenovateType: free refreshes come back one by one

struct TAB_SimpleShop : Row {
    COLUMN(u_CostID);
};
TABLE(TAB_SimpleShop)

struct TAB_Goods : Row {
    COLUMN(GroupID);
    COLUMN(ShopPosition);
    COLUMN(ItemID);
    COLUMN(Num);
    COLUMN(Drop);
    COLUMN(Show);
    COLUMN(Weight);
    COLUMN(u_Price);
    COLUMN(LimitShow);
    COLUMN(LimitType);
    COLUMN(BuyLimit);
    COLUMN(Discount);
    COLUMN(Hot);
    COLUMN(New);
    COLUMN(LvMin);
    COLUMN(LvMax);
    COLUMN(BuyLvMin);
    COLUMN(BuyLvMax);
    COLUMN(BuyStarMin);
    COLUMN(Initial);
    COLUMN(Label);
    COLUMN(BuyVipMin);
};
TABLE(TAB_Goods)

struct TAB_ShopBox : Row {
    COLUMN(FreeTime);
};
TABLE(TAB_ShopBox)

struct TAB_ShopBuy : Row {
    COLUMN(Type);
    COLUMN(Number);
    COLUMN(u_Goods);
    COLUMN(u_Cost);
    COLUMN(Weight);
};
TABLE(TAB_ShopBuy)

struct TAB_SlugMain : Row {
    COLUMN(UpSlug1Gp);
    COLUMN(Lv);
};
TABLE(TAB_SlugMain)

struct TAB_Tool : Row {
    COLUMN(Type);
    COLUMN(Star);
};
TABLE(TAB_Tool)

struct TAB_ToolBuild : Row {
    COLUMN(NeedLv);
};
TABLE(TAB_ToolBuild)
