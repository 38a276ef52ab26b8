#include "app/hero_return/back_pages.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"
#include "kit/items.h"
#include "kit/unload.h"
#include "tables/common.h"

static bool hasPlace(const hero::Hero& hero) { return GcheckSureAgain({{hero.id}, true}); }

ConversionPage::ConversionPage(HostScreen& screen, Node& panel)
    : BackPage(screen, panel, WayBack::Conversion),
      _camps(panel["Panel_camps"], [this](int64_t camp) { changeRace(camp); }) {
    for (const char* name : {"Button_plus", "Panel_heroplus_item"}) nodes[name].onTap([this] { chooseMaterial(); });
    nodes["Button_change"].onTap([this] { convert(); });
}

void ConversionPage::changeRace(int64_t camp) {
    _camps.mark(camp);
    _target = nullptr;
    _candidates = heroesOf(camp, [](const hero::Hero& hero) { return canGo(WayBack::Conversion, hero); });
    sortHeroes(_candidates, [](const hero::Hero& hero) {
        const int64_t campOrder = (campOf(hero) + 1) % 5;  // 4, 5, 1, 2, 3
        return HeroOrder{hero.lock == 1 || hasPlace(hero), campOrder, -hero.lv, -hero.fight};
    });
    nodes["ListView_list_hero"].scrollTo(0);
    selectCostHero({});
}

void ConversionPage::setExchangeHero(const HeroPtr& hero) {
    _target = hero == _target ? nullptr : hero;
    selectCostHero({});
}

void ConversionPage::selectCostHero(std::vector<HeroPtr> material) {
    _costHero = _target ? std::move(material) : std::vector<HeroPtr>{};
    draw();
}

void ConversionPage::draw() {
    nodes["ListView_list_hero"].fill(_candidates,
                                     [this](Node& cell, const HeroPtr& hero) { drawCandidate(cell, hero); });
    nodes["Image_no_list"].setVisible(_candidates.empty());
    for (const char* name : {"Panel_model_left", "Panel_model_right", "Panel_heroplus_item"}) nodes[name].clear();
    nodes["Button_plus"].setVisible(_costHero.empty());
    nodes["Text_num_hero"].setVisible(bool(_target));
    drawPayment(_target ? priceOf(conversionRow(*_target)->u_Cost) : Cost{});
    if (!_target) return;
    showFigure(nodes["Panel_model_left"], _target->configid, _target->star);
    nodes["Text_num_hero"].setText({_costHero.size(), "/", conversionRow(*_target)->HeroNumber});
    if (_costHero.empty()) return;
    showFigure(nodes["Panel_model_right"], _costHero[0]->configid, _target->star);
    showHero(nodes["Panel_heroplus_item"], *_costHero[0]);
    setMark(nodes["Panel_heroplus_item"], Mark::Level, false);
}

void ConversionPage::drawCandidate(Node& cell, const HeroPtr& hero) {
    showHero(cell, *hero);
    setMark(cell, Mark::Locked, hero != _target && hasPlace(*hero));
    setMark(cell, Mark::Got, hero == _target);
    cell.onTap([this, hero] {
        mayTake(*hero, screen.bound([this, hero] { setExchangeHero(hero); }),
                {.askCore = false, .everyLineup = true, .lockedToo = true, .leftToast = 1660 /*英雄已离开阵容*/});
    });
}

void ConversionPage::chooseMaterial() {
    if (!_target) return g_showTipsById(1672 /*请先选择要转换的英雄*/);
    openChooser({{"exchangeHero", _target}, {"datas", Value::list({_costHero.begin(), _costHero.end()})}});
}

void ConversionPage::convert() {
    if (_costHero.empty() || int64_t(_costHero.size()) < conversionRow(*_target)->HeroNumber)
        return g_showTipsById(1561 /*请先选择素材*/);
    const List price = conversionRow(*_target)->u_Cost;
    if (!holdsOr(Short::Offer, priceOf(price))) return;
    screen.confirm(
        g_getStrById(1674 /*需要%s×%s，确定转换吗？*/, {g_tab<TAB_Item>(price[0])->s_Name, int64_t(price[1])}),
        [this] { sendConversion(); });
}

void ConversionPage::sendConversion() {
    if (_costHero.empty()) return;
    hero::MSG_HERO_CHANGE_REQ request{.heroid = _target->id};
    for (const HeroPtr& hero : _costHero) request.changeid.push_back(hero->id);
    const item::Award converted{
        .configid = _costHero[0]->configid, .count = 1, .star = _target->star, .lv = _target->lv};
    screen.submit(request,
                  [this, converted](const hero::MSG_HERO_CHANGE_RESP& answer) {
                      Awards rewards{converted};
                      rewards.insert(rewards.end(), answer.award.begin(), answer.award.end());
                      g_award(rewards);
                      changeRace(ALL_CAMPS);
                  },
                  {.alone = true});
}
