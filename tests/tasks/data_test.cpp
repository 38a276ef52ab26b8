#include "data_checks.h"
#include "tables/common.h"
#include "tables/guide.h"
#include "tables/source.h"
#include "tables/task.h"

TEST(TaskData, IdsNameRows) {
    Client client;
    REFERS(TAB_MainTask, Source, TAB_Source);
    REFERS(TAB_MainTask, Jump, TAB_GuideTask);
    REFERS(TAB_GuideTask, JumpId, TAB_GuideTask);
    REFERS(TAB_GuideTask, TaskId, TAB_MainTask);
    REFERS(TAB_DailyMission, Jumpid, TAB_Source);
    REFERS(TAB_Achievement, Jumpid, TAB_Source);
    REFERS(TAB_ActivityCalendar, Jumpid, TAB_Source);
    REFERS(TAB_ActivityCalendar, u_Reward, TAB_Item);
    for (const TAB_Guide& step : g_tabSrc<TAB_Guide>())
        EXPECT_TRUE(step.JumpId == 99999 || g_tab<TAB_Guide>(step.JumpId)) << step.id;
    gives(&TAB_DailyMission::Dropid);
    gives(&TAB_DailyActive::Dropid);
    gives(&TAB_Achievement::Dropid);
    gives(&TAB_AdvAchievement::Dropid);
    gives(&TAB_RankReward::Dropid);
}
