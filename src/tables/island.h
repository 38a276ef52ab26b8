#pragma once
#include "tables/table.h"

struct TAB_Island : Row {
    COLUMN(s_Name);
    COLUMN(s_OpenUI);
    COLUMN(OpenLv);
    COLUMN(u_OpenLv2);
    COLUMN(SeverTime);
    COLUMN(s_Des);
    COLUMN(s_Open);
    COLUMN(u_ItemShow);
    COLUMN(IconShow);
    COLUMN(Order);
};
TABLE(TAB_Island)

struct TAB_BossLevel : Row {
    COLUMN(u_Lv);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(u_Modeid);
    COLUMN(u_ShowSkill);
    COLUMN(s_Des);
    COLUMN(KoiReward);
    COLUMN(EveryReward);
    COLUMN(u_EndReward);
    COLUMN(FightGround);
};
TABLE(TAB_BossLevel)

struct TAB_BossLevelReward : Row {
    COLUMN(Reward);
};
TABLE(TAB_BossLevelReward)

struct TAB_MythBoss : Row {
    COLUMN(BossId);
    COLUMN(s_Name);
    COLUMN(Lv);
    COLUMN(Difficulty);
    COLUMN(u_Monster);
    COLUMN(FightGround);
    COLUMN(FightRound);
    COLUMN(ResDrop);
    COLUMN(ShowMonster);
    COLUMN(u_ShowDrop);
    COLUMN(s_Introduce);
    COLUMN(u_AdviseHero);
    COLUMN(FightValueRecommend);
    COLUMN(s_TipS);
};
TABLE(TAB_MythBoss)

struct TAB_ChaosLevel : Row {
    COLUMN(Race);
    COLUMN(Level);
    COLUMN(s_Name);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(FightGround);
    COLUMN(DropId);
    COLUMN(ShowCombat);
    COLUMN(DropId2);
};
TABLE(TAB_ChaosLevel)

struct TAB_ChaosReward : Row {
    COLUMN(u_Rank);
    COLUMN(DropId);
};
TABLE(TAB_ChaosReward)

struct TAB_ChaosType : Row {
    COLUMN(s_Name);
    COLUMN(Heroid);
    COLUMN(s_Describe);
    COLUMN(u_ShowSkillid);
    COLUMN(u_Day);
};
TABLE(TAB_ChaosType)
