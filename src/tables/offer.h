#pragma once
#include "tables/table.h"

struct TAB_ExtraGift : Row {
    COLUMN(Type);
    COLUMN(TypeLevel);
    COLUMN(Level);
    COLUMN(u_Gift);
    COLUMN(u_Cost);
    COLUMN(IsValue);
    COLUMN(Post);
    COLUMN(PostLevel);
    COLUMN(u_PostReward);
    COLUMN(TypeIcon);
    COLUMN(TypeBanner);
    COLUMN(s_TypeName);
    COLUMN(Discount);
    COLUMN(u_refresh);
};
TABLE(TAB_ExtraGift)

struct TAB_ExtraInterval : Row {
    COLUMN(Channel);
    COLUMN(u_Level);
    COLUMN(ExtraInterval);
    COLUMN(Vip);
};
TABLE(TAB_ExtraInterval)

struct TAB_GiftPop : Row {
    COLUMN(Type);
    COLUMN(Parameter);
    COLUMN(RechargeType);
    COLUMN(KeepTime);
    COLUMN(VipLv);
    COLUMN(LvMin);
    COLUMN(LvMax);
    COLUMN(ResetType);
    COLUMN(ShowNum);
    COLUMN(ShowPosition);
    COLUMN(ActivityBtn);
    COLUMN(s_Title);
};
TABLE(TAB_GiftPop)

struct TAB_Glitter : Row {
    COLUMN(s_Name);
    COLUMN(Glitter);
    COLUMN(Diamond);
};
TABLE(TAB_Glitter)

struct TAB_Gold : Row {
    COLUMN(u_Consume);
    COLUMN(Time);
    COLUMN(Profit);
    COLUMN(ActivityTime);
};
TABLE(TAB_Gold)

struct TAB_GoldCoin : Row {
    COLUMN(Gold);
    COLUMN(Weight);
};
TABLE(TAB_GoldCoin)

struct TAB_GoldWeight : Row {
    COLUMN(Weight);
};
TABLE(TAB_GoldWeight)

struct TAB_LuckyTurnbox : Row {
    COLUMN(Turntable1);
    COLUMN(Reward1);
    COLUMN(Reward2);
};
TABLE(TAB_LuckyTurnbox)

struct TAB_LuckyTurntable : Row {
    COLUMN(Turntable1);
    COLUMN(Turntable2);
    COLUMN(Rewardtype);
    COLUMN(Weight1);
    COLUMN(Weight2);
};
TABLE(TAB_LuckyTurntable)

struct TAB_LuckyTurnTimes : Row {
    COLUMN(Type);
    COLUMN(Itemid);
    COLUMN(Itemnum);
    COLUMN(Num);
    COLUMN(VIP);
    COLUMN(Point);
};
TABLE(TAB_LuckyTurnTimes)

struct TAB_LuckyTurnreward : Row {
    COLUMN(Place);
    COLUMN(Itemid);
    COLUMN(Num);
    COLUMN(Weight);
};
TABLE(TAB_LuckyTurnreward)
