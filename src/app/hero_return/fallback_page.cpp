#include "app/hero_return/back_pages.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/common.h"

FallbackPage::FallbackPage(HostScreen& screen, Node& panel) : BackPage(screen, panel, WayBack::Fallback) {
    for (const char* name : {"Button_plus_space", "Panel_model"})
        nodes[name].onTap([this] { openChooser({{"datas", spaceHero ? Value(spaceHero) : Value()}}); });
    nodes["Button_fallback"].onTap([this] { fallback(); });
}

void FallbackPage::setSpace(HeroPtr hero) {
    spaceHero = hero;
    returnHeromat.clear();
    draw();
    if (!hero) return;
    const auto show = [this, hero](const hero::MSG_HERO_BEREBORN_PREVIEW_RESP& preview) {
        if (hero != spaceHero) return;
        returnHeromat = previewed(preview);
        returnHeromat.push_back(
            {.configid = hero->configid, .count = 1, .star = FALLBACK_STAR, .lv = std::min(hero->lv, FALLBACK_LEVEL)});
        setSpaceList();
    };
    screen.submit(hero::MSG_HERO_BEREBORN_PREVIEW_REQ{hero->id}, show, {.many = true});
}

void FallbackPage::draw() {
    for (const char* name : {"Panel_hero_show", "Text_choice"}) nodes[name].setVisible(!spaceHero);
    for (const char* name : {"Panel_model", "Panel_name", "Panel_up"}) nodes[name].setVisible(bool(spaceHero));
    drawPayment(spaceHero ? priceOf(returnRow(*spaceHero)->u_Cost) : Cost{});
    setSpaceList();
    if (spaceHero) drawHero();
}
void FallbackPage::drawHero() {
    showFigure(nodes["Panel_model"], spaceHero->configid, spaceHero->star);
    nodes["Text_name"].setText(g_tab<TAB_Hero>(spaceHero->configid)->s_Name);
    nodes["Image_race"].setPicture(campMark(campOf(*spaceHero)));
    g_setStar(nodes["Panel_star"], spaceHero->star);
    g_setStar(nodes["Panel_star_next"], returnRow(*spaceHero)->ReturnStar);
    nodes["Text_lv_now"].setText(spaceHero->lv);
    nodes["Text_lv_next"].setText(std::min(spaceHero->lv, FALLBACK_LEVEL));
}
void FallbackPage::setSpaceList() {
    Awards shown = returnHeromat;
    if (!spaceHero)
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
    if (returnHeromat.empty() || !returnRow(*spaceHero)) return g_showTipsById(1421);
    openConfirmation(spaceHero, returnHeromat);
}
void FallbackPage::fallenBack() {
    countRun();
    setSpace(nullptr);
}
