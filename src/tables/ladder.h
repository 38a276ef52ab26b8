#pragma once
#include "tables/table.h"

struct TAB_LadderRule : Row {
    COLUMN(Stage);
    COLUMN(Round);
    COLUMN(WinScore);
    COLUMN(u_SectionTime);
    COLUMN(Number);
    COLUMN(Gambling);
    COLUMN(FightGroundId);
};
TABLE(TAB_LadderRule)

struct TAB_LadderReward : Row {
    COLUMN(u_Rank);
    COLUMN(DropId);
    COLUMN(u_Show);
    COLUMN(CompenDropId);
};
TABLE(TAB_LadderReward)

struct TAB_LadderGambling : Row {
    COLUMN(u_LeftRatio);
    COLUMN(LeftOdds);
    COLUMN(RightOdds);
};
TABLE(TAB_LadderGambling)

struct TAB_WarArenaRank : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(u_Show);
    COLUMN(DropId);
};
TABLE(TAB_WarArenaRank)

struct TAB_SeverFight : Row {
    COLUMN(OpenLv);
    COLUMN(s_OpenUI);
    COLUMN(IconShow);
    COLUMN(s_Open);
    COLUMN(s_Des);
    COLUMN(u_ItemShow);
};
TABLE(TAB_SeverFight)

struct TAB_RobotHeroTemp : Row {
    COLUMN(Heroid);
};
TABLE(TAB_RobotHeroTemp)

struct TAB_UnrealDistance : Row {
    COLUMN(StartTime);
    COLUMN(Sort);
    COLUMN(s_StartTText);
    COLUMN(s_ProgressText1);
    COLUMN(u_EndText1);
    COLUMN(s_EndText2);
};
TABLE(TAB_UnrealDistance)

struct TAB_UnrealAchievement : Row {
    COLUMN(GroupiD);
    COLUMN(Progress);
    COLUMN(s_Des);
    COLUMN(Dropid);
};
TABLE(TAB_UnrealAchievement)

struct TAB_UnrealAdventure : Row {
    COLUMN(s_DesId);
    COLUMN(u_Drop);
};
TABLE(TAB_UnrealAdventure)

struct TAB_UnrealPrice : Row {
    COLUMN(PriceType);
    COLUMN(PriceNum);
    COLUMN(u_Reward);
};
TABLE(TAB_UnrealPrice)
