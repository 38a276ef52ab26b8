#pragma once
#include "tables/table.h"

struct TAB_EquipComp : Row {
    COLUMN(NeedNum);
    COLUMN(u_Consume);
    COLUMN(NeeditemId);
};
TABLE(TAB_EquipComp)

struct TAB_EquipSuite : Row {
    COLUMN(Quality);
    COLUMN(Star);
    COLUMN(u_Suite);
};
TABLE(TAB_EquipSuite)

struct TAB_EquipSuitet : Row {
    COLUMN(Quality);
    COLUMN(Star);
    COLUMN(u_Suite);
};
TABLE(TAB_EquipSuitet)

struct TAB_Item;

// What several worn pieces of equipment give together.
struct SuitBonus {
    const TAB_Item* piece;  // the weakest of them: it decides the bonus
    List bonus;             // {pieces, attribute, value}
};

bool formsSuit(const TAB_Item& piece);
List suiteOf(const TAB_Item& piece);  // the bonuses for two, three and four pieces like this one
std::vector<SuitBonus> suitBonuses(const std::vector<int64_t>& worn);

struct TAB_ForgeLevel : Row {
    COLUMN(Position);
    COLUMN(Level);
    COLUMN(Skill);
    COLUMN(Skillup);
    COLUMN(u_Cost);
    COLUMN(EffQuality);
    COLUMN(EffStar);
    COLUMN(u_Recast);
};
TABLE(TAB_ForgeLevel)

struct TAB_ForgeOpen : Row {
    COLUMN(HeroRace);
    COLUMN(Position);
    COLUMN(u_Cost);
    COLUMN(u_ClearAttr);
};
TABLE(TAB_ForgeOpen)

struct TAB_ForgeReturn : Row {
    COLUMN(Substitute);
};
TABLE(TAB_ForgeReturn)

struct TAB_RuneComp : Row {
    COLUMN(Itemid);
    COLUMN(NeedNum);
    COLUMN(NeedLv);
    COLUMN(u_Consume);
    COLUMN(Probability);
    COLUMN(u_Success);
};
TABLE(TAB_RuneComp)

struct TAB_RuneRecast : Row {
    COLUMN(u_Normal);
    COLUMN(u_Luck);
    COLUMN(NeedTime);
    COLUMN(u_Chose1);
};
TABLE(TAB_RuneRecast)

struct TAB_RuneRefine : Row {
    COLUMN(u_Cost);
    COLUMN(u_Attribute);
};
TABLE(TAB_RuneRefine)
