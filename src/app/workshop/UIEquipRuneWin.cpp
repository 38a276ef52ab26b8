#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/skill_icon.h"
#include "kit/splash.h"
#include "tables/attribute.h"
#include "tables/equip.h"

namespace {
// The last attribute of a rune that is `wanted`, in words.
std::string lastAttribute(const item::Item& rune, const std::function<bool(int64_t id)>& wanted) {
    std::string line;
    for (const item::Prop& prop : rune.prop)
        if (wanted(prop.id))
            line = Words{g_tab<TAB_Attribute>(prop.id)->s_Describe, " ", attributeText(prop.id, prop.value, true)}.text;
    return line;
}

bool raisedByFirstStep(int64_t attribute) {
    for (const List::Pair& raised : g_tab<TAB_RuneRefine>(1)->u_Attribute.pairs())
        if (raised.id == attribute) return g_tab<TAB_Attribute>(attribute)->Percent == 1;
    return false;
}

// What a step of refining has changed. Opened with the server's answer.
class UIEquipRuneWin : public Splash {
    static constexpr size_t SKILLS = 2;
    const item::MSG_ITEM_REFINE_RESP step = *_args.to<item::MSG_ITEM_REFINE_RESP>();
    const item::Item &before = step.old_data, &now = step.curr_data;

    void onInit() override {
        celebrate("Panel_win_effect", 173, "animation");
        const bool finished = now.refinelv == 0;
        nodes["Panel_att"].setVisible(!finished);
        nodes["Panel_skill"].setVisible(finished);
        Node& view = nodes[finished ? "Panel_skill" : "Panel_att"];
        const std::string_view runeName = g_tab<TAB_Item>(now.configid)->s_Name;
        showGear(view["Panel_item"], std::make_shared<item::Item>(now), {{"notuse", true}});
        view["Text_name"].setText(finished ? Words(runeName) : Words{runeName, "+", now.refinelv});
        drawAttributeChange();
        drawSkills("Panel_now_", before.skill);
        drawSkills("Panel_after_", now.skill);
    }

    void drawAttributeChange() {
        const auto isNew = [this](int64_t id) {
            return std::none_of(before.prop.begin(), before.prop.end(), [id](auto& prop) { return prop.id == id; });
        };
        nodes["Image_num_bg"].setVisible(now.refinelv == 1);
        nodes["Text_now"].setText(lastAttribute(before, raisedByFirstStep));
        nodes["Text_after"].setText(lastAttribute(now, raisedByFirstStep));
        nodes["Image_att_bg"].setVisible(now.refinelv != 1);
        nodes["Text_tips"].setText(g_getStrById(2920 /*精炼至+2时获得第三条属性*/));
        nodes["Text_new"].setText(lastAttribute(now, isNew));
    }

    void drawSkills(const char* prefix, const std::vector<int64_t>& skills) {
        for (size_t i = 0; i < SKILLS; i++) {
            Node& panel = nodes[{prefix, i + 1}].setVisible(i < skills.size());
            if (!panel.visible()) continue;
            drawSkillRow(panel, skills[i]);
            g_addShowSkillInfoTouch(panel, skills[i]);
        }
    }
};

Value sampleStep() {
    item::MSG_ITEM_REFINE_RESP step;
    step.old_data = {.configid = 1401113, .skill = {6109011, 6109041}, .refinelv = 2};
    step.curr_data = {.configid = 1401100, .skill = {6109012, 6109042}};
    return std::make_shared<item::MSG_ITEM_REFINE_RESP>(step);
}
}  // namespace
SAMPLE(UIEquipRuneWin, sampleStep())
SCREEN(UIEquipRuneWin)
