#include "data_checks.h"
#include "tables/arena.h"
#include "tables/competition.h"
#include "tables/hero.h"
#include "tables/ladder.h"
#include "tables/league.h"
#include "tables/national.h"
#include "tables/skill.h"

TEST(ArenaData, IdsNameRows) {
    Client client;
    gives(&TAB_ChampionReward::DropId, &TAB_ChampionReward::CompenDropId);
    gives(&TAB_LadderReward::DropId, &TAB_LadderReward::CompenDropId);
    gives(&TAB_NationalArena::RankDropid, &TAB_NationalArena::WinDropid, &TAB_NationalArena::LoseDropid);
    gives(&TAB_WarArenaRank::DropId);
    gives(&TAB_UnrealAchievement::Dropid);
    gives(&TAB_GroupReward::Dropid);
    gives(&TAB_Stage::FirstReward, &TAB_Stage::StageReward);
    REFERS(TAB_NationalHero, Heroid, TAB_Hero);
    REFERS(TAB_NationalHero, u_HeroSkill, TAB_Skill);
}
