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
enum : int64_t { LIFE = 18, ATTACK, DEFENCE, SPEED };                          // its rows for the values of a hero
enum : int64_t { LIFE_BONUS = 10, ATTACK_BONUS, DEFENCE_BONUS, SPEED_BONUS };  // shares of them, in ten-thousandths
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

// A value with its "%" where it has one. Most screens show as a percentage only what is declared one; the detail popups
// show everything else that way, too, unless it is declared plain.
std::string attributeText(int64_t id, int64_t value, bool percentUnlessPlain = false);
// The strength of a hero that no server has sent, from the attributes of its star.
int64_t heroPower(const std::vector<List::Pair>& attributes);
int64_t treasurePower(const std::vector<List::Pair>& attributes, const std::vector<int64_t>& skills);
int64_t g_getEquipScore(int64_t configid);
// Those that a treasure's list shows, life, attack, defence and speed first.
std::vector<List::Pair> treasureAttributes(const std::vector<List::Pair>& attributes);
