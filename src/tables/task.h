#pragma once
#include "tables/table.h"

struct TAB_MainTask : Row {
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(s_Des);
    COLUMN(JumpType);
    COLUMN(Jump);
    COLUMN(u_price);
    COLUMN(Source);
    COLUMN(Effect);
};
TABLE(TAB_MainTask)

struct TAB_Mission : Row {
    COLUMN(Type);
    COLUMN(Condition);
    COLUMN(ConditionNumberN);
    COLUMN(s_Des);
    COLUMN(u_Reward);
};
TABLE(TAB_Mission)

struct TAB_DailyMission : Row {
    COLUMN(Open);
    COLUMN(Type);
    COLUMN(s_Name);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Jumpid);
    COLUMN(Enliven);
    COLUMN(Dropid);
    COLUMN(Order);
};
TABLE(TAB_DailyMission)

struct TAB_DailyActive : Row {
    COLUMN(Enliven);
    COLUMN(Dropid);
};
TABLE(TAB_DailyActive)

enum : int64_t { AT_LEAST = 1, AT_MOST };  // CompareType of a target; the second is for ranks

struct TAB_Achievement : Row {
    COLUMN(Open);
    COLUMN(Type);
    COLUMN(Group);
    COLUMN(Index);
    COLUMN(s_Name);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(Jumpid);
    COLUMN(CompareType);
    COLUMN(Order);
};
TABLE(TAB_Achievement)

struct TAB_AdvAchievement : Row {
    COLUMN(Open);
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(Group);
    COLUMN(Share);
    COLUMN(s_Name);
    COLUMN(s_Des);
    COLUMN(CompareType);
    COLUMN(Order);
};
TABLE(TAB_AdvAchievement)

struct TAB_RankReward : Row {
    COLUMN(RankId);
    COLUMN(Order);
    COLUMN(s_Des);
    COLUMN(Param);
    COLUMN(Dropid);
};
TABLE(TAB_RankReward)

struct TAB_ActivityCalendar : Row {
    COLUMN(s_AcName);
    COLUMN(TimeType);
    COLUMN(u_Time);
    COLUMN(Background);
    COLUMN(s_AcTime);
    COLUMN(s_AcDes);
    COLUMN(u_Reward);
    COLUMN(Jumpid);
};
TABLE(TAB_ActivityCalendar)

struct TAB_SevenDays : Row {
    COLUMN(Weeks);
    COLUMN(u_Reward);
    COLUMN(icon);
};
TABLE(TAB_SevenDays)

struct TAB_Gift : Row {
    COLUMN(u_Reward);
};
TABLE(TAB_Gift)
