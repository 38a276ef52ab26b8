#include "app/guild/guild_widgets.h"
#include "cache/guild_skills.h"
#include "kit/cost.h"
#include "tables/skill.h"

// The special skill of the page `profession`: what it does now and at its next level, and raising it.
class UIGuildSkillUp : public UIBase {
    const int64_t page = _args["profession"].toInt();
    const int64_t level = SkillTree(CombatSkills, page).level(SPECIAL_SLOT);
    const RowOf<TAB_GuildPvpSkill> now = combatRow(page, SPECIAL_SLOT, level),
                                   next = combatRow(page, SPECIAL_SLOT, level + 1);

    void onInit() override {
        const auto first = combatRow(page, SPECIAL_SLOT, 1);
        const std::string none = g_getStrById(517 /*无*/);
        nodes["Image_skill_icon"].setPicture({"res/icon/Skill/skill_", first->Icon, ".png"});
        nodes["Text_skill_name"].setText(g_tab<TAB_Skill>(first->Skillid)->s_Name);
        nodes["Text_now_lv"].setText(level);
        nodes["Text_next_lv"].setText(next ? Words(next->Lv) : Words(none));
        nodes["Text_skill_now_des"].setText(level ? g_tab<TAB_Skill>(now->Skillid)->s_Describe : none);
        nodes["Text_skill_next_des"].setText(next ? g_tab<TAB_Skill>(next->Skillid)->s_Describe : none);
        nodes["Text_des"].setText(g_getStrById(518 /*每次消耗%s份材料，提升%s级*/, {1, 1}));
        drawCost(nodes["Panel_cost"], now->u_NeedItem.pairs());
        nodes["Button_lvup"].setGrey(!next).onTap([this] { levelUp(); });
    }

    void levelUp() {
        submit(player::MSG_PLAYER_TRICK_REQ{.profession = page, .pos = SPECIAL_SLOT, .skilltype = CombatSkills},
               [this] {
                   g_openDlgWithName("UIGuildSkillLvUp", DlgManager::_window, {{"id", next->id}});
                   close();
               });
    }
};
SAMPLE(UIGuildSkillUp, {{"profession", 1}})
SCREEN(UIGuildSkillUp)
KIND(UIGuildSkillUp, OfGuild)
