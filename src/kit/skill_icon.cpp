#include "kit/skill_icon.h"

#include "kit/popups.h"
#include "tables/local_data.h"
#include "tables/skill.h"

std::unique_ptr<Node> skillIcon(int64_t skillId, const SkillOf& of) {
    auto icon = widgetFrom("res/ccs/Skill.csb");
    const auto row = of.lv ? skillAtLevel(skillId, of.lv) : g_tab<TAB_Skill>(skillId);
    if (!row) return icon;
    const int64_t lv = of.lv ? row->Level : 0;
    (*icon)["Image_bg"].setPicture({"quality_bg_", row->Quality, ".png"});
    (*icon)["Image_skill_icon"].setPicture({"res/icon/Skill/skill_", row->Icon, ".png"});
    (*icon)["Text_lv"].setText(lv ? Words(lv) : "").setVisible(!of.hideLv);
    (*icon)["Image_selected"].setVisible(of.dark);
    const SkillNext next = lv && !of.untold ? SkillNext::Raises : SkillNext::Untold;
    icon->onTap([skillId, level = lv ? lv : 1, next, withoutLevel = of.isShowlv] {
        openSkill(skillId, level, next, DlgManager::_tips, withoutLevel);
    });
    return icon;
}

void g_addShowSkillInfoTouch(Node& widget, int64_t skillId) {
    widget.onTap([skillId] { openSkill(skillId, 0, SkillNext::Untold, DlgManager::_tips); });
}
