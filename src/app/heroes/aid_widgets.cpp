#include "app/heroes/aid_widgets.h"

#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/skill_icon.h"
#include "tables/attribute.h"
#include "tables/skill.h"

void standAided(Node& holder, const hero::Hero& hero, float scale) {
    standHero(holder, hero.configid, hero.skinid ? hero.star : 0, hero.skinid, scale);
}

void showCrownSkills(Node& panel, const TAB_AidProject& crown, bool reached) {
    for (size_t i = 0; i < 3; i++)
        showIcon(panel[{"Panel_skill_", i + 1}],
                 skillIcon(g_tab<TAB_Skill>(crown.u_Skill[i])->GroupID,
                           {.lv = 1, .hideLv = true, .untold = true, .isShowlv = true, .dark = !reached}));
}

Node& addAidNode(Node& line, const TAB_AidProject& step, bool reached, bool upright) {
    const bool first = line.children.empty();
    if (upright || !first) {
        Node& segment = line.add(widgetFrom("res/ccs/AidNode.csb", upright ? "Panel_upright" : "Panel_level"),
                                 upright ? -int(line.children.size()) : 0);
        segment["Image_light"].setVisible(reached);
    }
    Node& node = line.add(widgetFrom("res/ccs/AidNode.csb", "Panel_p"), upright ? -int(line.children.size()) : 0);
    const int64_t icon = g_tab<TAB_Attribute>(step.u_Attribute[0][0])->Icon;
    node.name = Words{"Panel_p_", step.StarId}.text;
    node.embedded = false;
    node["Image_lit"].setVisible(reached);
    node["Image_sign"].setGrey(!reached).setPicture(
        step.u_Skill.size() ? Words("look/aid-crown") : Words{"res/icon/UIAttribute/attribute_", icon, ".png"});
    return node;
}

std::string growthLine(const AidChain& chain, int64_t attribute, int64_t growth) {
    return g_getStrById(3304 /*生命成长+%s（+%s）*/ + within(attribute, LIFE_GROWTH, SPEED_GROWTH) - LIFE_GROWTH,
                        {growth, chain.added(attribute, growth)});
}
