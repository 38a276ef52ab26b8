#include "app/heroes/aid_widgets.h"
#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/hero_picker.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/material_picker.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/attribute.h"

namespace {
// The aid project of `heroData`: one line at a time with the price of its next step, and all of them as a tree.
class UIAidProject : public UIBase, public TakesMaterial {
    enum : int64_t { Aid = 1, Tree };
    static constexpr int64_t BURST = 184, GLOW = 185;
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const AidChain chain{*hero};
    Tabs tabs{nodes, [this](int64_t page) {
                  if (page == Aid)
                      openAid();
                  else
                      openTree();
              }};
    int64_t selected = 0;  // a step
    SlotPicks picks{1};
    bool celebrating = false;  // the button does nothing while the effect of a step plays

    void onInit() override {
        nodes["Button_ques"].onTap([] { g_openRuleText(g_getStrById(3324 /*10星以上的英雄可以开启援…*/)); });
        nodes["Button_jihuo"].onTap([this] { jihuo(); });
        nodes["Text_go"].onTap([this] {
            g_openDlgWithName("UIAidProjectSkill", DlgManager::_tips, {{"heroData", hero}});
        });
        nodes["Text_name"].setText(g_tab<TAB_Hero>(hero->configid)->s_Name);
        nodes["Image_camp"].setPicture(campMark(campOf(*hero)));
        g_setStar(nodes["Panel_star"], hero->star);
        standAided(nodes["Panel_hero_effect"], *hero, .42f);
        drawOn<item::MSG_ITEM_UPDATE_RESP>();
        tabs.select(Aid);
    }

    void setStarUpNeedHeros(SlotPicks picked) override { picks = std::move(picked); }

    void drawUI() override {
        nodes["Panel_aid_project"].setVisible(tabs.page() == Aid);
        nodes["Panel_life_tree"].setVisible(tabs.page() == Tree);
        nodes["Text_level"].setText({"+", chain.current().Round});
        nodes["Text_sync_num"].setText({chain.current().MorquentRate, "%"});
        if (tabs.page() == Aid) drawLine();
    }

    // --- the aid page ---
    void openAid() {
        picks = SlotPicks(1);
        selected = chain.next().id >= 0 ? chain.next().StarId : hero->starid;
        nodes["Panel_wing_effect"].clear();
        if (const int64_t level = chain.current().Round)
            loopEffect(nodes["Panel_wing_effect"], AID_WINGS, Words{"level", level, "_loop"}.text).setScale(.36f);
        drawUI();
    }

    void drawLine() {
        const TAB_AidProject& step = chain.step(selected);
        Node& line = nodes["Panel_line"];
        line.clear();
        for (const TAB_AidProject* one : chain.line(step.LineId)) {
            Node& node = addAidNode(line, *one, chain.reached(*one), false);
            node["Image_choose"].setVisible(one == &step);
            node["Button_tag"].onTap([this, one] {
                selected = one->StarId;
                drawUI();
            });
        }
        nodes["Text_tips"].setText(g_getStrById(3312 /*当前选择：%s*/, {step.s_Name}));
        drawReward(step);
        const bool isNext = step.id >= 0 && step.StarId == hero->starid + 1;
        nodes["Panel_jihuo"].setVisible(isNext);
        nodes["Text_words"].setText(step.s_Des);
        nodes["Panel_yijihuo"].setVisible(step.id >= 0 && chain.reached(step));
        nodes["Text_notice"].setVisible(!isNext && !chain.reached(step));
        if (isNext) drawCosts(step);
    }

    void drawReward(const TAB_AidProject& step) {
        const bool crown = step.u_Skill.size();
        nodes["Panel_skills"].setVisible(crown);
        nodes["Text_go"].setVisible(chain.reached(step));
        nodes["Text_use_tips"].setVisible(!chain.reached(step));
        if (crown) showCrownSkills(nodes["Panel_skills"], step, chain.reached(step));
        nodes["ListView_atts"].setVisible(!crown).fill(
            step.u_Attribute.pairs(), [this](Node& cell, const List::Pair& gain) {
                cell["Image_att_type"].setPicture(
                    {"res/icon/UIAttribute/attribute_", g_tab<TAB_Attribute>(gain.id)->Icon, ".png"});
                setRich(cell["Text_basic_name"], growthLine(chain, gain.id, gain.count));
            });
    }

