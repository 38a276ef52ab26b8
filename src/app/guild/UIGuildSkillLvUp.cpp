#include "app/guild/guild_widgets.h"
#include "kit/effect.h"
#include "tables/skill.h"

// The special skill has reached the level of the row `id` of TAB_GuildPvpSkill.
class UIGuildSkillLvUp : public UIBase {
    const RowOf<TAB_GuildPvpSkill> row = g_tab<TAB_GuildPvpSkill>(_args["id"].toInt());

    void onInit() override {
        nodes["Image_icon"].setPicture({"res/icon/Skill/skill_", row->Icon, ".png"});
        nodes["Text_skill_name"].setText(g_tab<TAB_Skill>(row->Skillid)->s_Name);
        nodes["Text_now_lv"].setText(row->Lv - 1);
        nodes["Text_next_lv"].setText(row->Lv);
        playEffect(nodes["Panel_skill_effect"], 46, "animation_1");
    }
};
SAMPLE(UIGuildSkillLvUp, {{"id", 15002}})
SCREEN(UIGuildSkillLvUp)
KIND(UIGuildSkillLvUp, OfGuild)
