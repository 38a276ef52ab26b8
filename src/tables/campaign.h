#pragma once
#include "tables/table.h"

struct TAB_Level : Row {
    COLUMN(s_Name);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(ChapterId);
    COLUMN(StageId);
    COLUMN(s_StageName);
    COLUMN(OpenLevel);
    COLUMN(FirstClearReward);
    COLUMN(HangUpReward);
    COLUMN(HangUpReward2);
    COLUMN(FightGround);
    COLUMN(BossShow);
    COLUMN(u_ShowClearReward);
    COLUMN(u_ShowDrop);
    COLUMN(ExtraDropid);
    COLUMN(ReinforcementId);
    COLUMN(ChallengeCD);
};
TABLE(TAB_Level)

struct TAB_Chapter : Row {
    COLUMN(s_Name);
    COLUMN(MapID);
    COLUMN(u_MonsterShow);
    COLUMN(s_Des);
};
TABLE(TAB_Chapter)

struct TAB_LevelPrice : Row {
    COLUMN(StoryGroup);
    COLUMN(s_Des1);
    COLUMN(s_Des2);
    COLUMN(Picture1);
};
TABLE(TAB_LevelPrice)

struct TAB_HangupTime : Row {
    COLUMN(u_Itemid);
    COLUMN(Time);
};
TABLE(TAB_HangupTime)

struct TAB_MainStory : Row {
    COLUMN(StoryLevel);
    COLUMN(StoryGroup);
    COLUMN(s_Des);
    COLUMN(s_RoleName);
    COLUMN(RoleDrawing);
    COLUMN(DrawingDir);
    COLUMN(s_Voice);
};
TABLE(TAB_MainStory)

struct TAB_PaoPao : Row {
    COLUMN(s_Descrip);
};
TABLE(TAB_PaoPao)

struct TAB_StageClear : Row {
    COLUMN(Type);
    COLUMN(RewardIndex);
    COLUMN(Param);
    COLUMN(u_Reward);
    COLUMN(s_Description);
};
TABLE(TAB_StageClear)

struct TAB_SupportTask : Row {
    COLUMN(s_Des);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(Jump);
};
TABLE(TAB_SupportTask)
