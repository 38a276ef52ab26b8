#include "tables/adventure.h"

#include "tables/rules.h"
#include "tables/skill.h"

REFERS(TAB_ExpeditionBuff, TAB_Attribute, u_Attribute)
REFERS(TAB_ChaosReward, TAB_Drop, DropId)
REFERS(TAB_ChaosLevel, TAB_Drop, DropId, DropId2)
REFERS(TAB_ConquerCave TAB_ConquerReward TAB_LabyrinthGoal TAB_LabyrinthMap TAB_LabyrinthTreasure, TAB_Drop, Dropid)
REFERS(TAB_ConquerChallenger, TAB_Drop, Dropid, DropShow)
REFERS(TAB_LabyrinthProblem, TAB_Drop, Dropid1, Dropid2)
REFERS(TAB_EndlessLevel, TAB_Drop, EveryDayReward)
REFERS(TAB_BossLevel, TAB_Drop, KoiReward, EveryReward)
REFERS(TAB_Instance TAB_MythBoss, TAB_Drop, ResDrop)
REFERS(TAB_AdventureMission TAB_BossLevelReward, TAB_Drop, Reward)
REFERS(TAB_ExpeditionMonster, TAB_ExpeditionBuff, u_BuffId)
REFERS(TAB_BossLevel TAB_ChaosLevel TAB_ConquerCave TAB_ConquerChallenger TAB_EndlessLevel TAB_ExpeditionMonster
           TAB_Instance,
       TAB_FightGround, FightGround)
REFERS(TAB_ChaosType, TAB_Hero, Heroid)
REFERS(TAB_MythBoss, TAB_Hero, u_AdviseHero)
REFERS(TAB_ConquerEmploy, TAB_Hero, u_Employ)
REFERS(TAB_ExpeditionSupport, TAB_Hero, u_HeroGroup)
REFERS(TAB_Adventure TAB_Island, TAB_Item, u_ItemShow)
REFERS(TAB_ExpeditionTreasure, TAB_Item, u_Raward)
REFERS(TAB_MythBoss, TAB_Item, u_ShowDrop)
REFERS(TAB_LabyrinthTreasure, TAB_Item, u_ShowItem)
REFERS(TAB_BossLevel TAB_ChaosLevel TAB_ConquerCaveMonster TAB_EndlessLevel TAB_ExpeditionMonster TAB_Instance
           TAB_LabyrinthMap TAB_MythBoss TAB_Temple,
       TAB_Monster, u_Monster)
REFERS(TAB_ConquerSkill, TAB_Skill, SkillId)
REFERS(TAB_ConquerChallenger, TAB_Skill, u_DropSkill)
REFERS(TAB_BossLevel, TAB_Skill, u_ShowSkill)
REFERS(TAB_ChaosType, TAB_Skill, u_ShowSkillid)
REFERS(TAB_EndlessChose, TAB_Skill, u_Skillid)
REFERS(TAB_Adventure TAB_Island, screen, s_OpenUI)
REFERS(TAB_AdventureMission, amount, u_NeedAdventure)
REFERS(TAB_LabyrinthDivine, amount, u_Price)

RULE(TAB_Temple) {
    for (const List skills : {row.u_Show[1], row.u_Show[2]})
        for (const int64_t skill : skills) mustHave<TAB_Skill>(skill, "u_Show", wrong);
}
