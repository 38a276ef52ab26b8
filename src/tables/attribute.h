#pragma once
#include "tables/table.h"

struct TAB_Attribute : Row {
    COLUMN(s_Describe);
    COLUMN(Percent);
    COLUMN(ChangeType);
    COLUMN(StartValue);
    COLUMN(f_FightValue);
    COLUMN(Display);
    COLUMN(Imitate);
    COLUMN(Icon);
    COLUMN(f_Percentage);
    COLUMN(f_Score);
};
TABLE(TAB_Attribute)
enum : int64_t { LIFE = 18, ATTACK, DEFENCE, SPEED };  // the attributes of a hero's base values
// Bonuses on the base values, in ten-thousandths of them.
enum : int64_t { LIFE_BONUS = 10, ATTACK_BONUS, DEFENCE_BONUS, SPEED_BONUS };
inline bool isBaseValue(int64_t attribute) { return attribute >= LIFE && attribute <= SPEED; }

struct TAB_ExtraAttributes : Row {
    COLUMN(u_AddAtt);
    COLUMN(Duration);
    COLUMN(u_InfPvep);
    COLUMN(s_Describe);
    COLUMN(Icon);
};
TABLE(TAB_ExtraAttributes)

struct TAB_Character : Row {
    COLUMN(s_Name);
    COLUMN(u_Attribute);
    COLUMN(Weight);
};
TABLE(TAB_Character)

// An attribute's value as text, with a "%" if it is a percentage. Normally only attributes that are declared as
// percentages are shown so. With `percentUnlessPlain`, as in detail popups, all others are, too, unless they are
// declared as plain numbers.
std::string attributeText(int64_t id, int64_t value, bool percentUnlessPlain = false);
// The power of a hero that isn't part of any message, calculated from the attributes of its star.
int64_t heroPower(const std::vector<List::Pair>& attributes);
int64_t treasurePower(const std::vector<List::Pair>& attributes, const std::vector<int64_t>& skills);
int64_t g_getEquipScore(int64_t configid);
// The attributes that a treasure's list shows. Life, attack, defence and speed come first.
std::vector<List::Pair> treasureAttributes(const std::vector<List::Pair>& attributes);
