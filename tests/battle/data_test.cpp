#include "data_checks.h"
#include "tables/fight.h"
#include "tables/skill.h"

TEST(BattleData, IdsNameRows) {
    Client client;
    REFERS(TAB_Skill, u_EffectShow, TAB_EffectShow);
    REFERS(TAB_Effect, PerforID, TAB_EffectPerfor);
    REFERS(TAB_Effect, BuffID, TAB_Buffer);
    REFERS(TAB_Buffer, EffectShow, TAB_EffectShow);
    REFERS(TAB_FirstFightPlay, Skill_id, TAB_Skill);
    REFERS(TAB_FirstFightPlay, Effect_id, TAB_Effect);
    for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>())
        EXPECT_TRUE(g_tab<TAB_Effect>(atoll(std::string(skill.s_Script.substr(1)).c_str()))) << skill.id;
}
