#include "app/artifacts/artifact_widgets.h"
#include "tables/attribute.h"

namespace {
// What the artifact `magicType` becomes at its highest level; with `maxview` its name says so.
class UITipsMagic : public UIBase {
    const int64_t magicType = _args["magicType"].toInt();
    const bool maxview = _args["maxview"].toBool();
    const TAB_ArtifactUpgrade& top = artifactLevel(int64_t(g_tabSrc<TAB_ArtifactUpgrade>().size()));

    void onInit() override {
        const ArtifactLook look = lookOf(magicType);
        nodes["Image_icon"].setPicture(look.picture());
        nodes["Text_equip_name"].setText({look.name, maxview ? g_getStrById(2173 /*（最高等级预览）*/) : ""});
        nodes["Text_type_show"].setText(skillOfArtifact(magicType, top.MaxSkillLv).s_Describe);
        for (int block = 1; block <= 3; block++)
            nodes[{"Text_account_", block}].setText(g_getStrById(583 /*基础属性*/ + block - 1));
        drawAttributes(nodes["ListView_short"], attributesOf(top.u_Attribute.pairs()));
        nodes["ListView_skills"].fill(skillBonuses(magicType),
                                      [this](Node& cell, const TAB_ArtifactSkillUp* row) { drawBonus(cell, *row); });
        drawAttributes(nodes["ListView_long"], total(attributesOf(refineBonuses(INT64_MAX))));
    }

    void drawBonus(Node& cell, const TAB_ArtifactSkillUp& row) const {
        const List bonus = row.u_Attribute[0];
        cell["Text_skill_lv"].setText(g_getStrById(582 /*%s级*/, {row.Level}));
        cell["Text_skill"].setText({g_tab<TAB_Attribute>(bonus[0])->s_Describe, attributeText(bonus[0], bonus[1])});
        cell.setGrey(row.Level > top.MaxSkillLv);
    }
};
}  // namespace
SAMPLE(UITipsMagic, {{"magicType", 2}, {"maxview", true}})
SCREEN(UITipsMagic)
