#pragma once
#include "tables/table.h"

struct TAB_Hearten : Row {
    COLUMN(s_Name);
    COLUMN(Quality);
    COLUMN(Icon);
    COLUMN(DrawingID);
    COLUMN(Skill);
    COLUMN(HolySeal);
    COLUMN(s_Des);
    COLUMN(s_TypeDes);
    COLUMN(EffcetId);
    COLUMN(s_Open);
    COLUMN(ActIcon);
};
TABLE(TAB_Hearten)

struct TAB_HeartenLevel : Row {
    COLUMN(HeartenID);
    COLUMN(Lv);
    COLUMN(u_Material);
    COLUMN(u_Consume);
    COLUMN(MaxSkillLv);
    COLUMN(MaxSealNumber);
    COLUMN(MaxRefineLv);
    COLUMN(u_GrowUp);
    COLUMN(u_Odds);
    COLUMN(Exp);
    COLUMN(u_GrowUpAttribute);
    COLUMN(u_Attribute);
};
TABLE(TAB_HeartenLevel)

struct TAB_HeartenRefine : Row {
    COLUMN(HeartenID);
    COLUMN(Lv);
    COLUMN(u_Material);
    COLUMN(u_Consume);
    COLUMN(u_Attribute);
};
TABLE(TAB_HeartenRefine)

struct TAB_HeartenSkill : Row {
    COLUMN(GroupID);
    COLUMN(Level);
    COLUMN(u_Material);
    COLUMN(u_Consume);
};
TABLE(TAB_HeartenSkill)

struct TAB_HeartenOpen : Row {
    COLUMN(s_StoryName);
    COLUMN(s_StorySummary);
    COLUMN(Level);
    COLUMN(FirstCLear);
    COLUMN(DailyGift);
};
TABLE(TAB_HeartenOpen)

struct TAB_HeartenStory : Row {
    COLUMN(StoryGroup);
    COLUMN(Type);
    COLUMN(s_Des1);
    COLUMN(s_Des2);
    COLUMN(s_RoleName);
    COLUMN(RoleDrawing);
    COLUMN(DrawingDir);
    COLUMN(Background);
    COLUMN(AutoTime);
    COLUMN(s_Sound);
};
TABLE(TAB_HeartenStory)

struct TAB_HeartenVoice : Row {
    COLUMN(HeartenID);
    COLUMN(SceneType);
    COLUMN(s_VoiceId);
    COLUMN(s_Voice);
};
TABLE(TAB_HeartenVoice)
