#include "cache/hero_growth.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/detail_popup.h"
#include "kit/openers.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "tables/attribute.h"
#include "tables/equip.h"
#include "tables/quality.h"
#include "tables/skill.h"

namespace {
List topSuiteFrom(const TAB_Item& piece) {
    List top;
    for (const TAB_EquipSuitet& row : g_tabSrc<TAB_EquipSuitet>())
        if (row.Quality == piece.Quality && row.Star >= piece.Star) top = row.u_Suite;
    return top;
}

struct SuitLine : SuitBonus {
    bool active;
};

void drawSuitLine(Node& cell, const SuitLine& line) {
    const auto attribute = g_tab<TAB_Attribute>(line.bonus[1]);
    const std::string quality = g_getStrById(77 /*绿色*/ + line.piece->Quality - 1);
    const Color color = line.active ? Color{0, 160, 34} : Color{121, 111, 90};
    cell["Image_att_type_suit"].setPicture({"res/icon/UIAttribute/attribute_", attribute->Icon, ".png"});
    cell["Text_suits_activate"].setText(
        g_getStrById(196 /*【%s】%s星套装（%s件）*/, {quality, line.piece->Star, int64_t(line.bonus[0])}));
    cell["Text_suits_name"].setText(attribute->s_Describe);
    cell["Text_suits_num"].setText(attributeText(line.bonus[1], line.bonus[2], true));
    for (const char* text : {"Text_suits_activate", "Text_suits_name", "Text_suits_num"}) cell[text].setColor(color);
    cell["Image_light"].setVisible(line.active);
}

// The details of a piece of equipment. Opened with `configid`; the bag adds the stack as `data`, a hero's screens add
// `hero` {equipIndex, heroData}.
class UITipsEquip : public DetailPopup {
    const int64_t configid = _args["configid"].toInt();
    const TAB_Item& row = *g_tab<TAB_Item>(configid);
    const bool onHero = _args["hero"].has("heroData");
    const HeroPtr hero = _args["hero"]["heroData"].to<hero::Hero>();
    const int64_t slot = _args["hero"]["equipIndex"].toInt();
    const int64_t soulLv = row.Quality >= RED_QUALITY ? inSlot(hero->soul_hole, slot) : 0;
    const bool choosing = anyOpen({"UIMyHeroEquip"});

    void onInit() override {
        const int64_t score = g_getEquipScore(configid), shownSoul = soulLevelBorne(configid, slot, soulLv);
        itemHeader(configid, {.star = row.Star, .soulLv = shownSoul > 0 ? shownSoul : -1});
        nodes["Text_score"].setText(score).parent->setVisible(score);
        drawAttributes(nodes["ListView_basic"], attributesOf(row.u_AttributeID.pairs()));
        if (const auto lines = suitLines(); !lines.empty())
            block("Panel_suits")["ListView_suits"].fill(lines, drawSuitLine);
        if (soulLv > 0) drawSoul(shownSoul);
        textBlock("Text_account", row.s_Describe);
        offerActions();
    }

    std::vector<SuitLine> suitLines() const {
        if (!formsSuit(row)) return {};
        const std::vector<SuitBonus> reached = choosing ? std::vector<SuitBonus>() : suitBonuses(hero->equip_hole);
        const bool live = anyOpen({"UIMyHero", "UISpaceHeroMessage"});
        const List own = !live && !reached.empty() ? topSuiteFrom(row) : suiteOf(row);
        std::vector<SuitLine> lines;
        for (size_t step = 0; step < 3; step++) {
            const SuitLine line =
                live && step < reached.size() ? SuitLine{reached[step], true} : SuitLine{{&row, own[step]}, false};
            if (line.bonus.size()) lines.push_back(line);
        }
        return lines;
    }

    bool soulIsLocked() const {
        for (const TAB_ForgeLevel& step : g_tabSrc<TAB_ForgeLevel>())
            if (step.Position == slot && step.Level == soulLv) return row.Star < step.EffStar;
        return false;
    }

    void drawSoul(int64_t shownLevel) {
        const size_t index = size_t(slot) - 1;
        const int64_t group = g_tab<TAB_Hero>(hero->configid)->u_SkillID[index];
        const auto levels = g_tabSrc<TAB_Skill>([group](const TAB_Skill& skill) { return skill.GroupID == group; });
        if (levels.empty()) return;
        const int64_t skillLv = index < hero->fixed_skill.size() ? hero->fixed_skill[index].lv : 0;
        const TAB_Skill& reached = *levels[std::min(size_t(soulLv), levels.size()) - 1];
        const std::string entry = g_getStrById(1321 /*%s %s级*/, {reached.s_Name, skillLv});
        const bool locked = soulIsLocked();

        Node& panel = block("Panel_soul");
        if (shownLevel > 0) panel["Text_lv"].setText(g_getStrById(1319 /*魂%s级*/, {shownLevel}));
        setRich(panel["Text_entry_1"], entry).setVisible(!locked);
        panel["Panel_lock"].setVisible(locked);
        setRich(panel["Text_entry"], entry);
        setRich(panel["Text_lock"], g_getStrById(1330 /*穿戴更高星级的装备后生效*/));
        showIcon(panel["Panel_skill"], skillIcon(group, {.lv = std::max<int64_t>(skillLv, 1)}));
        std::vector<int64_t> ids;
        for (const TAB_Skill* level : levels) ids.push_back(level->id);
        panel["Button_preview"].onTap([this, ids] { openSoulLevels(ids, soulLv); });
    }

    void offerActions() {
        if (anyOpen({"UITipsSelect", "UIReward", "UISpaceHeroMessage", "UIEquipRecord", "UIEquip", "UIChat", "UIHook",
                     "UITipsItem", "UIWin"}))
            return;
        if (anyOpen({"UIBag"})) {
            if (_args.has("data")) action("Button_sell", [this] { equipSell(); });
            action("Button_put", [this] { leaveForRoster(); });
        } else if (onHero && !choosing) {
            action("Button_unloads", [this] { equipUnloads(); });
            action("Button_change", [this] { equipChange(); });
        }
    }

    void equipSell() { leaveFor("UITipsSell", DlgManager::_border, Value::list({configid, _args})); }

    void equipChange() {
        close();
        choosePiece(hero, slot);
    }

    void equipUnloads() {
        g_submit(hero::MSG_HERO_DETTACH_EQUIPMENT_REQ{.heroid = hero->id, .index = slot});
        close();
    }
};

Value sample() {
    const auto pieces =
        g_tabSrc<TAB_Item>([](const TAB_Item& row) { return row.ItemType == IT_WEAPON && row.Quality == RED_QUALITY; });
    const int64_t piece = pieces.empty() ? 0 : pieces[0]->id;
    const hero::Hero wearer{
        .configid = 11512, .soul_hole = {3}, .equip_hole = {piece}, .fixed_skill = {{.unlock = 1, .lv = 3}}};
    return {{"configid", piece}, {"hero", {{"equipIndex", 1}, {"heroData", copyOf(wearer)}}}};
}
}  // namespace
SAMPLE(UITipsEquip, sample())
SCREEN(UITipsEquip)
