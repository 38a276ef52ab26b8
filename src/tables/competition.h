#pragma once
#include "tables/table.h"

struct TAB_Stage : Row {
    COLUMN(s_StageName);
    COLUMN(StageIcon);
    COLUMN(StageExp);
    COLUMN(CushionExp);
    COLUMN(StageNum);
    COLUMN(WinNum);
    COLUMN(FirstReward);
    COLUMN(StageReward);
};
TABLE(TAB_Stage)

struct TAB_StageArea : Row {
    COLUMN(s_Name);
    COLUMN(Icon);
};
TABLE(TAB_StageArea)

struct TAB_StageSeason : Row {
    COLUMN(StartTime);
    COLUMN(FinishTime);
};
TABLE(TAB_StageSeason)

struct TAB_StagePreliminaryAch : Row {
    COLUMN(Type);
    COLUMN(Pos);
    COLUMN(Param);
    COLUMN(s_Describe);
    COLUMN(u_Reward);
};
TABLE(TAB_StagePreliminaryAch)

struct TAB_StageFinRound : Row {
    COLUMN(Round);
    COLUMN(u_Time);
};
TABLE(TAB_StageFinRound)

struct TAB_StageFinRule : Row {
    COLUMN(Rank);
    COLUMN(GambItem);
    COLUMN(BarrageCost);
    COLUMN(BarrageLong);
    COLUMN(s_Model);
};
TABLE(TAB_StageFinRule)

struct TAB_StageFinGambling : Row {
    COLUMN(LeftOdds);
    COLUMN(RightOdds);
    COLUMN(u_LeftRatio);
};
TABLE(TAB_StageFinGambling)

struct TAB_StageFinReward : Row {
    COLUMN(Type);
    COLUMN(u_Range);
    COLUMN(u_Reward);
    bool isForPlace() const { return Type == 1; }  // for a place in the finals
};
TABLE(TAB_StageFinReward)

struct TAB_QualifyingReward : Row {
    COLUMN(u_TimeReward);
    COLUMN(u_EveryDayReward);
    COLUMN(u_EndReward);
};
TABLE(TAB_QualifyingReward)

struct TAB_SorvendiColor : Row {
    COLUMN(s_Color);
    COLUMN(s_Des);
};
TABLE(TAB_SorvendiColor)

struct TAB_SorvendiSpeed : Row {
    COLUMN(s_Speed);
};
TABLE(TAB_SorvendiSpeed)
