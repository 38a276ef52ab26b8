#pragma once
#include "tables/table.h"

struct TAB_NationalArena : Row {
    COLUMN(u_RankLv);
    COLUMN(RankDropid);
    COLUMN(WinDropid);
    COLUMN(LoseDropid);
    COLUMN(TeamNum);
    COLUMN(u_TeamHero);
    COLUMN(u_TeamArtifact);
    COLUMN(ArtifactLv);
    COLUMN(ArtifactSkill);
    COLUMN(ArtifactRefine);
    COLUMN(ShowPic);
    COLUMN(s_Name);
    COLUMN(ShowBox);
    COLUMN(u_RobotHero);
};
TABLE(TAB_NationalArena)

struct TAB_NationalFight : Row {
    COLUMN(u_RankAtk);
    COLUMN(u_RankDef);
    COLUMN(AtkWinup);
    COLUMN(DefLosedown);
    COLUMN(AtkLosedown);
    COLUMN(Defwinup);
};
TABLE(TAB_NationalFight)

struct TAB_NationalHero : Row {
    COLUMN(Heroid);
    COLUMN(Rank);
    COLUMN(HeroLv);
    COLUMN(HeroStar);
    COLUMN(HeroBreak);
    COLUMN(u_HeroSkill);
    COLUMN(HeroFight);
};
TABLE(TAB_NationalHero)
// The row of a standard hero. It has the power and the skills, which the hero's message lacks.
RowOf<TAB_NationalHero> getNationalData(int64_t Heroid, int64_t Rank);

struct TAB_NationalReward : Row {
    COLUMN(u_Exceed);
    COLUMN(ExceedDropid);
};
TABLE(TAB_NationalReward)

struct TAB_NationalSearch : Row {
    COLUMN(ScoreMin);
    COLUMN(ScoreMax);
    COLUMN(Weight1);
    COLUMN(Weight2);
};
TABLE(TAB_NationalSearch)

int64_t tierOfScore(int64_t score);  // a row of TAB_NationalArena; the last one where none holds the score
RowOf<TAB_NationalReward> bandOfPercentage(int64_t percentage);
