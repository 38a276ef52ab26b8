#pragma once
#include "tables/table.h"

struct TAB_Adventure : Row {
    COLUMN(s_Name);
    COLUMN(s_OpenUI);
    COLUMN(OpenLv);
    COLUMN(s_Des);
    COLUMN(u_ItemShow);
    COLUMN(IconShow);
};
TABLE(TAB_Adventure)
enum : int64_t { INSTANCES_MODE = 1, TRIAL_MODE, INVASION_MODE, TEMPLE_MODE };  // its rows

struct TAB_AdventureMission : Row {
    COLUMN(s_Name);
    COLUMN(RandType);
    COLUMN(Quality);
    COLUMN(u_NeedStar);
    COLUMN(u_NeedRace);
    COLUMN(NeedHero);
    COLUMN(u_NeedAdventure);
    COLUMN(LastTime);
    COLUMN(Reward);
    COLUMN(u_SpeedUp);
    COLUMN(Weight);
    COLUMN(s_Explain);
};
TABLE(TAB_AdventureMission)

struct TAB_AdventureType : Row {
    COLUMN(u_RandType);
    COLUMN(u_DownRandType);
};
TABLE(TAB_AdventureType)

struct TAB_ConquerCave : Row {
    COLUMN(ReviseLv);
    COLUMN(Dropid);
    COLUMN(FightGround);
};
TABLE(TAB_ConquerCave)

struct TAB_ConquerCaveMonster : Row {
    COLUMN(s_Name);
    COLUMN(u_Monster);
    COLUMN(Formationid);
};
TABLE(TAB_ConquerCaveMonster)

struct TAB_ConquerChallenger : Row {
    COLUMN(u_ArenaRank);
    COLUMN(Coefficient);
    COLUMN(FightGround);
    COLUMN(Dropid);
    COLUMN(DropShow);
    COLUMN(Appearance);
    COLUMN(SkillIcon);
    COLUMN(u_DropSkill);
    COLUMN(ShowLv);
};
TABLE(TAB_ConquerChallenger)

struct TAB_ConquerEmploy : Row {
    COLUMN(u_Employ);
};
TABLE(TAB_ConquerEmploy)

struct TAB_ConquerMap : Row {
    COLUMN(Layer);
    COLUMN(s_Show);
    COLUMN(u_Content);
    COLUMN(Weight);
};
TABLE(TAB_ConquerMap)

struct TAB_ConquerRegister : Row {
    COLUMN(Type);
    COLUMN(Icon);
};
TABLE(TAB_ConquerRegister)

struct TAB_ConquerReward : Row {
    COLUMN(Dropid);
};
TABLE(TAB_ConquerReward)

struct TAB_ConquerShop : Row {
    COLUMN(ShopType);
};
TABLE(TAB_ConquerShop)

struct TAB_ConquerSkill : Row {
    COLUMN(u_TargetType);
    COLUMN(Quality);
    COLUMN(SkillId);
    COLUMN(Weight);
    COLUMN(s_Describe);
    COLUMN(Power);
    COLUMN(ShowPic);
};
TABLE(TAB_ConquerSkill)

struct TAB_EndlessLevel : Row {
    COLUMN(Type);
    COLUMN(s_Name);
    COLUMN(Level);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(FightGround);
    COLUMN(EveryDayReward);
};
TABLE(TAB_EndlessLevel)

struct TAB_EndlessChose : Row {
    COLUMN(ChoseCd);
    COLUMN(u_Skillid);
    COLUMN(ChoseNum);
};
TABLE(TAB_EndlessChose)

struct TAB_EndlessReward : Row {
    COLUMN(u_NeedRace);
    COLUMN(FightLim);
    COLUMN(Exchange);
    COLUMN(Turn);
    COLUMN(u_RewardDrop);
};
TABLE(TAB_EndlessReward)

struct TAB_Instance : Row {
    COLUMN(s_Name);
    COLUMN(Type);
    COLUMN(s_TypeName);
    COLUMN(Difficulty);
    COLUMN(DifficultyIcon);
    COLUMN(Formationid);
    COLUMN(u_Monster);
    COLUMN(FightValueRecommend);
    COLUMN(ResDrop);
    COLUMN(FightGround);
    COLUMN(Icon);
    COLUMN(TitleIcon);
};
TABLE(TAB_Instance)

struct TAB_Temple : Row {
    COLUMN(s_Name);
    COLUMN(NeedArena);
    COLUMN(CdTime);
    COLUMN(GetTitle);
    COLUMN(u_Show);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(FightValueRecommend);
};
TABLE(TAB_Temple)
