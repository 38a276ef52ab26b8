#include "tables/campaign.h"

#include "tables/rules.h"

REFERS(TAB_Level, TAB_Chapter, ChapterId)
REFERS(TAB_SupportTask, TAB_Drop, Dropid)
REFERS(TAB_Level, TAB_Drop, FirstClearReward, HangUpReward, HangUpReward2, ExtraDropid)
REFERS(TAB_Level, TAB_FightGround, FightGround)
REFERS(TAB_StageClear, TAB_Item, u_Reward)
REFERS(TAB_Level, TAB_Item, u_ShowClearReward, u_ShowDrop)
REFERS(TAB_Level, TAB_Monster, u_Monster)
REFERS(TAB_Chapter, TAB_Monster, u_MonsterShow)
REFERS(TAB_SupportTask, TAB_Source, Jump)

RULE(TAB_Level) {
    if (row.id > 1 && !g_tab<TAB_Level>(row.id - 1)) wrong("nobody gets there: the stage before it is missing");
}
