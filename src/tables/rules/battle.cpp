#include "tables/local_data.h"
#include "tables/rules.h"
#include "tables/skill.h"

REFERS(TAB_ArrangmentAtt, TAB_Attribute, u_AttAdd)
REFERS(TAB_Monster, TAB_Attribute, u_InitialAttribute)
REFERS(TAB_Effect, TAB_Buffer, BuffID)
REFERS(TAB_FirstFightPlay, TAB_Effect, Effect_id)
REFERS(TAB_Effect, TAB_EffectPerfor, PerforID)
REFERS(TAB_Buffer, TAB_EffectShow, EffectShow)
REFERS(TAB_Skill, TAB_EffectShow, u_EffectShow)
REFERS(TAB_Monster, TAB_Skill, NormalAttID, u_SkillID)
REFERS(TAB_FirstFightPlay, TAB_Skill, Skill_id)

RULE(TAB_Skill) {
    if (row.Level > 1 && skillAtLevel(row.GroupID, row.Level - 1)->Level != row.Level - 1)
        wrong({"the row of its GroupID with Level ", row.Level - 1, " is missing"});
    if (!row.s_Script.empty())  // "#9000007"
        mustHave<TAB_Effect>(strtoll(std::string(row.s_Script.substr(1)).c_str(), nullptr, 10), "s_Script", wrong);
}
