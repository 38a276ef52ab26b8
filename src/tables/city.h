#pragma once
#include "tables/table.h"

struct TAB_CityMove : Row {
    COLUMN(u_MoveXMax);
    COLUMN(u_MoveXMin);
    COLUMN(u_MoveSpeedParm);
};
TABLE(TAB_CityMove)

struct TAB_CampJump : Row {
    COLUMN(s_ButtonName);
    COLUMN(u_Radian);
    COLUMN(JumpID);
};
TABLE(TAB_CampJump)

struct TAB_Chat : Row {
    COLUMN(Level);
};
TABLE(TAB_Chat)

struct TAB_ChatFace : Row {
    COLUMN(s_Image);
    COLUMN(s_ImageName);
};
TABLE(TAB_ChatFace)

struct TAB_Turnbox : Row {
    COLUMN(u_ItemNum);
    COLUMN(u_PointReward);
    COLUMN(s_ShowPro);
};
TABLE(TAB_Turnbox)

struct TAB_Stronger : Row {
    COLUMN(Type);
    COLUMN(Icon);
    COLUMN(s_Name);
    COLUMN(s_Des);
    COLUMN(OpenLv);
    COLUMN(SourceId);
};
TABLE(TAB_Stronger)

struct TAB_StrongerClass : Row {
    COLUMN(s_Name);
    COLUMN(BelongType);
    COLUMN(TypeIcon);
    COLUMN(WeightBranch);
    COLUMN(Jump);
    COLUMN(s_Instructions);
    COLUMN(s_JumpType);
    COLUMN(ShowGradeNum);
    COLUMN(ShowLevelNum);
    COLUMN(u_Source);
    COLUMN(RecommendTags);
};
TABLE(TAB_StrongerClass)

struct TAB_StrongerHero : Row {
    COLUMN(u_TeamHero);
    COLUMN(s_Name);
    COLUMN(s_Des1);
    COLUMN(s_Des2);
};
TABLE(TAB_StrongerHero)

struct TAB_StrongerIntroduction : Row {
    COLUMN(s_Name);
    COLUMN(u_Des);
};
TABLE(TAB_StrongerIntroduction)

struct TAB_StrongerItem : Row {
    COLUMN(Icon);
    COLUMN(s_Name);
    COLUMN(s_Des);
    COLUMN(u_Sourceid);
};
TABLE(TAB_StrongerItem)

struct TAB_MainReminder : Row {
    COLUMN(Icon);
    COLUMN(s_Name);
    COLUMN(s_Tips);
    COLUMN(u_Reward);
    COLUMN(JumpId);
    COLUMN(Sequence);
};
TABLE(TAB_MainReminder)
