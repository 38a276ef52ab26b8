#include "app/guild/guild_widgets.h"
#include "cache/guild_skills.h"
#include "kit/effect.h"
#include "kit/growth.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/attribute.h"

// The guild's skills for the heroes of one type, `selectPage`: a ring of six routine ones, and four for combat around
// the special skill.
class UIGuildSkill : public UIBase {
    static constexpr int64_t SLOT_RAISED = 41, ROUND_DONE = 42, SLOT_LIT = 49;  // effects
    static constexpr TextId FIRST_TITLE = 625 /*战士技能%s*/;                   // the text of page 1

    struct Line {
        Words picture, text;
    };

    Node &routine = nodes["Panel_routine"], &combat = nodes["Panel_pvp"];
    Tabs pages{nodes["Panel_pages"], [this](int64_t) { drawUI(); }};
    Tabs trees{nodes["Panel_trees"], [this](int64_t) { drawUI(); }};
    GrowthButton raiseRoutine = raising(routine), raiseCombat = raising(combat);

    SkillTree shown() const { return {trees.page() == 2 ? CombatSkills : RoutineSkills, pages.page()}; }

    Node& slotOf(int64_t type, int64_t slot) {
        return type == RoutineSkills ? routine[{"Panel_skill_", slot}] : combat[{"Panel_giftskill_", slot}];
    }

    GrowthButton raising(Node& panel) {
        return {panel["Button_activate"], [this] { return shown().nextStep(); }, [this] { levelUp(); }};
    }

    void onInit() override {
        for (int64_t slot = 1; slot <= 6; slot++) furnish(slotOf(RoutineSkills, slot));
        for (int64_t slot = 1; slot <= SPECIAL_SLOT; slot++) furnish(slotOf(CombatSkills, slot));
        raiseRoutine.costPanel = &routine["Panel_lv_up"];
        raiseCombat.costPanel = &combat["Panel_lv_up"];
        for (int64_t page = 1; page <= SKILL_PAGES; page++)
            addReddot(pages.button(page), [page] { return GuildCache->reddotSkillType(RoutineSkills, page); },
                      {.dx = -10, .dy = -15});
        nodes["Button_account"].onTap([] { g_openRule(15 /*公会技能*/, DlgManager::_border); });
        nodes["Button_reset"].onTap([this] {
            g_openDlgWithName("UIGuildSkillReset", DlgManager::_border, Value::list({pages.page(), {}, shown().type}));
        });
        slotOf(CombatSkills, SPECIAL_SLOT).onTap([this] {
            g_openDlgWithName("UIGuildSkillUp", DlgManager::_window, {{"profession", pages.page()}});
        });
        drawOn<player::MSG_PLAYER_TRICKINFO_RESP, player::MSG_PLAYER_TRICK_RESP, player::MSG_PLAYER_TRICKRESET_RESP,
               player::MSG_PLAYER_UPDATE_RESP>();
        pages.select(within(_args["selectPage"].toInt(1), 1, SKILL_PAGES));
        trees.select(1);
    }

    static void furnish(Node& slot) { slot.add(widgetFrom("res/ccs/GuildSkillSlot.csb", "Panel_slot")); }

    void levelUp() {
        const SkillTree tree = shown();
        submit(player::MSG_PLAYER_TRICK_REQ{.profession = tree.page, .pos = tree.currentSlot(), .skilltype = tree.type},
               [this, tree] {
                   g_openTips("升级成功");
                   if (shown().page == tree.page && shown().type == tree.type) celebrate(tree);
               });
    }

    void celebrate(const SkillTree& before) {
        playEffect(slotOf(before.type, before.currentSlot())["Panel_effect_activate"], SLOT_RAISED, "animation_1");
        if (before.currentSlot() == before.slotsInTurn())
            playEffect(nodes["Panel_over_effect"], ROUND_DONE, Words{"animation_", before.page}.text);
    }

    void drawUI() override {
        const SkillTree tree = shown();
        const bool isRoutine = tree.type == RoutineSkills;
        routine.setVisible(isRoutine);
        combat.setVisible(!isRoutine);
        nodes["Image_equip_bg"].setPicture({"res/images/UIGuildSkill/guildskill_bg_", tree.type + 1, ".png"});
        nodes["Button_reset"].setVisible(!tree.refund().empty());
        (isRoutine ? routine : combat)["Text_max"].setVisible(tree.nextStep().top);
        (isRoutine ? raiseRoutine : raiseCombat).draw();
        if (isRoutine)
            drawRoutine(tree);
        else
            drawCombat(tree);
    }

