#include "app/artifacts/training_panel.h"

#include "app/artifacts/artifact_widgets.h"
#include "kit/amount.h"
#include "kit/rich_text.h"
#include "tables/attribute.h"

TrainingPanel::TrainingPanel(Node& panel, const int64_t& configid, const Requests& requests)
    : _panel(panel),
      _configid(configid),
      _tabs(panel, [this](int64_t page) { drawPage(page); }),
      _feed(
          panel["Button_use_lv_up"], [this] { return ArtifactCache->levelStep(_configid); }, requests.feed),
      _raiseSkill(
          panel["Button_skill_lv_up"], [this] { return ArtifactCache->skillStep(_configid); }, requests.raiseSkill),
      _refine(
          panel["Button_refine_lv_up"], [this] { return ArtifactCache->refineStep(_configid); }, requests.refine) {
    _feed.repeat(GrowthButton::Repeat::AfterAnswer, .2);
    // Redraws later, because a shortage may stop the level-up right after the press.
    _feed.pressed = [this] { _panel.after(0, [this] { drawOneKey(); }); };
    panel["Button_use_lv_up"].onTap([this] {
        setOneKeyStop();
        _feed.press();
    });
    panel["Button_one_click_lvup"].onTap([this] { _feed.start(); });
    panel["Button_stop"].onTap([this] { setOneKeyStop(); });
    panel["Image_skill_icon"].onTap([this] { openSkillDetails(_configid, shown().skilllv); });
    panel["Text_look_skill"].onTap([&bonuses = panel["Image_skill_add"]] { bonuses.setVisible(!bonuses.visible()); });
}

const Artifact& TrainingPanel::shown() const { return orEmpty(ArtifactCache->find(_configid)); }

void TrainingPanel::setOneKeyStop() {
    _feed.stop();
    drawOneKey();
}

void TrainingPanel::drawOneKey() {
    _panel["Button_one_click_lvup"].setVisible(!_feed.running());
    _panel["Button_stop"].setVisible(_feed.running());
}

void TrainingPanel::drawPage(int64_t page) {
    if (page != Level && _feed.running()) setOneKeyStop();  // nothing is spent out of the player's sight
    _tabs.button(Level).setDot(ArtifactCache->reddotArtUpper(_configid), -8, -6);
    _tabs.button(Skill).setDot(ArtifactCache->reddotArtSkill(_configid), -8, -6);
    _tabs.button(Refine).setDot(ArtifactCache->reddotArtRefine(_configid), -8, -6);
    _panel["Panel_level_up"].setVisible(page == Level);
    _panel["Panel_skill_lv"].setVisible(page == Skill);
    _panel["Panel_refine"].setVisible(page == Refine);
    if (page == Level) drawLevel();
    if (page == Skill) drawSkill();
    if (page == Refine) drawRefine();
}

void TrainingPanel::drawStep(const GrowthStep& step, Node& costs) {
    _panel["Text_max"].setVisible(step.top);
    drawCost(costs.setVisible(!step.top && step.refusal.empty()), step.cost);
}

void TrainingPanel::drawCappedStep(const GrowthStep& step, const char* button, const char* costs, const char* notice) {
    const bool capped = !step.refusal.empty();
    drawStep(step, _panel[costs]);
    _panel[button].setVisible(!step.top).setGrey(capped);
    setRich(_panel[notice].setVisible(capped), step.refusal);
}

void TrainingPanel::drawLevel() {
    const Artifact& own = shown();
    const TAB_ArtifactUpgrade& row = artifactLevel(own.lv);
    const GrowthStep step = ArtifactCache->levelStep(_configid);
    if (marlo()) _panel["Text_all_att_des_0"].setText(levelText(own.lv));
    _panel["Text_magic_all_num"].setText(step.top ? g_getStrById(1454 /*已达到最高等级*/)
                                                  : Words{own.exp, "/", row.Exp}.text);
    _panel["LoadingBar_magic_all_ob"].setPercent(step.top ? 100 : percentOf(own.exp, row.Exp));
    drawStep(step, _panel["Panel_level_cost"]);
    _panel["Panel_level_buttons"].setVisible(!step.top);
    drawOneKey();

    Attributes values = attributesOf(row.u_Attribute.pairs());
    for (Attribute& value : values)
        for (const hero::Attribute& gathered : own.att)
            if (gathered.id == value.id) value.value += gathered.value;
    drawAttributes(_panel["ListView_magic_all_ob"], values);
}

static std::string bonusText(int64_t attribute, int64_t value) {
    return Words{g_tab<TAB_Attribute>(attribute)->s_Describe, "+", attributeText(attribute, value)}.text;
}

void TrainingPanel::drawSkill() {
    const Artifact& own = shown();
    const TAB_Skill& skill = skillOfArtifact(_configid, own.skilllv);
    std::string name = own.skinid ? lookOf(_configid).name : std::string(skill.s_Name);
    if (own.lv > 1) name += "+" + std::to_string(own.skilllv);
    if (own.refinelv > 0) name += refineMark(own.refinelv);
    _panel["Text_skill_att_name"].setText(name);
    _panel["Text_skill_att_des"].setText(skill.s_Describe);
    _panel["Image_skill_icon"].setPicture(pictureOf(skill));
    drawCappedStep(ArtifactCache->skillStep(_configid), "Button_skill_lv_up", "Panel_lv_up_cost", "Text_no_lv_up");
    drawSkillBonuses();
}

void TrainingPanel::drawSkillBonuses() {
    _panel["Image_skill_add"].setVisible(false);
    const auto draw = [reached = shown().skilllv](Node& cell, const TAB_ArtifactSkillUp* row) {
        const List bonus = row->u_Attribute[0];
        cell["Text_skill_name_add"]
            .setText(captioned(g_getStrById(582 /*%s级*/, {row->Level}), bonusText(bonus[0], bonus[1])))
            .setColor(row->Level <= reached ? Color{0, 255, 0} : Color{255, 255, 255});
    };
    _panel["ListView_skill_add"].fill(skillBonuses(_configid), draw);
}

void TrainingPanel::drawRefine() {
    const int64_t level = shown().refinelv;
    const GrowthStep step = ArtifactCache->refineStep(_configid);
    const Attributes totals = total(attributesOf(refineBonuses(level)));
    const List coming = artifactRefine(step.top ? level : level + 1).u_Attribute;
    int64_t sum = 0;
    for (const Attribute& one : totals)
        if (one.id == coming[0]) sum = one.value;

    for (const char* name : {"Panel_refine_now", "Image_arrow"}) _panel[name].setVisible(!step.top);
    _panel["Text_refine_lv"].setText({g_getStrById(569 /*精炼等级：*/), level});
    _panel["Text_refine_lv_next"].setText({g_getStrById(569 /*精炼等级：*/), step.top ? level : level + 1});
    _panel["Text_skill_hurt_att"].setText(bonusText(coming[0], sum));
    _panel["Text_skill_hurt_att_next"].setText(bonusText(coming[0], step.top ? sum : sum + coming[1]));
    drawCappedStep(step, "Button_refine_lv_up", "Panel_refine_cost", "Text_notice");
    _panel["Image_skill_bonus_bg"].setVisible(!totals.empty());
    drawAttributes(_panel["ListView_skill_bonus"], totals);
}
