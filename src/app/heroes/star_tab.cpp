#include "app/heroes/hero_tab.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/hero_growth.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/hero_picker.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"

namespace {
// What the next star gives and costs. Empty material slots are filled automatically with heroes that can be spared.
class StarTab : public HeroTab {
    static constexpr size_t SLOTS = 3;
    SlotPicks starUpNeedHeros{SLOTS};

public:
    explicit StarTab(HeroScreen& screen) : HeroTab(screen, "Panel_star_up") {
        for (const char* button : {"Button_star_lv_up", "Button_star_lv_cost"})
            panel[button].onTap([this] { starUpRequest(); });
    }

private:
    std::vector<Material> materials() const {
        std::vector<Material> all = materialsOf(starStep(*hero)->u_Consume1);
        all.resize(std::min(all.size(), SLOTS));
        return all;
    }

    bool slotsAreFull() const {
        const std::vector<Material> needs = materials();
        for (size_t i = 0; i < needs.size(); i++)
            if (int64_t(starUpNeedHeros[i].size()) < needs[i].count) return false;
        return true;
    }

    void opened() override { g_checkWeakGuideOver("UIMyHero", "Button_star"); }
    void heroChanged() override { starUpNeedHeros = SlotPicks(SLOTS); }
    void take(SlotPicks picks) override { starUpNeedHeros = std::move(picks); }

    void draw() override {
        const auto now = starStep(*hero), next = starStep(*hero, 1);
        g_setStar(panel["Panel_star_now"], hero->star);
        g_setStar(panel["Panel_star_next"], hero->star + 1);
        panel["Text_level_now"].setText(now->MaxLevel);
        panel["Text_level_next"].setText(next->MaxLevel);
        setRich(panel["Text_skill_att"].setVisible(hasText(now->s_Explain)), now->s_Explain);
        drawSkillRises();

        const Cost cost = now->u_Consume2.pairs();
        drawCost(panel["Panel_star_money"].setVisible(!cost.empty()), cost);
        panel["Button_star_lv_cost"].setVisible(!cost.empty());
        panel["Button_star_lv_up"].setVisible(cost.empty());
        panel["Text_star_go"].setVisible(cost.empty());
        drawStarHeroNum();
        if (cost.size() == 2) drawExtraItem(panel[{"Panel_usehero_", materials().size() == SLOTS ? 4 : 3}], cost[1]);
    }

    void drawSkillRises() {
        const std::vector<SkillRise> rises = getSkillUp(hero->configid, hero->star, hero->star + 1);
        panel["Panel_skill_all_add"].setVisible(rises.size() == 4);
        panel["Panel_star_skill"].setVisible(!rises.empty() && rises.size() != 4);
        if (rises.empty()) return;
        panel["Text_skilllv_now"].setText(rises[0].now);
        panel["Text_skilllv_next"].setText(rises[0].next);
        showSkill(panel["Image_skill_bg_now"], rises[0].group, rises[0].now);
        if (marlo()) return;
        auto next = skillIcon(rises[0].group, {.lv = rises[0].next});
        next->onTap([rise = rises[0]] { openSkill(rise.group, rise.next, SkillNext::Untold, DlgManager::_window); });
        showIcon(panel["Image_skill_bg_next"], std::move(next));
    }

    void drawStarHeroNum() {
        const std::vector<Material> needs = materials();
        dropLost(starUpNeedHeros);
        for (size_t i = 0; i < needs.size(); i++)
            if (starUpNeedHeros[i].empty()) autoFill(starUpNeedHeros, i, needs[i], *hero, HeroCache->heroInfo);
        HeroState::Spent used;
        for (const Picks& picks : starUpNeedHeros)
            for (const Picked& one : picks)
                if (one.isHero())
                    used.heroes.insert(one.id);
                else
                    used.substitutes[one.id]++;

        for (size_t i = 0; i <= SLOTS; i++) {
            Node& slot = panel[{"Panel_usehero_", i + 1}].setVisible(i < needs.size());
            if (!slot.visible()) continue;
            const Material need = needs[i];
            const Picks& picks = starUpNeedHeros[i];
            const bool isShort = int64_t(picks.size()) < need.count;
            Node& cell = slot["Image_expends_bg"];
            showIcon(cell, slotIcon(need, picks));
            cell.setDot(isShort && HeroCache->canFillSlot(hero->id, int64_t(i) + 1, used), -4, -4);
            cell.onTap([=, this] { chooseMaterial("UIMyHero", int64_t(i) + 1, need, starUpNeedHeros, hero); });
            slot["Text_expends_num"].setText({picks.size(), "/", need.count}).setColor(costColor(!isShort));
            slot["Text_usehero_name"].setText(g_tab<TAB_Hero>(need.kind(hero->configid))->s_Name);
        }
        const bool ready = slotsAreFull() && HeroCache->canRaiseStar(hero->id);
        for (const char* button : {"Button_star_lv_up", "Button_star_lv_cost"}) panel[button].setDot(ready, -10, -6);
    }

    // The icon of the required material, with the picture of the first one picked.
    std::unique_ptr<Node> slotIcon(const Material& need, const Picks& picks) const {
        auto icon = materialIcon(need, hero->configid, !picks.empty());
        if (picks.empty()) return icon;
        const auto first = picks[0].isHero() ? heroIcon(*HeroCache->getHeroInfo(picks[0].id))
                                             : itemIcon(ItemCache->getItemInfo(picks[0].id)->configid);
        (*icon)["Image_icon"].setPicture((*first)["Image_icon"].picture());
        return icon;
    }

    static void drawExtraItem(Node& slot, const List::Pair& item) {
        Node& cell = slot.setVisible(true)["Image_expends_bg"].setDot(false);
        showIcon(cell, itemIcon(item.id));
        setIconGrey(cell, !holds({item}));
        g_showItemTips(cell, item.id);
        Node& number = slot["Text_expends_num"];
        follow(
            number, [item] { return heldOf(item.id); },
            [&number, item](int64_t held) {
                number.setText({held, "/", item.count}).setColor(costColor(held >= item.count));
            });
        slot["Text_usehero_name"].setText("");
    }

    void starUpRequest() {
        if (screen.starGateRefuses()) return;
        if (hero->id == g_player.ready_prophet_heroid) return g_showTipsById(2029 /*这名英雄正在次元置换中*/);
        if (const Cost cost = starStep(*hero)->u_Consume2.pairs(); !holds(cost)) return g_showItemNotEnough(cost);
        dropLost(starUpNeedHeros);
        if (!slotsAreFull()) return g_showTipsById(271 /*升星材料不足*/);
        screen.submit(hero::MSG_HERO_UP_STAR_REQ{.hero_id = hero->id, .cost = costOf(starUpNeedHeros)},
                      [this, before = copyOf(*hero), raised = hero](const hero::MSG_HERO_UP_STAR_RESP& answer) {
                          screen.starRaised(raised);
                          g_checkWeakGuideOver("UIMyHero", "Button_star_lv_up");
                          g_openDlgWithName("UIMyHeroStarUP", DlgManager::_window,
                                            {{"lastHeroData", before}, {"newHeroData", raised}});
                          g_award(answer.award);
                      },
                      {.costs = true});
    }
};
}  // namespace

std::unique_ptr<HeroTab> starTab(HeroScreen& screen) { return std::make_unique<StarTab>(screen); }
