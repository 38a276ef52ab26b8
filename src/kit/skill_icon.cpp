#include "kit/skill_icon.h"

#include "frame/dlg_manager.h"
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
    const Value shown = lv ? Value(lv) : Value(1);
    Value details;
    if (of.isLock > 0)
        details = Value::list({skillId, shown, of.isLock});
    else if (of.isLock == 0)
        details = Value::list({skillId, shown, Value(), of.isShowlv});
    else
        details = lv ? Value::list({skillId, lv, 1}) : Value::list({skillId, 1});
    icon->onTap([details] { g_openDlgWithName("UITipsSkill", DlgManager::_tips, details); });
    return icon;
}
