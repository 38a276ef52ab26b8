#pragma once
#include "tables/table.h"

struct TAB_ActivityDescribe : Row {
    COLUMN(s_activity);
    COLUMN(Difference);
    COLUMN(Activityid);
    COLUMN(s_Name);
    COLUMN(Showtime);
    COLUMN(Popup);
    COLUMN(PopupID);
    COLUMN(PopLevel);
    COLUMN(PopStage);
    COLUMN(PopVip);
    COLUMN(PopType);
    COLUMN(PopParam);
    COLUMN(LvOpen);
    COLUMN(VipOpen);
    COLUMN(PassOpen);
    COLUMN(Photoid);
    COLUMN(Pictureid);
    COLUMN(Buttonid);
    COLUMN(Effectid);
    COLUMN(s_ColorId);
    COLUMN(DownShow);  // 1: listed among the opening events; a table may lack the column
};
TABLE(TAB_ActivityDescribe)

struct TAB_ActivityClassify : Row {
    COLUMN(s_Describe);
    COLUMN(u_Type);
};
TABLE(TAB_ActivityClassify)

struct TAB_ActivityJump : Row {
    COLUMN(Jumpid);
    COLUMN(u_JumpAct);
    COLUMN(JumpOtherid);
    COLUMN(JumpActType);
    COLUMN(s_Describe);
};
TABLE(TAB_ActivityJump)

struct TAB_ActivityCharge : Row {
    COLUMN(Product);
    COLUMN(Exp);
    COLUMN(Giftid);
    COLUMN(Diamond);
    COLUMN(Limitreward);
    COLUMN(Doubletimes);
    COLUMN(Limittimes);
    COLUMN(Type);
    COLUMN(Icon);
    COLUMN(s_Title);
    COLUMN(s_Describe);
    COLUMN(s_Kind);
    COLUMN(ActivityGift);
    COLUMN(Popup);
};
TABLE(TAB_ActivityCharge)

struct TAB_ActivityChargegift : Row {
    COLUMN(privilegeType);
    COLUMN(minLv);
    COLUMN(maxLv);
    COLUMN(diamond);
    COLUMN(gold);
    COLUMN(giftid);
    COLUMN(recharge);
    COLUMN(keepDay);
    COLUMN(icon);
    COLUMN(s_title);
    COLUMN(s_describe);
};
TABLE(TAB_ActivityChargegift)

struct TAB_ActivityCard : Row {
    COLUMN(Type);
    COLUMN(CostNum);
    COLUMN(GiftId);
};
TABLE(TAB_ActivityCard)

struct TAB_ActivityGift : Row {
    COLUMN(giftid);
    COLUMN(limittime);
    COLUMN(time);
    COLUMN(u_reward);
};
TABLE(TAB_ActivityGift)

struct TAB_ActivityGiftPack : Row {
    COLUMN(Activityid);
    COLUMN(Chargeid);
    COLUMN(s_Name);
    COLUMN(s_Describe);
};
TABLE(TAB_ActivityGiftPack)

struct TAB_ActivityEightdays : Row {
    COLUMN(iconbg);
    COLUMN(describe);
    COLUMN(image);
    COLUMN(icon);
    COLUMN(effect);
    COLUMN(s_describe);
};
TABLE(TAB_ActivityEightdays)

struct TAB_ActivitySevendays : Row {
    COLUMN(iconbg);
    COLUMN(describe);
    COLUMN(image);
    COLUMN(icon);
    COLUMN(s_describe);
};
TABLE(TAB_ActivitySevendays)

struct TAB_ActivityFinite : Row {
    COLUMN(ShowHero);
};
TABLE(TAB_ActivityFinite)

struct TAB_ActivityStar : Row {
    COLUMN(itemid);
    COLUMN(Nummin);
    COLUMN(Rewardid);
};
TABLE(TAB_ActivityStar)

struct TAB_ActivityRank : Row {
    COLUMN(Activityid);
    COLUMN(Rankmax);
    COLUMN(Rankmin);
    COLUMN(Rewardid1);
    COLUMN(Parameter);
    COLUMN(Reward2);
};
TABLE(TAB_ActivityRank)

struct TAB_ActivityLimitBox : Row {
    COLUMN(Integral);
    COLUMN(Rewardid);
    COLUMN(Activityid);
};
TABLE(TAB_ActivityLimitBox)

struct TAB_ActivityLimitReward : Row {
    COLUMN(Rankmin);
    COLUMN(Rankmax);
    COLUMN(Integral);
    COLUMN(Rewardid);
    COLUMN(Activityid);
};
TABLE(TAB_ActivityLimitReward)

struct TAB_ActivityHeartenCard : Row {
    COLUMN(Type);
    COLUMN(u_Mould);
    COLUMN(IsLucky);
};
TABLE(TAB_ActivityHeartenCard)

struct TAB_ActivityHeartenPrice : Row {
    COLUMN(u_Team);
    COLUMN(PriceId);
    COLUMN(PriceType);
    COLUMN(ShowPrice);
};
TABLE(TAB_ActivityHeartenPrice)

struct TAB_ActivityChess : Row {
    COLUMN(BuildingType);
    COLUMN(u_WorldLevel);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(FightGround);
};
TABLE(TAB_ActivityChess)

struct TAB_ExtremeTraining : Row {
    COLUMN(u_Monster);
    COLUMN(u_ShowMonster);
    COLUMN(Formationid);
    COLUMN(u_ResDrop);
    COLUMN(Time);
    COLUMN(Reward);
    COLUMN(s_Introduce);
    COLUMN(FightGround);
};
TABLE(TAB_ExtremeTraining)

struct TAB_Trial : Row {
    COLUMN(GroupId);
    COLUMN(Difficulty);
    COLUMN(u_WorldLevelAverage);
    COLUMN(u_MonsterId);
    COLUMN(Formationid);
    COLUMN(u_Recommend);
    COLUMN(u_Features);  // {text, attribute, 0 or 1 for up or 2 for down}
};
TABLE(TAB_Trial)
