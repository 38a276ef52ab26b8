#include "kit/hero_view.h"

#include "cache/hero_growth.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "platform/widgets/stage.h"
#include "tables/attribute.h"

HeroView heroView(const hero::Hero& hero) {
    HeroView view{hero.configid, hero.star, hero.skinid, hero.lv, hero.breaklv, starStep(hero)->MaxBreakLv, hero.fight};
    for (const hero::Attribute& one : hero.attribute) view.attributes.push_back({one.id, one.value});
    const List groups = g_tab<TAB_Hero>(hero.configid)->u_SkillID;
    for (const hero::FixedSkill& skill : hero.fixed_skill)
        view.skills.push_back({groups[view.skills.size()], std::max<int64_t>(skill.lv, 1), skill.unlock != 0});
    return view;
}

HeroView heroView(int64_t configid, int64_t star) {
    const auto model = getHeroBaseInfo(configid, star);
    if (!star) star = model->Star;
    return {.configid = configid,
            .star = star,
            .lv = model->Level,
            .lit = star,
            .steps = star,
            .power = heroPower(model->u_Attribute.pairs()),
            .attributes = attributesOf(model->u_Attribute.pairs()),
            .skills = skillsAtHeroLevel(configid, model->Level)};
}

std::vector<SkillView> skillsAtHeroLevel(int64_t configid, int64_t heroLevel) {
    const int64_t level = heroLevel <= 100 ? 1 : heroLevel <= 145 ? 2 : 3;
    std::vector<SkillView> skills;
    for (const int64_t group : g_tab<TAB_Hero>(configid)->u_SkillID) skills.push_back({group, level});
    return skills;
}

static void drawBaseValues(Node& sheet, const Attributes& attributes) {
    constexpr int64_t TO_BASE_VALUE = 16;  // from the attribute's row to the id that heroes have for it
    for (int64_t id = 2; id <= 5; id++) {
        Node* const line = sheet.find(Words{"Panel_att_", id}.text);
        if (!line) continue;
        const auto row = g_tab<TAB_Attribute>(id);
        (*line)["Image_att_icon"].setPicture({"res/icon/UIAttribute/attribute_", row->Icon, ".png"});
        (*line)["Text_att_name"].setText(row->s_Describe);
        (*line)["Text_att_num"].setText("-");
        for (const Attribute& one : attributes)
            if (one.id == id + TO_BASE_VALUE) (*line)["Text_att_num"].setText(one.value);
    }
}

static void drawSkills(Node& sheet, const std::vector<SkillView>& skills) {
    for (size_t i = 0; i < 4; i++) {
        Node* const slot = sheet.find(Words{"Image_skill_bg_", i + 1}.text);
        if (!slot) continue;
        const SkillView skill = i < skills.size() ? skills[i] : SkillView{};
        slot->setVisible(skill.group).setGrey(!skill.unlocked);
        if (skill.group) showSkill(*slot, skill.group, skill.level, skill.unlocked);
    }
}

void drawHero(Node& sheet, const HeroView& view) {
    const auto row = g_tab<TAB_Hero>(view.configid);
    if (Node* slot = sheet.find("Panel_102"))
        showIcon(*slot, itemIcon(view.configid, {.star = view.star, .lv = view.lv, .skinid = view.skinid}));
    if (Node* name = sheet.find("Text_hero_name")) name->setText(row->s_Name);
    if (Node* aptitude = sheet.find("Text_aptitude_num")) aptitude->setText(row->Quality);
    if (Node* profession = sheet.find("Image_culture_attribute")) profession->setPicture(professionMark(row->HeroType));
    if (Node* power = sheet.find("Text_culture_power")) power->setText(view.power);
    if (sheet.find("Image_step_1")) drawPips(sheet, "Image_step_", view.steps, view.lit);
    drawBaseValues(sheet, view.attributes);
    drawSkills(sheet, view.skills);
}

void showSkill(Node& slot, int64_t group, int64_t level, bool unlocked) {
    auto icon = skillIcon(group, {.lv = level});
    if (marlo()) (*icon)["Image_bg"].setPicture("quality_bg_3.png");  // the same frame for all skills
    const SkillNext next = unlocked ? SkillNext::Raises : SkillNext::Unlocks;
    icon->onTap([=] { openSkill(group, level, next, DlgManager::_window); });
    showIcon(slot, std::move(icon));
}

void drawPips(Node& around, const char* prefix, int64_t places, int64_t lit) {
    for (int64_t pip = 1; pip <= 6; pip++)
        around[{prefix, pip}].setVisible(pip <= lit).parent->setVisible(pip <= places);
}

void previewHero(int64_t configid, int64_t star) {
    constexpr int ABOVE_POPUPS = 999;
    if (marlo()) {  // this edition doesn't show that sheet
        const auto look = getHeroBaseInfo(configid, star);
        return openHandbook((look ? look : getHeroBaseInfo(configid))->id, DlgManager::_border, ABOVE_POPUPS);
    }
    g_openDlgWithName("UIHeroMessage", DlgManager::_border, {{"heroData", {{"HeroId", configid}, {"Star", star}}}},
                      ABOVE_POPUPS);
}

void previewStarUp(int64_t configid, int64_t star, int64_t skin) {
    if (marlo()) return previewHero(configid, star + 1);
    g_openDlgWithName("UIHeroMessage", DlgManager::_window,
                      {{"heroData", {{"StarID", configid}, {"StarLevel", star}, {"skinid", skin}}}});
}

void drawHeroStage(Node& ground, int64_t camp) {
    constexpr float WIDTH = 720, HEIGHT = 1280, FEET = 745;
    const Size screen = Stage::current()->size();
    ground.setPicture({"res/images/UIMyHero/myhero_bg_", camp, ".png"});
    ground.setAnchor(.5f, FEET / HEIGHT)
        .setScale(std::max(screen.width / WIDTH, (screen.height - FEET) / (HEIGHT - FEET)));
}