    void drawCosts(const TAB_AidProject& step) {
        const std::vector<Material> copies = materialsOf(step.u_Consume1);
        const List::Pair item{step.u_Consume2[0][0], step.u_Consume2[0][1]};
        showIcon(nodes["Panel_item_2"], itemIcon(item.id));
        g_showItemTips(nodes["Panel_item_2"], item.id);
        follow(
            nodes["Text_num_2"], [item] { return heldOf(item.id); },
            [this, item](int64_t held) {
                nodes["Text_num_2"]
                    .setText({g_getBigNumString(held), "/", g_getBigNumString(item.count)})
                    .setColor(costColor(held >= item.count));
            });

        dropLost(picks);
        const bool enough = copies.empty() || int64_t(picks[0].size()) == copies[0].count;
        nodes["Button_jihuo"].setGrey(!enough || !holds({item}) || celebrating || isPending<hero::MSG_HERO_AID_REQ>());
        nodes["Panel_copies"].setVisible(!copies.empty());
        if (copies.empty()) return;
        Node& slot = nodes["Panel_item_1"];
        showIcon(slot, materialIcon(copies[0], hero->configid, enough));
        slot.onTap([this, need = copies[0]] { chooseMaterial("UIAidProject", 1, need, picks, hero); });
        addReddot(slot, [id = hero->id] { return HeroCache->aidreddot(id); }, {.dx = -6, .dy = -6});
        nodes["Text_num_1"].setText({picks[0].size(), "/", copies[0].count}).setColor(costColor(enough));
    }

    // Only the heroes are checked here. If an item is missing, the server refuses and says which one.
    void jihuo() {
        const TAB_AidProject& step = chain.next();
        if (celebrating) return;
        if (!materialsOf(step.u_Consume1).empty() && picks[0].empty()) return g_showTipsById(1561 /*请先选择素材*/);
        submit(hero::MSG_HERO_AID_REQ{.hero_id = hero->id, .cost = costOf(picks)},
               [this, crown = step.u_Skill.size() > 0](const hero::MSG_HERO_AID_RESP& answer) {
                   if (crown)
                       crownReached(answer.award);
                   else
                       nodeReached();
               },
               {.alone = true, .costs = true});
        drawUI();
    }

    void crownReached(const std::vector<item::Award>& award) {
        g_openDlgWithName("UIAidProjectSuccess", DlgManager::_border,
                          {{"heroData", hero}, {"showRewards", [award] { g_award(award); }}});
        tabs.select(Aid);
    }

    void nodeReached() {
        celebrating = true;
        drawUI();
        playEffect(nodes["Panel_burst_effect"], BURST, "animation", [this] {
            celebrating = false;
            g_openDlgWithName("UIAidProjectWin", DlgManager::_window, {{"heroData", hero}});
            tabs.select(tabs.page());
        }).setScale(1.2f);
    }

    // --- the tree ---
    void openTree() {
        drawUI();
        nodes["Panel_aid_effect"].clear();
        holdEffect(nodes["Panel_aid_effect"], GLOW, "animation2");
        for (size_t i = 0; i < 3; i++) {
            Node& branch = nodes[{"Panel_line_", i + 1}];
            branch.clear();
            for (const TAB_AidProject* step : chain.line(int64_t(i) + 1)) {
                Node& node = addAidNode(branch, *step, chain.reached(*step), true);
                if (step == &chain.next()) loopEffect(node["Panel_get_effect"], GLOW).setScale(.6f);
                node["Image_choose"].setVisible(step == &chain.next());
            }
            Node& row = nodes[{"Panel_aid_skill_", i + 1}].setVisible(i < chain.crowns.size());
            if (!row.visible()) continue;
            const bool reached = chain.reached(*chain.crowns[i]);
            showCrownSkills(row, *chain.crowns[i], reached);
            row["Text_aid_skill"]
                .setText(g_getStrById(reached ? 3301 /*援助技能%s已激活*/ : 3302 /*援助技能%s未激活*/, {i + 1}))
                .setColor(reached ? GREEN : Color{});
        }
        for (int64_t attribute = LIFE_GROWTH; attribute <= SPEED_GROWTH; attribute++)
            setRich(nodes[{"Text_growth_", attribute - LIFE_GROWTH + 1}],
                    growthLine(chain, attribute, chain.growth(attribute, hero->starid)));
    }
};
}  // namespace
SAMPLE(UIAidProject, {{"heroData", sampleHero([](hero::Hero& hero) { hero.starid = 9; })}})
SCREEN(UIAidProject)
