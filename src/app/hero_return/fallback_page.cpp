#include "app/hero_return/back_pages.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "tables/common.h"

FallbackPage::FallbackPage(HostScreen& screen, Node& panel) : BackPage(screen, panel, WayBack::Fallback) {
    for (const char* name : {"Button_plus_space", "Panel_model"})
        nodes[name].onTap([this] { openChooser({{"datas", _spaceHero ? Value(_spaceHero) : Value()}}); });
    nodes["Button_fallback"].onTap([this] { fallback(); });
}

void FallbackPage::setSpace(HeroPtr hero) {
    _spaceHero = hero;
    _returnHeromat.clear();
    draw();
    if (!hero) return;
    const auto show = [this, hero](const hero::MSG_HERO_BEREBORN_PREVIEW_RESP& preview) {
        if (hero != _spaceHero) return;
        _returnHeromat = previewed(preview);
        _returnHeromat.push_back(
            {.configid = hero->configid, .count = 1, .star = FALLBACK_STAR, .lv = std::min(hero->lv, FALLBACK_LEVEL)});
        setSpaceList();
    };
    screen.submit(hero::MSG_HERO_BEREBORN_PREVIEW_REQ{.heroid = hero->id}, show);
}

void FallbackPage::draw() {
    for (const char* name : {"Panel_hero_show", "Text_choice"}) nodes[name].setVisible(!_spaceHero);
    for (const char* name : {"Panel_model", "Panel_name", "Panel_up"}) nodes[name].setVisible(bool(_spaceHero));
    drawPayment(_spaceHero ? priceOf(returnRow(*_spaceHero)->u_Cost) : Cost{});
    setSpaceList();
    if (_spaceHero) drawHero();
}

void FallbackPage::drawHero() {
    showFigure(nodes["Panel_model"], _spaceHero->configid, _spaceHero->star);
    nodes["Text_name"].setText(g_tab<TAB_Hero>(_spaceHero->configid)->s_Name);
    nodes["Image_race"].setPicture(campMark(campOf(*_spaceHero)));
    g_setStar(nodes["Panel_star"], _spaceHero->star);
    g_setStar(nodes["Panel_star_next"], returnRow(*_spaceHero)->ReturnStar);
    nodes["Text_lv_now"].setText(_spaceHero->lv);
    nodes["Text_lv_next"].setText(std::min(_spaceHero->lv, FALLBACK_LEVEL));
}

void FallbackPage::setSpaceList() {
    Awards shown = _returnHeromat;
    if (!_spaceHero)
        for (const int64_t sample : {10031, 1001, 8005})
            shown.push_back({.configid = sample, .star = g_tab<TAB_Item>(sample)->Star});
    nodes["ListView_list"].fill(std::move(shown), [](Node& cell, const item::Award& one) {
        IconOf look{.star = one.star, .lv = one.lv, .skinid = SkinCache->shownSkin(one.configid)};
        if (one.count) look.count = one.count;
        showIcon(cell, itemIcon(one.configid, look));
        g_showItemTips(cell, {{"configid", one.configid}, {"star", one.star > 0 ? Value(one.star) : Value()}});
    });
}

void FallbackPage::fallback() {
    if (!_spaceHero || !returnRow(*_spaceHero)) return g_showTipsById(1421 /*请先选择英雄*/);
    if (_returnHeromat.empty()) return setSpace(_spaceHero);  // the preview's answer was lost: ask for it again
    openConfirmation(_spaceHero, _returnHeromat, [this] { fallBack(); });
}

void FallbackPage::fallBack() {
    if (!_spaceHero) return;
    screen.submit(hero::MSG_HERO_BEREBORN_REQ{.heroid = _spaceHero->id},
                  [this](const hero::MSG_HERO_BEREBORN_RESP& answer) {
                      g_award(answer.award);
                      countRun();
                      setSpace(nullptr);
                      screen.drawUI();
                  },
                  {.alone = true});
}
