#include <cmath>

#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/amount.h"
#include "kit/detail_popup.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "kit/tabs.h"
#include "proto/hero.h"
#include "tables/attribute.h"
#include "tables/collection.h"
#include "tables/local_data.h"
#include "tables/skill.h"

namespace {
std::string withOneDecimal(int64_t id, int64_t value) {
    if (g_tab<TAB_Attribute>(id)->Percent == 1) return std::to_string(value);
    const int64_t tenths = std::llround(std::abs(double(value)) / 10);
    return Words{value < 0 ? "-" : "", tenths / 10, ".", tenths % 10, "%"}.text;
}

int64_t advanceSkill(int64_t configid, int64_t step) {
    for (const TAB_Advance& row : g_tabSrc<TAB_Advance>())
        if (row.AdvanceID == configid && row.AdvanceLv == step) return row.FeaturesID;
    return 0;
}

void drawSkillIcon(Node& slot, int64_t id) {
    auto icon = skillIcon(id);
    icon->onTap(nullptr).setTouchable(false);
    if (id) (*icon)["Text_lv"].setText(g_tab<TAB_Skill>(id)->Level);
    showIcon(slot, std::move(icon));
}

// One hero of UIPlayerInfo, below that card. Opened, and given another hero, with the list {hero, its owner's items};
// with 1 as a third value it stands alone. The hero is a plain record, to which a server may add `character`,
// `advancelv`, `u_RestraintType`, `signet_hole`, `lot` and `collectionlist`.
class UIPlayerSpriteInfo : public UIBase {
    const bool standsAlone = _args[2].toInt() == 1;
    Value hero, items;
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};

    const TAB_Hero& row() const { return *g_tab<TAB_Hero>(hero["configid"].toInt()); }

    void onInit() override {
        needPlayUIAction = standsAlone;
        int64_t page = 0;
        for (const TextId label : {38 /*技能*/, 1315 /*圣物*/, 37 /*印记*/, 39 /*羁绊*/})
            tabs.button(++page).setText(g_getStrById(label));
        nodes["Button_help"].onTap([this] { nodes["Panel_attr"].setVisible(true); });
        for (const char* cover : {"Panel_attr", "Panel_det"})
            nodes[cover].onTap([this, cover] { nodes[cover].setVisible(false); });
        setData(_args);
        tabs.select(1);
        nodes["Panel_touch"].setVisible(standsAlone);
        if (!standsAlone) play("move_down");
    }

    void showPage(int64_t page) {
        int64_t number = 0;
        for (const char* panel : {"Panel_skill", "Panel_collect", "Panel_rune", "Panel_like"})
            nodes[panel].setVisible(++number == page);
    }

    void setData(const Value& given) override {
        hero = given[0];
        items = given[1];
        nodes["Panel_det"].setVisible(false);
        drawHeader();
        drawAttr();
        drawSkills();
        for (int slot = 0; slot < 3; slot++) {
            drawLearnedSkill(slot);
            drawCollect(slot);
        }
        nodes["Text_no_collect"].setVisible(!hero["collectionlist"].size());
        for (int slot = 0; slot < 6; slot++) drawRune(slot);
        drawLike();
    }

    void explain(const Words& title, std::string_view text) {
        nodes["Panel_det"].setVisible(true);
        nodes["Text_det_title"].setText(title);
        setRich(nodes["Text_det_des"], text);
    }

    void drawHeader() {
        const int64_t breaklv = hero["breaklv"].toInt();
        showIcon(nodes["Panel_sprite_item"], itemIcon(row().id, {.lv = hero["lv"].toInt()}));
        nodes["Text_name"].setText(breaklv > 0 ? Words{row().s_Name, "+", breaklv} : Words(row().s_Name));
        nodes["Text_name"].setColor(g_getColor(row().Quality));
        nodes["Text_character"].setText(g_tab<TAB_Character>(hero["character"].toInt())->s_Name);
        nodes["Text_effe_num"].setText(hero["fight"].toInt());
        for (int i = 0; i < 2; i++) {
            const Value& type = hero["u_RestraintType"][i];
            nodes[{"Image_attr_", i + 1}].setVisible(bool(type));
            if (type) nodes[{"Image_attr_", i + 1}].setPicture({"heroatt (", type.toInt(), ").png"});
        }
    }

    void drawAttr() {
        std::vector<hero::Attribute> shown;
        for (const hero::Attribute& one : listFromValue<hero::Attribute>(hero["attribute"]))
            if (one.value) shown.push_back(one);
        std::sort(shown.begin(), shown.end(), [](const auto& a, const auto& b) { return a.id < b.id; });
        nodes["ListView_attr"].fill(shown, [](Node& cell, const hero::Attribute& one) {
            cell["Text_attr_des"].setText(g_tab<TAB_Attribute>(one.id)->s_Describe);
            cell["Text_attr_num"].setText(withOneDecimal(one.id, one.value));
        });
    }

