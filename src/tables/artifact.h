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
