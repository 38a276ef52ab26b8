#pragma once
#include "tables/table.h"

struct TAB_Artifact : Row {
    COLUMN(s_Name);
    COLUMN(Quality);
    COLUMN(Icon);
    COLUMN(RoleShapesID);
    COLUMN(u_Condition);
    COLUMN(Skill);
    COLUMN(HolySeal);
};
TABLE(TAB_Artifact)

struct TAB_ArtifactUpgrade : Row {
    COLUMN(Lv);
    COLUMN(u_Material);
    COLUMN(u_Consume);
    COLUMN(MaxSkillLv);
    COLUMN(MaxSealNumber);
    COLUMN(MaxRefineLv);
    COLUMN(u_GrowUp);
    COLUMN(u_Odds);
    COLUMN(Exp);
    COLUMN(u_GrowUpAttribute);
    COLUMN(u_Attribute);
};
TABLE(TAB_ArtifactUpgrade)

struct TAB_ArtifactRefine : Row {
    COLUMN(Lv);
    COLUMN(u_Material);
    COLUMN(u_Consume);
    COLUMN(u_Attribute);
};
TABLE(TAB_ArtifactRefine)

struct TAB_ArtifactSkillUp : Row {
    COLUMN(GroupID);
    COLUMN(Level);
    COLUMN(u_Material);
    COLUMN(u_Consume);
    COLUMN(u_Attribute);
};
TABLE(TAB_ArtifactSkillUp)

struct TAB_ArtifactSmelt : Row {
    COLUMN(SmeltID);
    COLUMN(u_Target);
};
TABLE(TAB_ArtifactSmelt)

struct TAB_ArtifactTrans : Row {
    COLUMN(TransID);
    COLUMN(TransType);
    COLUMN(EffTime);
    COLUMN(Level);
    COLUMN(u_Attribute);
    COLUMN(u_Cost);
    COLUMN(Icon);
    COLUMN(RoleShapesID);
    COLUMN(EffectPerfor);
    COLUMN(IconMini);
    COLUMN(u_ActCost);
    COLUMN(GroupID);
    COLUMN(s_TransName);
    COLUMN(s_TransDes);
    COLUMN(u_Return);
    COLUMN(Show);
    COLUMN(Ifhide);
};
TABLE(TAB_ArtifactTrans)

struct TAB_ArtifactOpen : Row {
    COLUMN(Groupid);
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(s_Des);
    COLUMN(Jump);
};
TABLE(TAB_ArtifactOpen)

struct TAB_ArtifactTaskAct : Row {
    COLUMN(GroupiD);
    COLUMN(Type);
    COLUMN(u_Param);
    COLUMN(Progress);
    COLUMN(Dropid);
    COLUMN(s_Des);
    COLUMN(Jump);
};
TABLE(TAB_ArtifactTaskAct)

// The rows of a level; the empty row where there is none.
const TAB_ArtifactUpgrade& artifactLevel(int64_t Lv);
const TAB_ArtifactSkillUp& artifactSkill(int64_t configid, int64_t Level);
const TAB_ArtifactRefine& artifactRefine(int64_t Lv);
const TAB_ArtifactTrans& permanentSkin(int64_t TransType, int64_t Level = 1);

// The cost of the next step, for a row from artifactLevel, artifactSkill or artifactRefine. The material comes first.
// Empty at the highest step.
template <class Step>
std::vector<List::Pair> trainingCost(const Step& row) {
    if (!row.u_Material.size()) return {};
    std::vector<List::Pair> cost{{row.u_Material[0], row.u_Material[1]}};
    if (const List more = row.u_Consume[0]; more.size()) cost.push_back({more[0], more[1]});
    return cost;
}

std::vector<const TAB_ArtifactSkillUp*> skillBonuses(int64_t configid);  // the levels that bring a bonus
std::vector<List::Pair> refineBonuses(int64_t Lv);                       // of all levels up to this, not added up

// True for the first row of a permanent skin.
inline bool isEntry(const TAB_ArtifactTrans& row) { return row.EffTime == -1 && row.Level == 1; }
std::vector<const TAB_ArtifactTrans*> listedSkins();  // the entries that the player can browse
