#include "data_checks.h"
#include "kit/rewards.h"
#include "tables/adventure.h"
#include "tables/common.h"
#include "tables/expedition.h"
#include "tables/hero.h"
#include "tables/island.h"
#include "tables/labyrinth.h"
#include "tables/monster.h"
#include "tables/skill.h"

TEST(AdventureData, IdsNameRows) {
    Client client;
    fights<TAB_Instance>();
    fights<TAB_EndlessLevel>();
    fights<TAB_ChaosLevel>();
    fights<TAB_BossLevel>();
    fights<TAB_Temple>();
    fights<TAB_ConquerCaveMonster>();
    REFERS(TAB_ExpeditionMonster, u_Monster, TAB_Monster);
    REFERS(TAB_ExpeditionMonster, u_BuffId, TAB_ExpeditionBuff);
    REFERS(TAB_LabyrinthMap, u_Monster, TAB_Monster);
    gives(&TAB_Instance::ResDrop);
    gives(&TAB_EndlessLevel::EveryDayReward);
    gives(&TAB_ChaosLevel::DropId, &TAB_ChaosLevel::DropId2);
    gives(&TAB_ChaosReward::DropId);
    gives(&TAB_BossLevelReward::Reward);
    gives(&TAB_LabyrinthMap::Dropid);
    gives(&TAB_LabyrinthGoal::Dropid);
    gives(&TAB_AdventureMission::Reward);
    gives(&TAB_ConquerChallenger::Dropid);
    for (const TAB_Temple& seat : g_tabSrc<TAB_Temple>())
        for (const List skills : {seat.u_Show[1], seat.u_Show[2]})
            for (const int64_t skill : skills) EXPECT_TRUE(g_tab<TAB_Skill>(skill)) << skill;
    REFERS(TAB_ConquerSkill, SkillId, TAB_Skill);
    REFERS(TAB_ConquerEmploy, u_Employ, TAB_Hero);
    REFERS(TAB_ChaosType, Heroid, TAB_Hero);
    REFERS(TAB_ChaosType, u_ShowSkillid, TAB_Skill);
    REFERS(TAB_BossLevel, u_ShowSkill, TAB_Skill);
    REFERS(TAB_EndlessChose, u_Skillid, TAB_Skill);
    REFERS(TAB_Adventure, u_ItemShow, TAB_Item);
    REFERS(TAB_ExpeditionTreasure, u_Raward, TAB_Item);
    REFERS(TAB_ExpeditionSupport, u_HeroGroup, TAB_Hero);
}

TEST(AdventureData, MoreDamageToTheDimensionalBossGivesMore) {
    Client client;
    std::vector<item::Award> before;
    for (const TAB_BossLevelReward& goal : g_tabSrc<TAB_BossLevelReward>()) {
        const std::vector<item::Award> rewards = dropRewards(goal.Reward);
        for (size_t i = 0; i < before.size(); i++) EXPECT_GT(rewards.at(i).count, before[i].count) << goal.id;
        before = rewards;
    }
}
