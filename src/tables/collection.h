#pragma once
#include "tables/table.h"

struct TAB_HandBook : Row {
    COLUMN(Exp);
    COLUMN(u_Ability);
};
TABLE(TAB_HandBook)

struct TAB_Biography : Row {
    COLUMN(s_Biography);
    COLUMN(s_Describe1);
    COLUMN(s_Describe2);
    COLUMN(s_Describe3);
    COLUMN(u_Reward);
};
TABLE(TAB_Biography)

struct TAB_Comment : Row {
    COLUMN(u_Num);
    COLUMN(u_Lv);
    COLUMN(s_Content1);
    COLUMN(s_Content2);
    COLUMN(s_Content3);
    COLUMN(s_Content4);
    COLUMN(s_Content5);
    COLUMN(s_Content6);
    COLUMN(s_Content7);
    COLUMN(s_Content8);
    COLUMN(s_Content9);
    COLUMN(s_Content10);
};
TABLE(TAB_Comment)

struct TAB_Lot : Row {
    COLUMN(s_Name);
    COLUMN(u_Attribute);
    COLUMN(u_NeedHeroID);
    COLUMN(s_Describe);
};
TABLE(TAB_Lot)

struct TAB_Collect : Row {
    COLUMN(CollectId);
    COLUMN(s_CollectName);
    COLUMN(OpenLv);
    COLUMN(u_OpenCost);
    COLUMN(Icon);
    COLUMN(CollectLvId);
    COLUMN(CollectStarId);
};
TABLE(TAB_Collect)

struct TAB_CollectLv : Row {
    COLUMN(CollectLvId);
    COLUMN(LvUp);
    COLUMN(u_LvCost);
    COLUMN(u_LvPropertyAdd);
};
TABLE(TAB_CollectLv)

struct TAB_CollectStar : Row {
    COLUMN(CollectStarId);
    COLUMN(Star);
    COLUMN(Grade);
    COLUMN(u_StarCost);
    COLUMN(u_PropertyAdd);
    COLUMN(SkillId);
    COLUMN(MaxLv);
};
TABLE(TAB_CollectStar)

struct TAB_HallowsAdv : Row {
    COLUMN(Race);
    COLUMN(Adv);
    COLUMN(Star);
    COLUMN(IsShow);
    COLUMN(u_Attribute);
    COLUMN(u_Cost);
    COLUMN(NeedHallLv);
    COLUMN(NeedLv);
};
TABLE(TAB_HallowsAdv)

struct TAB_HallowsLevel : Row {
    COLUMN(Race);
    COLUMN(Lv);
    COLUMN(u_Cost);
    COLUMN(StepExp);
    COLUMN(MaxExp);
    COLUMN(u_ExpAtt);
    COLUMN(u_Attribute);
};
TABLE(TAB_HallowsLevel)

struct TAB_HallowsRule : Row {
    COLUMN(s_Name);
    COLUMN(Icon);
    COLUMN(u_NeedHero);
    COLUMN(s_Des);
    COLUMN(s_DesShow);
    COLUMN(JumpItem);
};
TABLE(TAB_HallowsRule)

struct TAB_Totem : Row {
    COLUMN(s_Name);
    COLUMN(s_Des);
    COLUMN(Icon);
};
TABLE(TAB_Totem)

struct TAB_TotemGrade : Row {
    COLUMN(Type);
    COLUMN(Grade);
    COLUMN(MaxLevel);
    COLUMN(Quality);
    COLUMN(s_QualityName);
    COLUMN(s_AttDes);
    COLUMN(u_Attitude);
    COLUMN(u_Cost);
};
TABLE(TAB_TotemGrade)

struct TAB_TotemLevel : Row {
    COLUMN(Type);
    COLUMN(Level);
    COLUMN(u_Attitude);
    COLUMN(u_Cost);
};
TABLE(TAB_TotemLevel)
