#include "tables/guide.h"
#include "tables/rules.h"

REFERS(TAB_Achievement TAB_AdvAchievement TAB_DailyActive TAB_DailyMission TAB_MainTask TAB_RankReward, TAB_Drop,
       Dropid)
REFERS(TAB_OpenSystem, TAB_Drop, OpenReward)
REFERS(TAB_Source, TAB_FightGround, FightGround)
REFERS(TAB_MainTask, TAB_GuideTask, Jump)
REFERS(TAB_GuideTask, TAB_GuideTask, JumpId)
REFERS(TAB_ActivityCalendar, TAB_Item, u_Reward)
REFERS(TAB_GuideTask, TAB_MainTask, TaskId)
REFERS(TAB_Achievement TAB_ActivityCalendar TAB_DailyMission, TAB_Source, Jumpid)
REFERS(TAB_MainTask, TAB_Source, Source)
REFERS(TAB_OpenShow, screen, s_UiName)
REFERS(TAB_MainTask, amount, u_price)
REFERS(TAB_Mission, amount, u_Reward)

RULE(TAB_Guide) {
    if (row.JumpId != GUIDE_FINISHED) mustHave<TAB_Guide>(row.JumpId, "JumpId", wrong);
}
