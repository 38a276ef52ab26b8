#pragma once
#include "tables/table.h"

struct TAB_ExpeditionLevel : Row {
    COLUMN(s_Name);
    COLUMN(ClearLevel);
    COLUMN(s_Des);
    COLUMN(BackGround);
    COLUMN(Banner);
    COLUMN(s_Map);
    COLUMN(Map_c);
    COLUMN(LevelStory);
    COLUMN(Order);
};
TABLE(TAB_ExpeditionLevel)

struct TAB_ExpeditionMonster : Row {
    COLUMN(FightGround);
    COLUMN(u_Monster);
    COLUMN(Formationid);
    COLUMN(u_BuffId);
    COLUMN(Type);
    COLUMN(Group);
    COLUMN(Level);
    COLUMN(Story);
    COLUMN(u_Model);
    COLUMN(s_Name);
    COLUMN(ModelAdd);
};
TABLE(TAB_ExpeditionMonster)

struct TAB_ExpeditionEvent : Row {
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(SubType);
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(EventStory);
};
TABLE(TAB_ExpeditionEvent)

struct TAB_ExpeditionStory : Row {
    COLUMN(EventGroup);
    COLUMN(s_RoleName);
    COLUMN(RoleDrawing);
    COLUMN(DrawingDir);
    COLUMN(s_Story);
};
TABLE(TAB_ExpeditionStory)

struct TAB_ExpeditionBuff : Row {
    COLUMN(s_Name);
    COLUMN(Quality);
    COLUMN(u_HeroType);
    COLUMN(u_HeroRace);
    COLUMN(u_Attribute);
    COLUMN(Icon);
    COLUMN(TypeIcon);
    COLUMN(s_Describe);
    COLUMN(Order);
    COLUMN(Weight);
};
TABLE(TAB_ExpeditionBuff)

struct TAB_ExpeditionSupport : Row {
    COLUMN(u_HeroGroup);
    COLUMN(MinLevel);
};
TABLE(TAB_ExpeditionSupport)

struct TAB_ExpeditionTreasure : Row {
    COLUMN(u_Raward);
    COLUMN(Level);
};
TABLE(TAB_ExpeditionTreasure)
