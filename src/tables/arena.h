#pragma once
#include "tables/table.h"

struct TAB_ArenaMonster : Row {
    COLUMN(s_Name);
    COLUMN(Lv);
    COLUMN(ConfigID);
    COLUMN(BattlePower);
    COLUMN(u_MonsterID);
    COLUMN(FightGround);
    COLUMN(FightRound);
};
TABLE(TAB_ArenaMonster)

struct TAB_ArenaRandom : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(ScopeOneBegin);
    COLUMN(ScopeOneEnd);
    COLUMN(ScopeTwoBegin);
    COLUMN(ScopeTwoEnd);
    COLUMN(ScopeThreeBegin);
    COLUMN(ScopeThreeEnd);
    COLUMN(ScopeFourBegin);
    COLUMN(ScopeFourEnd);
};
TABLE(TAB_ArenaRandom)

struct TAB_ArenaAwardEveryday : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(u_Awards);
};
TABLE(TAB_ArenaAwardEveryday)

struct TAB_ArenaRankAward : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(u_Awards);
};
TABLE(TAB_ArenaRankAward)

struct TAB_ArenaRankRiseAward : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(f_Diamond);
    COLUMN(u_WinAwards);
    COLUMN(u_LoseAwards);
};
TABLE(TAB_ArenaRankRiseAward)

struct TAB_ArenaUpAward : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(f_Diamond);
    COLUMN(u_WinAwards);
    COLUMN(u_LoseAwards);
};
TABLE(TAB_ArenaUpAward)

struct TAB_FamousFight : Row {
    COLUMN(Type);
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(RankReward);
    COLUMN(RankHide);
};
TABLE(TAB_FamousFight)

struct TAB_ChampionRule : Row {
    COLUMN(Stage);
    COLUMN(Round);
    COLUMN(WinScore);
    COLUMN(u_SectionTime);
    COLUMN(Number);
    COLUMN(Gambling);
    COLUMN(FightGroundId);
};
TABLE(TAB_ChampionRule)

struct TAB_ChampionReward : Row {
    COLUMN(u_Rank);
    COLUMN(DropId);
    COLUMN(u_Show);
    COLUMN(CompenDropId);
};
TABLE(TAB_ChampionReward)

struct TAB_ChampionGambling : Row {
    COLUMN(u_LeftRatio);
    COLUMN(LeftOdds);
    COLUMN(RightOdds);
};
TABLE(TAB_ChampionGambling)
