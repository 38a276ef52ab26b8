#pragma once
#include "tables/table.h"

struct TAB_Monster : Row {
    COLUMN(s_Name);
    COLUMN(Level);
    COLUMN(HeroType);
    COLUMN(Quality);
    COLUMN(InitialStar);
    COLUMN(HeroRace);
    COLUMN(NormalAttID);
    COLUMN(u_SkillID);
    COLUMN(RoleShapesID);
    COLUMN(Icon);
    COLUMN(PictureID);
    COLUMN(MonsterType);
    COLUMN(Size);
    COLUMN(MonsterFightValue);
    COLUMN(u_InitialAttribute);
    COLUMN(SkinId);
};
TABLE(TAB_Monster)
