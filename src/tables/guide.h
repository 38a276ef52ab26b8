#pragma once
#include "tables/table.h"

struct TAB_Guide : Row {
    COLUMN(JumpId);
    COLUMN(u_Jump);
    COLUMN(FactorLv);
    COLUMN(u_Factor);
    COLUMN(activity);
    COLUMN(u_InitialScript);
    COLUMN(Abscissa);
    COLUMN(Stage);
    COLUMN(u_PageOpen);
    COLUMN(u_Open);
    COLUMN(Fight);
    COLUMN(Operate);
    COLUMN(u_ExecuteScript);
    COLUMN(Type);
    COLUMN(u_TypeParameter);
    COLUMN(u_Reward);
    COLUMN(Locked);
    COLUMN(u_Other);
    COLUMN(u_Pos);
    COLUMN(BubbleText);
    COLUMN(u_Dialogue);
    COLUMN(u_Sound);
    COLUMN(Mask);
    COLUMN(u_Close);
};
TABLE(TAB_Guide)
constexpr int64_t GUIDE_FINISHED = 99999;  // the step that means that the guide is finished

struct TAB_GuideTask : Row {
    COLUMN(JumpId);
    COLUMN(u_Jump);
    COLUMN(activity);
    COLUMN(u_InitialScript);
    COLUMN(Abscissa);
    COLUMN(u_PageOpen);
    COLUMN(u_Open);
    COLUMN(Fight);
    COLUMN(Operate);
    COLUMN(u_ExecuteScript);
    COLUMN(Type);
    COLUMN(u_TypeParameter);
    COLUMN(TaskId);
    COLUMN(Locked);
    COLUMN(u_Other);
    COLUMN(u_Pos);
    COLUMN(BubbleText);
    COLUMN(u_Dialogue);
    COLUMN(u_Sound);
    COLUMN(Mask);
    COLUMN(u_Close);
};
TABLE(TAB_GuideTask)

struct TAB_GuideWeak : Row {
    COLUMN(OpenLv);
    COLUMN(CloseLv);
    COLUMN(u_ExecuteBtn);
    COLUMN(Times);
    COLUMN(BubbleText);
    COLUMN(u_Dialogue);
    COLUMN(TypeOpen);
    COLUMN(TypeTimes);
};
TABLE(TAB_GuideWeak)

struct TAB_GuideLevel : Row {
    COLUMN(JumpId);
    COLUMN(u_Jump);
    COLUMN(Factor);
    COLUMN(u_Factor);
    COLUMN(s_InitialScript);
    COLUMN(Abscissa);
    COLUMN(u_PageOpen);
    COLUMN(u_Open);
    COLUMN(Fight);
    COLUMN(Operate);
    COLUMN(u_ExecuteScript);
    COLUMN(Type);
    COLUMN(u_TypeParameter);
    COLUMN(Locked);
    COLUMN(s_Other);
    COLUMN(u_Pos);
    COLUMN(BubbleText);
    COLUMN(u_Dialogue);
    COLUMN(u_Sound);
    COLUMN(Mask);
    COLUMN(u_Close);
    COLUMN(u_ItemCost);
};
TABLE(TAB_GuideLevel)

struct TAB_RookieGuide : Row {
    COLUMN(NextID);
};
TABLE(TAB_RookieGuide)

struct TAB_RookieGuidLv : Row {
    COLUMN(s_Name);
    COLUMN(u_Trigger);
};
TABLE(TAB_RookieGuidLv)
