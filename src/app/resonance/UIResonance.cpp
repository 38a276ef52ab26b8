#include "cache/HeroCache.h"
#include "cache/ResonanceCache.h"
#include "cache/SkinCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/popups.h"

namespace {
// The top heroes on their stands, and the grids whose heroes share the lowest of their levels. UIResonanceSelect calls
// setData with `baseherolv`, the former level of the hero that it places.
class UIResonance : public UIBase {
    static constexpr size_t STANDS = 5;
    static constexpr int64_t LIGHTS = 68;
    Node& list = nodes["ListView_5"];
    int64_t rsMaxLv = 0;
    std::optional<int64_t> baseherolv;

    void onInit() override {
        nodes["Button_instr"].onTap([] { g_openRule(21 /*共鸣塔*/); });
        loopEffect(nodes["Panel_effect"], LIGHTS, "shuijin");
        loopEffect(nodes["Panel_effect_light"], LIGHTS, "faguang");
        on([this](const resonate::MSG_RESONATE_INIT_RESP&) {
            drawStands();
            drawUI();
        });
        on([this](const resonate::MSG_RESONATE_UPDATE_RESP& push) { gridChanged(push.resonate); });
        send(resonate::MSG_RESONATE_INIT_REQ{});
        _root.every(1, [this] { tick(); });
        drawStands();
        drawUI();
    }

    void setData(const Value& data) override { baseherolv = data["baseherolv"].toInt(1); }

    void gridChanged(const resonate::Grid& grid) {
        drawUI();
        const HeroPtr placed = HeroCache->getHeroInfo(grid.heroid);
        if (!placed || !baseherolv) return;
        g_openDlgWithName("UIResonanceSuccess", DlgManager::_window,
                          {{"baseherolv", *std::exchange(baseherolv, {})}, {"rsMaxLv", rsMaxLv}, {"hero", placed}});
    }

    void drawStands() {
        std::vector<HeroPtr> top;
        for (const int64_t id : ResonanceCache->hero)
            if (const HeroPtr hero = HeroCache->getHeroInfo(id)) top.push_back(hero);
        sortHeroes(top, [](const hero::Hero& hero) { return HeroOrder{-hero.lv}; });
        rsMaxLv = top.empty() ? 0 : top.back()->lv;
        nodes["Text_28"].setText(g_getStrById(1476 /*等级：%s*/, {rsMaxLv}));
        for (size_t i = 0; i < STANDS; i++) {
            Node& stand = nodes[{"Panel_hero_", i + 1}].setVisible(i < top.size());
            if (!stand.visible()) continue;
            const hero::Hero& hero = *top[i];
            stand["Text_hero_lv"].setText(levelText(hero.lv));
            standHero(stand["Panel_hero_hold"], hero.configid, hero.star, SkinCache->shownSkin(hero.configid), .24f);
            Node& foot = stand["Panel_foot_effect"];
            foot.clear();
            loopEffect(foot, LIGHTS, "dizuo");
            loopEffect(foot, LIGHTS, Words{"lujin", i + 1}.text);
        }
    }

    static const resonate::Grid* gridOf(int64_t number) {  // null while it is locked
        const auto found = ResonanceCache->resonate.find(number);
        return found == ResonanceCache->resonate.end() ? nullptr : &found->second;
    }

    void drawUI() override {
        list.fillCells(g_tabSrc<TAB_Resonance>().size(), [this](Node& cell, int index) { drawGrid(cell, index + 1); });
        const auto& grids = ResonanceCache->resonate;
        const auto taken = std::count_if(grids.begin(), grids.end(), [](const auto& one) { return one.second.heroid; });
        nodes["Text_diamond_num"].setText(g_getStrById(1264 /*%s/%s*/, {taken, ResonanceCache->unlocked()}));
    }

    void drawGrid(Node& cell, int64_t number) {
        const resonate::Grid* const grid = gridOf(number);
        const HeroPtr hero = grid ? HeroCache->getHeroInfo(grid->heroid) : nullptr;
        const int64_t cooling = grid && !hero ? ResonanceState::coolsFor(*grid) : 0;
        cell["Panel_hero_item"].clear();
        if (hero) showIcon(cell["Panel_hero_item"], heroIcon(*hero));
        cell["Image_lock"].setVisible(!grid);
        cell["Image_times"].setVisible(cooling > 0);
        cell["Text_times"].setText(g_getLeaveTimeH(cooling));
        cell["Button_add_hero"].setVisible(grid && !hero && !cooling);
        if (number == ResonanceCache->unlocked() + 1)
            addReddot(cell, [] { return ResonanceCache->reddotGirdMatrial(); }, {.dx = -6, .dy = -6});
        else
            remReddot(cell);
        for (Node* widget : {&cell, &cell["Button_add_hero"]}) widget->onTap([this, number] { operate(number); });
    }

    void tick() {
        for (const auto& [number, grid] : ResonanceCache->resonate)
            if (grid.cooldown > 0 && !grid.heroid && number <= list.cells()) list.redraw(int(number) - 1);
    }

    void operate(int64_t number) {
        const resonate::Grid* const grid = gridOf(number);
        const auto row = g_tab<TAB_Resonance>(number);
        if (number == ResonanceCache->unlocked() + 1)
            buyResonanceSlot(number);
        else if (!grid)
            g_showTipsById(1477 /*请先解锁前面的位置*/);
        else if (grid->heroid)
            g_openDlgWithName("UIResonanceUnloads", DlgManager::_window,
                              {{"configid", number}, {"heroid", grid->heroid}});
        else if (ResonanceState::coolsFor(*grid) > 0)
            askToClear(number, {row->u_CdClear[0], row->u_CdClear[1]});
        else
            g_openDlgWithName("UIResonanceSelect", DlgManager::_window, {{"configid", number}});
    }

    void askToClear(int64_t number, List::Pair price) {
        const auto clear = [number, price] {
            if (holdsOr(g_is_ios_check ? Short::Silent : Short::Sources, {price}))
                send(resonate::MSG_RESONATE_CLEAN_CD_REQ{.configid = number});
        };
        confirm(
            g_getStrById(1478 /*是否花费%s%s，立即清除%s号…*/, {g_tab<TAB_Item>(price.id)->Icon, price.count, number}),
            clear, {.rich = true});
    }
};
}  // namespace
SCREEN(UIResonance)