    void drawSlot(const SkillTree& tree, int64_t slot, int64_t icon, int64_t level) {
        Node& widget = slotOf(tree.type, slot);
        const bool complete = tree.price(tree.currentSlot()).empty(), lit = slot == tree.currentSlot() && !complete;
        widget["Image_skill_icon"].setPicture({"res/icon/UIGuild/guildskill_", icon, ".png"});
        widget["Image_skill_icon"].setGrey(level == 0);
        widget["Text_skill_lv"].setText(level);
        widget["Image_select"].setVisible(lit);
        Node& effect = widget["Panel_effect_select"];
        if (!lit) effect.clear();
        if (lit && effect.children.empty()) loopEffect(effect, SLOT_LIT);
    }

    static void drawLines(Node& list, std::vector<Line> lines) {
        list.fill(std::move(lines), [](Node& cell, const Line& line) {
            cell["Image_att_icon"].setPicture({"res/icon/UIAttribute/attribute_", line.picture, ".png"});
            cell["Text_att_num_add"].setText(line.text);
        });
    }

    void drawRoutine(const SkillTree& tree) {
        const int64_t current = tree.currentSlot();
        std::vector<Line> totals;
        for (int64_t slot = 1; slot <= tree.slotsInTurn(); slot++) {
            drawSlot(tree, slot, slot, tree.level(slot));
            const int64_t id = routineRow(tree.page, slot, 1)->u_Attribute[0];
            const auto attribute = g_tab<TAB_Attribute>(id);
            const std::string total = attributeText(id, addAttNum(tree.page, slot, tree.level(slot)));
            totals.push_back({attribute->Icon, {attribute->s_Describe, "+", total}});
        }
        drawLines(routine["ListView_att"], totals);

        int64_t top = 0;
        while (routineRow(tree.page, current, top + 1)) top++;
        const auto step = routineRow(tree.page, current, within(tree.level(current) + 1, 1, top));
        routine["Image_typeon_show"].setPicture({"ui_guild_", tree.page, ".png"});
        setRich(routine["Text_grade"],
                g_getStrById(FIRST_TITLE + tree.page - 1, {Words{"(", step->Lv, "/", top, ")"}}));
        routine["Text_now_att"].setText(g_tab<TAB_Attribute>(step->u_Attribute[0])->s_Describe);
        routine["Text_now_att_num"].setText("+" + attributeText(step->u_Attribute[0], step->u_Attribute[1]));
    }

    void drawCombat(const SkillTree& tree) {
        std::vector<Line> gifts;
        int64_t most = 0;
        for (int64_t slot = 1; slot <= tree.slotsInTurn(); slot++) {
            const auto row = combatRow(tree.page, slot, tree.level(slot));
            drawSlot(tree, slot, row->Icon, tree.level(slot));
            if (const auto parts = splitText(row->s_Name, "|"); parts.size() > 1) gifts.push_back({parts[0], parts[1]});
            most += combatTop(tree.page, slot);
        }
        drawLines(combat["ListView_gift_att"], gifts);
        drawSpecial(slotOf(CombatSkills, SPECIAL_SLOT), tree);
        setRich(combat["Text_max_0"], g_getStrById(511 /*四项依次提升，每级增加如…*/));
        setRich(combat["Text_grade"],
                Words{g_getStrById(512 /*技能总等级*/), "(", tree.levelSum(), "/", most, ")"}.text);
        combat["Text_grade_0_0"].setText(tree.combatPower());
    }

    static void drawSpecial(Node& slot, const SkillTree& tree) {
        const int64_t level = tree.level(SPECIAL_SLOT), icon = combatRow(tree.page, SPECIAL_SLOT, 1)->Icon;
        slot["Image_skill_icon"].setPicture({"res/icon/Skill/skill_", icon, ".png"}).setGrey(level == 0);
        slot["Image_lock"].setVisible(level == 0);
        slot["Image_select"].setVisible(false);
        slot["Text_skill_lv"].setText(level);
    }
};
SCREEN(UIGuildSkill)
KIND(UIGuildSkill, OfGuild)
