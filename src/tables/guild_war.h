#pragma once
#include "tables/table.h"

struct TAB_GuildWarAdv : Row {
    COLUMN(Type);
    COLUMN(RewardIndex);
    COLUMN(Param);
    COLUMN(u_Reward);
    COLUMN(s_Description);
};
TABLE(TAB_GuildWarAdv)

struct TAB_GuildWarAtk : Row {
    COLUMN(u_WinDorpid);
    COLUMN(LoseDorpid);
    COLUMN(AbWinDorpid);
    COLUMN(AbLoseDorpid);
    COLUMN(u_WinRecord);
    COLUMN(LoseRecord);
    COLUMN(AbWinRecord);
    COLUMN(AbLoseRecord);
    COLUMN(FightGround);
};
TABLE(TAB_GuildWarAtk)

struct TAB_GuildWarCraft : Row {
    COLUMN(Hp);
    COLUMN(PositionNum);
    COLUMN(StarNum);
    COLUMN(StarHp);
    COLUMN(ExtHp);
    COLUMN(Hp1);
    COLUMN(Hp2);
    COLUMN(Hp3);
    COLUMN(s_Name);
    COLUMN(Color);
    COLUMN(Animation);
};
TABLE(TAB_GuildWarCraft)

struct TAB_GuildWarGoods : Row {
    COLUMN(ItemID);
    COLUMN(Num);
    COLUMN(u_Price);
    COLUMN(LimitType);
    COLUMN(BuyLimit);
    COLUMN(Discount);
    COLUMN(NeedLv);
};
TABLE(TAB_GuildWarGoods)

struct TAB_GuildWarRank : Row {
    COLUMN(u_Rank);
    COLUMN(DropId);
};
TABLE(TAB_GuildWarRank)

struct TAB_GuildWarReward : Row {
    COLUMN(Dropid);
};
TABLE(TAB_GuildWarReward)

struct TAB_GuildWarShop : Row {
    COLUMN(NeedExp);
};
TABLE(TAB_GuildWarShop)