    // The server sends these skills as rows of TAB_Skill, or as levels of the hero's own skill groups.
    std::vector<int64_t> fixedSkills() const {
        std::vector<int64_t> ids;
        for (const Value& skill : hero["fixed_skill"].items()) {
            const auto ofGroup = skillAtLevel(row().u_SkillID[ids.size()], std::max<int64_t>(skill["lv"].toInt(), 1));
            ids.push_back(skill.toInt(ofGroup ? ofGroup->id : 0));
        }
        return ids;
    }

    void drawSkills() {
        const int64_t step = hero["advancelv"].toInt(), reached = advanceSkill(row().id, step);
        std::vector<int64_t> ids = fixedSkills();
        const size_t advanceSlot = ids.size();
        ids.push_back(reached ? reached : advanceSkill(row().id, step + 1));
        ids.resize(4);
        for (size_t i = 0; i < ids.size(); i++) {
            Node& slot = nodes[{"Panel_skill_", i + 1}].setVisible(ids[i]).setGrey(i == advanceSlot && !reached);
            drawSkillIcon(slot, ids[i]);
            g_addShowSkillInfoTouch(slot, ids[i]);
        }
    }

    void drawLearnedSkill(int index) {
        const int64_t id = hero["learn_skill"][index].toInt();
        Node& slot = nodes[{"Panel_study_", index + 1}].setVisible(row().u_Talent[size_t(index)].size());
        slot["Image_not_learn"].setVisible(!id);
        drawSkillIcon(slot["Panel_item"].setVisible(id), id);
        slot.onTap([this, skill = g_tab<TAB_Skill>(id)] {
            if (skill) explain({skill->s_Name, " "}, skill->s_Describe);
        });
    }

    void drawCollect(int index) {
        const Value& piece = hero["collectionlist"][index];
        const auto collect = g_tab<TAB_Collect>(piece["id"].toInt());
        Node& slot = nodes[{"Panel_collect_item_", index + 1}].setVisible(bool(piece));
        if (!piece) return;
        const int64_t quality = (std::max<int64_t>(piece["gradeid"].toInt(), 1) - 1) / 2 + 1;
        const Words picture{"res/icon/UICollect/collect_", collect->Icon, ".png"};
        showIcon(slot["Panel_item"], itemIcon(0, {.quality = quality, .picture = picture.text}));
        slot["Text_collect_name"].setText({collect->s_CollectName, " ", levelText(piece["lv"].toInt())});
        g_setStar(slot["Image_collect_stars"], piece["star"].toInt());
    }

    void drawRune(int index) {
        const int64_t id = hero[hero.has("signet_hole") ? "signet_hole" : "rune_hole"][index].toInt();
        const auto rune = std::make_shared<item::Item>(items ? wornItem(id, items) : item::Item());
        Node& slot = nodes[{"Panel_sprite_item_rune_", index + 1}];
        slot.onTap(nullptr).clear();
        if (!rune->configid) return;
        showIcon(slot, itemIcon(rune->configid));
        slot.onTap([rune] { g_openDlgWithName("UIStampTips", DlgManager::_window, Value::list({rune, 4})); });
    }

    bool checkIsActive(int64_t bond) const {
        const auto& active = hero["lot"].items();
        return std::any_of(active.begin(), active.end(), [bond](const Value& id) { return id.toInt() == bond; });
    }

    void drawLike() {
        const auto bonds = g_tabSrc<TAB_Lot>([this](const TAB_Lot& bond) {
            return checkIsActive(bond.id) || std::count(bond.u_NeedHeroID.begin(), bond.u_NeedHeroID.end(), row().id);
        });
        nodes["ListView_like"].fill(bonds, [this](Node& cell, const TAB_Lot* bond) {
            cell["Text_des"].setText(bond->s_Name);
            cell["Image_actived"].setVisible(checkIsActive(bond->id));
            cell["Image_not_actived"].setVisible(!checkIsActive(bond->id));
            cell.onTap([this, bond] { showLikeInfo(*bond); });
        });
    }

    void showLikeInfo(const TAB_Lot& bond) {
        std::string names;
        for (const int64_t id : bond.u_NeedHeroID)
            names += Words{names.empty() ? "" : "、", g_tab<TAB_Hero>(id)->s_Name}.text;
        const int64_t attribute = bond.u_Attribute[0];
        const Words gain{g_tab<TAB_Attribute>(attribute)->s_Describe, "+",
                         withOneDecimal(attribute, bond.u_Attribute[1])};
        explain(bond.s_Name, g_getStrById(267 /*羁绊英雄：%s 加成：*/, {names}) + gain.text);
    }
};

Value sample() {
    const hero::Hero hero{
        .configid = 13509,
        .lv = 120,
        .fight = 48200,
        .breaklv = 3,
        .fixed_skill = {{.unlock = 1, .lv = 2}, {.unlock = 1, .lv = 2}, {.unlock = 1, .lv = 1}},
        .learn_skill = {6109011},
        .attribute = {{.id = 19, .value = 4200}, {.id = 18, .value = 31000}, {.id = 102, .value = 1234}}};
    return Value::list({toValue(hero), Value::list({}), 1});
}
}  // namespace
SAMPLE(UIPlayerSpriteInfo, sample())
SCREEN(UIPlayerSpriteInfo)
