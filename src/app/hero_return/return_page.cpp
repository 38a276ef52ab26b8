#include "app/hero_return/back_pages.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "tables/common.h"

static constexpr int64_t RETURN_EFFECT = 114;

ReturnPage::ReturnPage(HostScreen& screen, Node& panel, Node& effects)
    : BackPage(screen, panel, WayBack::Return), _effects(effects) {
    for (const char* name : {"Panel_select_item", "Button_select_plus"})
        nodes[name].onTap([this] { openChooser({{"datas", _returnHero ? Value(_returnHero) : Value()}}); });
    nodes["Button_cost"].onTap([this] { heroreturn(); });
    loopEffect(effects, RETURN_EFFECT);
}

void ReturnPage::setReturnHero(HeroPtr hero) {
    _returnHero = std::move(hero);
    draw();
}

void ReturnPage::draw() {
    for (const char* name : {"Panel_select_item", "Panel_hero_item", "Panel_shards_item", "Panel_figure"})
        nodes[name].clear();
    for (const char* name : {"Panel_hero_item", "Panel_shards_item"}) nodes[name].onTap(nullptr);
    for (const char* name : {"Button_select_plus", "Text_choice"}) nodes[name].setVisible(!_returnHero);
    nodes["Image_race_type"].setVisible(bool(_returnHero));
    nodes["Text_random"].setText(g_getStrById(1671 /*同阵营五星替身*/));
    drawPayment(_returnHero ? priceOf(returnRow(*_returnHero)->u_Cost) : Cost{});
    if (!_returnHero) return;
    showHero(nodes["Panel_select_item"], *_returnHero);
    showFigure(nodes["Panel_figure"], _returnHero->configid, _returnHero->star);
    nodes["Image_race_type"].setPicture(campMark(campOf(*_returnHero)));
    drawReturns();
}

void ReturnPage::drawReturns() {
    const auto row = returnRow(*_returnHero);
    if (!row) return;
    const int64_t kind = _returnHero->configid, item = row->u_ItemReturn[0][0], count = row->u_ItemReturn[0][1];
    showIcon(nodes["Panel_hero_item"],
             itemIcon(kind, {.count = row->SelfNum, .star = MATERIAL_STAR, .skinid = SkinCache->shownSkin(kind)}));
    g_showItemTips(nodes["Panel_hero_item"], {{"configid", kind}, {"star", MATERIAL_STAR}});
    showIcon(nodes["Panel_shards_item"], itemIcon(item, {.count = count, .star = MATERIAL_STAR}));
    g_showItemTips(nodes["Panel_shards_item"], item);
    nodes["Text_random"].setText(g_tab<TAB_Item>(item)->s_Name);
}

void ReturnPage::heroreturn() {
    if (_leaving) return;
    if (!_returnHero || !returnRow(*_returnHero)) return g_showTipsById(1421 /*请先选择英雄*/);
    if (!holdsOr(Short::Offer, isFree() ? Cost{} : priceOf(returnRow(*_returnHero)->u_Cost))) return;
    screen.submit(hero::MSG_HERO_BEREBORN_PREVIEW_REQ{.heroid = _returnHero->id},
                  [this, asked = _returnHero](const hero::MSG_HERO_BEREBORN_PREVIEW_RESP& preview) {
                      if (asked == _returnHero)
                          openConfirmation(asked, previewed(preview), [this] { heroReturnEff(); });
                  });
}

void ReturnPage::heroReturnEff() {
    if (!_returnHero || _leaving) return;
    _leaving = _returnHero->id;
    _effects.clear();
    const auto returned = [this](const hero::MSG_HERO_BEREBORN_RESP& answer) {
        g_award(answer.award);
        countRun();
        if (_returnHero && _returnHero->id == _leaving) _returnHero = nullptr;
        rest();
        screen.drawUI();
    };
    playEffect(_effects, RETURN_EFFECT, "animation2", [this, returned] {
        screen.submit(hero::MSG_HERO_BEREBORN_REQ{.heroid = _leaving}, returned,
                      {.undo = [this] { rest(); }, .alone = true, .costs = true});
    });
}

void ReturnPage::rest() {
    _leaving = 0;
    _effects.clear();
    holdEffect(_effects, RETURN_EFFECT, "animation");
}
