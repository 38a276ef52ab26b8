#include "app/hero_return/back_pages.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "tables/common.h"

static constexpr int64_t RETURN_EFFECT = 114;

ReturnPage::ReturnPage(HostScreen& screen, Node& panel, Node& effects)
    : BackPage(screen, panel, WayBack::Return), effects(effects) {
    for (const char* name : {"Panel_select_item", "Button_select_plus"})
        nodes[name].onTap([this] { openChooser({{"datas", returnHero ? Value(returnHero) : Value()}}); });
    nodes["Button_cost"].onTap([this] { heroreturn(); });
    loopEffect(effects, RETURN_EFFECT);
}
void ReturnPage::setReturnHero(HeroPtr hero) {
    returnHero = std::move(hero);
    draw();
}

void ReturnPage::draw() {
    for (const char* name : {"Panel_select_item", "Panel_hero_item", "Panel_shards_item", "Panel_figure"})
        nodes[name].clear();
    for (const char* name : {"Panel_hero_item", "Panel_shards_item"}) nodes[name].onTap(nullptr);
    for (const char* name : {"Button_select_plus", "Text_choice"}) nodes[name].setVisible(!returnHero);
    nodes["Image_race_type"].setVisible(bool(returnHero));
    nodes["Text_random"].setText(g_getStrById(1671));
    drawPayment(returnHero ? priceOf(returnRow(*returnHero)->u_Cost) : Cost{});
    if (!returnHero) return;
    showHero(nodes["Panel_select_item"], *returnHero);
    showFigure(nodes["Panel_figure"], returnHero->configid, returnHero->star);
    nodes["Image_race_type"].setPicture(campMark(campOf(*returnHero)));
    drawReturns();
}
void ReturnPage::drawReturns() {
    const auto row = returnRow(*returnHero);
    if (!row) return;
    const int64_t kind = returnHero->configid, item = row->u_ItemReturn[0][0], count = row->u_ItemReturn[0][1];
    showIcon(nodes["Panel_hero_item"],
             itemIcon(kind, {.count = row->SelfNum, .star = MATERIAL_STAR, .skinid = SkinCache->shownSkin(kind)}));
    g_showItemTips(nodes["Panel_hero_item"], {{"configid", kind}, {"star", MATERIAL_STAR}});
    showIcon(nodes["Panel_shards_item"], itemIcon(item, {.count = count, .star = MATERIAL_STAR}));
    g_showItemTips(nodes["Panel_shards_item"], item);
    nodes["Text_random"].setText(g_tab<TAB_Item>(item)->s_Name);
}

void ReturnPage::heroreturn() {
    if (leaving) return;
    if (!returnHero || !returnRow(*returnHero)) return g_showTipsById(1421);
    if (!isFree() && !holdsOr(Short::Offer, priceOf(returnRow(*returnHero)->u_Cost))) return;
    screen.submit(hero::MSG_HERO_BEREBORN_PREVIEW_REQ{returnHero->id},
                  [this, asked = returnHero](const hero::MSG_HERO_BEREBORN_PREVIEW_RESP& preview) {
                      if (asked == returnHero) openConfirmation(asked, previewed(preview));
                  });
}
void ReturnPage::heroReturnEff() {
    g_closeDlgWithName("UITipsResolve");
    if (!returnHero || leaving) return;
    leaving = returnHero->id;
    effects.clear();
    playEffect(effects, RETURN_EFFECT, "animation2",
               [this] { sent = screen.submit(hero::MSG_HERO_BEREBORN_REQ{leaving}, {.undo = [this] { rest(); }}); });
}
void ReturnPage::returned() {
    countRun();
    if (returnHero && returnHero->id == leaving) returnHero = nullptr;
    rest();
}
void ReturnPage::rest() {
    leaving = 0;
    sent = false;
    effects.clear();
    holdEffect(effects, RETURN_EFFECT, "animation");
}
