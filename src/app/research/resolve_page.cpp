#include "app/research/UIResearch.h"
#include "cache/HeroCache.h"
#include "cache/hero_growth.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/effect.h"
#include "kit/hero_picker.h"
#include "kit/items.h"
#include "kit/selection.h"
#include "proto/resonate.h"

Awards returnsOf(const std::vector<int64_t>& heroids) {
    Awards returns;
    for (const int64_t id : heroids)
        if (const HeroPtr hero = HeroCache->getHeroInfo(id)) addReturns(returns, starStep(*hero)->u_Sacrifice.pairs());
    return returns;
}

namespace {
// Heroes of up to six stars, the most dispensable first; fifteen can be chosen at a time.
class Resolving : public ResolvePage {
    static constexpr size_t MOST = 15;
    static constexpr int64_t FURNACE = 113;  // the effect
    Lab& lab;
    Node& nodes = lab.root();
    Node& cells = nodes["ListView_back_hero"];
    std::vector<HeroPtr> heroes;
    Selection backId{MOST};
    bool sending = false;  // its animation plays

public:
    explicit Resolving(Lab& lab) : lab(lab) {
        const auto onTap = [this](const char* button, void (Resolving::*action)()) {
            nodes[button].onTap([this, action] {
                if (!sending) (this->*action)();
            });
        };
        onTap("Button_put", &Resolving::fastput);
        onTap("Button_lookfor", &Resolving::backReward);
        onTap("Button_send", &Resolving::sendBack);
        onTap("Button_fastput", &Resolving::sendAll);
        nodes["CheckBox_jump"].setChecked(skips()).onChecked(
            [](bool on) { GameUserDefault::setString(skipKey(), on ? "1" : "0"); });
        lab.on([this](const resonate::MSG_RESONATE_DEATTACH_RESP&) { draw(); });
        idle();
    }

private:
    static std::string skipKey() { return std::to_string(g_player.id) + "researchAction"; }
    static bool skips() { return GameUserDefault::getString(skipKey()) == "1"; }

    void list() override {
        backId.clear();
        heroes =
            heroesOf(lab.campStrip().camp(), [](const hero::Hero& hero) { return hero.star <= LAST_RESOLVED_STAR; });
        sortHeroes(heroes, [](const hero::Hero& hero) {
            const int64_t camp = campOf(hero), rarerLater = camp == 4 ? 5 : camp == 5 ? 4 : camp;
            return HeroOrder{hero.lock, inMainLineup(hero.id, false), hero.star, hero.lv, rarerLater};
        });
        cells.fill(heroes, [this](Node& cell, const HeroPtr& hero) {
            cell.show(itemIcon(hero->configid, {.star = hero->star, .lv = hero->lv, .id = hero->id}));
            setMark(cell, Mark::Locked, isGuarded(*hero));
            setMark(cell, Mark::Got, backId.has(hero->id));
            cell.onTap([this, hero] { addBackID(*hero); });
        });
        cells.scrollTo(0);
        draw();
    }

    void draw() override {
        for (int i = 0; i < cells.cells(); i++) cells.redraw(i);
        nodes["Text_send_hero"].setText(g_getStrById(1391 /*英雄数量：%s*/, {heroes.size()}));
        nodes["Text_hero_num_now"].setText(g_getStrById(1388 /*已选择：%s/%s*/, {backId.ids().size(), MOST}));
    }

    void addBackID(const hero::Hero& hero) {
        const auto toggle = [this, id = hero.id] {
            backId.toggle(id);
            draw();
        };
        if (sending) return;
        if (backId.has(hero.id))
            toggle();
        else if (!backId.full())
            mayTake(hero, lab.bound(toggle), {.askCore = false});
    }

    void fastput() {
        const size_t before = backId.ids().size();
        for (const HeroPtr& hero : heroes)
            if (hero->star <= 3 && !backId.has(hero->id) && !isGuarded(*hero)) backId.toggle(hero->id);
        if (backId.ids().size() == before) g_showTipsById(backId.full() ? 272 /*已选满*/ : 1704 /*没有可以放入的英雄*/);
        draw();
    }

    void backReward() {
        if (backId.ids().empty()) return g_showTipsById(1563 /*请先选择要分解的英雄*/);
        g_openDlgWithName("UIResearchReward", DlgManager::_ui,
                          {{"reward", std::make_shared<Awards>(returnsOf(backId.ids()))}});
    }

    void sendBack() {
        if (backId.ids().empty()) return g_showTipsById(1563 /*请先选择要分解的英雄*/);
        g_openDlgWithName("UIResearchSure", DlgManager::_border,
                          {{"backId", Value::list({backId.ids().begin(), backId.ids().end()})}});
    }

    void sendAll() { g_openDlgWithName("UIResearchSure", DlgManager::_border, {{"auto", true}}); }

    void sendEff(const std::vector<int64_t>& heroids) override {
        if (skips()) return resolve(heroids);
        sending = true;
        furnace("animation1", [this, heroids] {
            sending = false;
            resolve(heroids);
        });
    }

    void resolve(const std::vector<int64_t>& heroids) {
        lab.submit(hero::MSG_HERO_RESOLVE_REQ{.heroid = heroids},
                   [this](const hero::MSG_HERO_RESOLVE_RESP& answer) {
                       g_award(answer.award);
                       lab.listHeroes();  // the player may have changed to the other page meanwhile
                       if (!skips() && !sending) furnace("animation2", [] {});
                   },
                   {.alone = true});
    }

    void furnace(const char* clip, Fn then) {
        nodes["Panel_fly_effect"].clear();
        playEffect(nodes["Panel_fly_effect"], FURNACE, clip, [this, then] {
            idle();
            then();
        });
    }

    void idle() { loopEffect(nodes["Panel_fly_effect"], FURNACE); }
};
}  // namespace

std::unique_ptr<ResolvePage> resolvePage(Lab& lab) { return std::make_unique<Resolving>(lab); }
