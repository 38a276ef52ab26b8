#include "tables/shop.h"

#include "tables/common.h"
#include "tables/rules.h"

REFERS(TAB_StrongerHero, TAB_Hero, u_TeamHero)
REFERS(TAB_Goods, TAB_Item, ItemID)
REFERS(TAB_Shop, TAB_Item, u_DisplayCost, CostType)
REFERS(TAB_MainReminder, TAB_Item, u_Reward)
REFERS(TAB_Goods, TAB_Shop, GroupID)
REFERS(TAB_StrongerClass, TAB_Source, Jump, u_Source)
REFERS(TAB_CampJump, TAB_Source, JumpID)
REFERS(TAB_MainReminder, TAB_Source, JumpId)
REFERS(TAB_Shop, TAB_Source, SourceID)
REFERS(TAB_Stronger, TAB_Source, SourceId)
REFERS(TAB_StrongerItem, TAB_Source, u_Sourceid)
REFERS(TAB_Goods, amount, u_Price)
REFERS(TAB_Exchange, amount, u_Cost)
REFERS(TAB_Gold, amount, u_Consume)
REFERS(TAB_HangupTime, amount, u_Itemid)
REFERS(TAB_SimpleShop, amount, u_CostID)
REFERS(TAB_WildCatch, amount, u_ItemId, u_Instead)
