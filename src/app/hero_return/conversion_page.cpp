#include "app/hero_return/back_pages.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"
#include "kit/items.h"
#include "kit/unload.h"
#include "tables/common.h"

static bool hasPlace(const hero::Hero& hero) { return GcheckSureAgain({{hero.id}, true}); }

ConversionPage::ConversionPage(HostScreen& screen, Node& panel)
    : BackPage(screen, panel, WayBack::Conversion),
      camps(panel["Panel_camps"], [this](int64_t camp) { changeRace(camp); }) {
    for (const char* name : {"Button_plus", "Panel_heroplus_item"}) nodes[name].onTap([this] { chooseMaterial(); });
    nodes["Button_change"].onTap([this] { convert(); });
}

void ConversionPage::changeRace(int64_t camp) {
    camps.mark(camp);
    target = nullptr;
    candidates = heroesOf(camp, [](const hero::Hero& hero) { return canGo(WayBack::Conversion, hero); });
    sortHeroes(candidates, [](const hero::Hero& hero) {
        const int64_t campOrder = (campOf(hero) + 1) % 5;  // 4, 5, 1, 2, 3
        return HeroOrder{hero.lock == 1 || hasPlace(hero), campOrder, -hero.lv, -hero.fight};
    });
    nodes["ListView_list_hero"].scrollTo(0);
    selectCostHero({});
}
void ConversionPage::setExchangeHero(const HeroPtr& hero) {
    target = hero == target ? nullptr : hero;
    selectCostHero({});
}
void ConversionPage::selectCostHero(std::vector<HeroPtr> material) {
    costHero = target ? std::move(material) : std::vector<HeroPtr>{};
    draw();
}

void ConversionPage::draw() {
    nodes["ListView_list_hero"].fill(candidates,
                                     [this](Node& cell, const HeroPtr& hero) { drawCandidate(cell, hero); });
    nodes["Image_no_list"].setVisible(candidates.empty());
    for (const char* name : {"Panel_model_left", "Panel_model_right", "Panel_heroplus_item"}) nodes[name].clear();
    nodes["Button_plus"].setVisible(costHero.empty());
    nodes["Text_num_hero"].setVisible(bool(target));
    drawPayment(target ? priceOf(conversionRow(*target)->u_Cost) : Cost{});
    if (!target) return;
    showFigure(nodes["Panel_model_left"], target->configid, target->star);
    nodes["Text_num_hero"].setText({costHero.size(), "/", conversionRow(*target)->HeroNumber});
    if (costHero.empty()) return;
    showFigure(nodes["Panel_model_right"], costHero[0]->configid, target->star);
    showHero(nodes["Panel_heroplus_item"], *costHero[0]);
    setMark(nodes["Panel_heroplus_item"], Mark::Level, false);
}
void ConversionPage::drawCandidate(Node& cell, const HeroPtr& hero) {
    showHero(cell, *hero);
    setMark(cell, Mark::Locked, hero != target && hasPlace(*hero));
    setMark(cell, Mark::Got, hero == target);
    cell.onTap([this, hero] {
        mayTake(*hero, screen.bound([this, hero] { setExchangeHero(hero); }),
                {.askCore = false, .everyLineup = true, .lockedToo = true, .leftToast = 1660});
    });
}

void ConversionPage::chooseMaterial() {
    if (!target) return g_showTipsById(1672);
    openChooser({{"exchangeHero", target}, {"datas", Value::list({costHero.begin(), costHero.end()})}});
}
void ConversionPage::convert() {
    if (costHero.empty() || int64_t(costHero.size()) < conversionRow(*target)->HeroNumber) return g_showTipsById(1561);
    const List price = conversionRow(*target)->u_Cost;
    if (!holdsOr(Short::Offer, priceOf(price))) return;
    screen.confirm(g_getStrById(1674, {g_tab<TAB_Item>(price[0])->s_Name, int64_t(price[1])}),
                   [this] { sendConversion(); });
}
void ConversionPage::sendConversion() {
    if (costHero.empty()) return;
    hero::MSG_HERO_CHANGE_REQ request{target->id};
    for (const HeroPtr& hero : costHero) request.changeid.push_back(hero->id);
    const item::Award converted{.configid = costHero[0]->configid, .count = 1, .star = target->star, .lv = target->lv};
    screen.submit(request, [this, converted](const hero::MSG_HERO_CHANGE_RESP& answer) {
        Awards rewards{converted};
        rewards.insert(rewards.end(), answer.award.begin(), answer.award.end());
        g_award(rewards);
        changeRace(ALL_CAMPS);
    });
}
