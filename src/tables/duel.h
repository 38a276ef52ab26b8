#pragma once
#include "tables/table.h"

struct TAB_DuelCard : Row {
    COLUMN(Type);
    COLUMN(Quality);
    COLUMN(Star);
    COLUMN(u_StarCost);
    COLUMN(EvoLevel);
    COLUMN(EvoNeedLevel);
    COLUMN(u_EvoCost);
    COLUMN(u_Skill);
    COLUMN(u_Resolve);
    COLUMN(NeedConfirm);
    COLUMN(Item);
    COLUMN(s_Features);
    COLUMN(s_Describe);
};
TABLE(TAB_DuelCard)

struct TAB_DuelcardEntrust : Row {
    COLUMN(Item);
    COLUMN(GroupId);
    COLUMN(Weight);
    COLUMN(FloorNum);
    COLUMN(FloorId);
    COLUMN(Time);
    COLUMN(SimpleShop);
    COLUMN(Order);
};
TABLE(TAB_DuelcardEntrust)

struct TAB_DuelcardEntrustGroup : Row {
    COLUMN(GroupId);
    COLUMN(CardItem);
    COLUMN(Weight);
};
TABLE(TAB_DuelcardEntrustGroup)

struct TAB_DuelcardEntrustRule : Row {
    COLUMN(Type);
    COLUMN(s_Name);
    COLUMN(u_ClearCost);
    COLUMN(NeedGrade);
    COLUMN(u_AccCost);
};
TABLE(TAB_DuelcardEntrustRule)

struct TAB_DueldiskLevel : Row {
    COLUMN(Level);
    COLUMN(u_Attitude);
    COLUMN(u_Cost);
};
TABLE(TAB_DueldiskLevel)

struct TAB_DueldiskGrade : Row {
    COLUMN(Grade);
    COLUMN(MaxLevel);
    COLUMN(u_Attitude);
    COLUMN(u_Cost);
    COLUMN(AttRatio);
};
TABLE(TAB_DueldiskGrade)

struct TAB_DueldiskHole : Row {
    COLUMN(u_SkillRound);
    COLUMN(ClearGrade);
};
TABLE(TAB_DueldiskHole)

struct TAB_DueldiskOpen : Row {
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(s_Des);
    COLUMN(Jump);
};
TABLE(TAB_DueldiskOpen)

struct TAB_DueldiskStory : Row {
    COLUMN(StoryGroup);
    COLUMN(s_Des);
    COLUMN(s_RoleName);
    COLUMN(RoleDrawing);
    COLUMN(DrawingDir);
};
TABLE(TAB_DueldiskStory)
