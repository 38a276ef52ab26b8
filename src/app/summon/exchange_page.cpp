#include "app/summon/exchange_page.h"

#include "cache/PlayerCache.h"
#include "cache/hero_exchange.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/unload.h"
#include "proto/prophet.h"
#include "tables/local_data.h"

using namespace prophet;

static constexpr int64_t FILTERS[] = {1, 2, 3, ALL_CAMPS};
static constexpr int64_t EMPTY_PLACE = 87;

static Words filterName(int64_t camp) {
    return camp == ALL_CAMPS ? Words("Button_type_all") : Words{"Button_type_", camp};
}
static Leaving leaving(const hero::Hero& hero) { return {.heroids = {hero.id}, .allline = true}; }
static bool isHeldBack(const hero::Hero& hero) { return hero.lock == 1 || GcheckSureAgain(leaving(hero)); }

// One of the two places. Without a `configid` the hero is still a mystery.
static void drawSide(Node& side, const hero::Hero& offered, int64_t configid, int64_t star, int64_t lv) {
    for (int i = 1; i <= 5; i++) side[{"Image_star_", i}].setVisible(i <= offered.star);
    side["Image_race_type"].setPicture(campMark(campOf(offered)));
    side["Text_lv"].setText(lv);
    side["Text_hero_name"].setText(configid ? g_tab<TAB_Hero>(configid)->s_Name : "???");
    side["Image_enigma"].setVisible(!configid);
    Node& model = side["Panel_hero_model"];
    model.clear();
    if (configid)
        loopEffect(model, getHeroBaseInfo(configid, star)->RoleShapesID, "holdon", ClipKind::Anim).setScale(.5f);
}

ExchangePage::ExchangePage(HostScreen& screen, Node& page) : screen(screen), nodes(page) {
    for (const int64_t one : FILTERS)
        nodes[filterName(one)].onTap([this, one] {
            if (one != camp) filter(one);
        });
    nodes["Button_change_hero"].onTap([this] { exchange(); });
    nodes["Button_save"].onTap([this] { keep(); });
    nodes["Button_cancels"].onTap([this] { cancel(); });
}

void ExchangePage::enter() {
    chosen = nullptr;
    result.reset();
    draw();
    askState();
}
void ExchangePage::filter(int64_t one) {
    camp = one;
    drawList();
    nodes["ListView_hero"].scrollTo(0);
}

void ExchangePage::draw() {
    drawList();
    drawChosen();
    drawResult();
}
void ExchangePage::drawList() {
    for (const int64_t one : FILTERS) nodes[filterName(one)]["Image_select"].setVisible(one == camp);
    std::vector<HeroPtr> heroes = heroesOf(camp, isExchangeable);
    sortHeroes(heroes, [](const hero::Hero& hero) { return HeroOrder{isHeldBack(hero), -hero.star, -hero.configid}; });
    nodes["ListView_hero"].fill(std::move(heroes), [this](Node& cell, const HeroPtr& hero) { drawCell(cell, hero); });
}
void ExchangePage::drawCell(Node& cell, const HeroPtr& hero) {
    Node& slot = cell["Panel_hero_item"];
    showIcon(slot, heroIcon(*hero));
    setMark(slot, Mark::Locked, isHeldBack(*hero));
    cell["Image_mask"].setVisible(hero == chosen);
    cell.onTap([this, hero] { tapped(hero); });
}
void ExchangePage::drawChosen() {
    Node& side = nodes["Panel_my_hero"].setVisible(bool(chosen));
    nodes["Text_choose"].setVisible(!chosen);
    nodes["Panel_effect_show_1"].clear();
    if (chosen)
        drawSide(side, *chosen, chosen->configid, chosen->star, chosen->lv);
    else
        loopEffect(nodes["Panel_effect_show_1"], EMPTY_PLACE);
}
void ExchangePage::drawResult() {
    Node& side = nodes["Panel_change_hero"].setVisible(bool(chosen));
    const bool open = chosen && !result;
    nodes["Panel_effect_show_2"].clear();
    nodes["Panel_show_black"].setVisible(open);
    nodes["Button_change_hero"].setVisible(open && exchangeRow(*chosen));
    nodes["Panel_operation"].setVisible(chosen && result);
    if (!chosen) return;
    const Result shown = result.value_or(Result());
    drawSide(side, *chosen, shown.configid, 0, shown.lv ? shown.lv : chosen->lv);
    if (open) loopEffect(nodes["Panel_effect_show_2"], EMPTY_PLACE);
    nodes["Text_change_hero_0"].setText(int64_t(exchangeRow(*chosen)->u_Demand[1]));
}

void ExchangePage::tapped(const HeroPtr& hero) {
    if (isBusy()) return;
    if (hero->lock == 1) return g_showListTips(g_getStrById(1724));
    if (!GcheckSureAgain(leaving(*hero))) return choose(hero);
    g_unloadHeroes(leaving(*hero), screen.bound([this, hero] {
        choose(hero);
        g_showListTips(g_getStrById(1660));
    }));
}
void ExchangePage::choose(const HeroPtr& hero) {
    chosen = hero == chosen ? nullptr : hero;
    result.reset();
    draw();
}

bool ExchangePage::isBusy() const {
    return exchanging || screen.isAwaiting<MSG_PROPHET_EXCHANGE_SURE_REQ>() ||
           screen.isAwaiting<MSG_PROPHET_EXCHANGE_CANCEL_REQ>();
}
void ExchangePage::askState() {
    screen.submit(MSG_PROPHET_INIT_REQ{}, [this](const MSG_PROPHET_INIT_RESP& state) {
        chosen = state.heroid ? HeroCache->getHeroInfo(g_player.ready_prophet_heroid) : nullptr;
        result.reset();
        if (chosen) result = Result{state.heroid, state.lv};
        draw();
    });
}
void ExchangePage::exchange() {
    if (!chosen || isBusy()) return;
    const List cost = exchangeRow(*chosen)->u_Demand;
    if (heldOf(cost[0]) < cost[1]) return g_showItemNotEnough(cost[0]);
    exchanging = true;
    const auto reveal = [this, offered = chosen](const MSG_PROPHET_EXCHANGE_RESP& answer) {
        holdForExchange(offered->id);
        chosen = offered;
        result = Result{answer.heroid};
        nodes["Panel_show_black"].setVisible(false);
        playEffect(nodes["Panel_effect_arrow"], 51, "animation", [this] {
            exchanging = false;
            drawResult();
        });
    };
    const auto failed = [this] {
        exchanging = false;
        askState();
    };
    screen.submit(MSG_PROPHET_EXCHANGE_REQ{.heroid = chosen->id}, reveal, {.undo = failed});
}
void ExchangePage::keep() {
    const auto kept = [this](const MSG_PROPHET_EXCHANGE_SURE_RESP& answer) {
        chosen = HeroCache->getHeroInfo(answer.heroid);
        result.reset();
        draw();
    };
    screen.submit(MSG_PROPHET_EXCHANGE_SURE_REQ{}, kept, {.undo = [this] { askState(); }});
    result.reset();
    drawResult();
}
void ExchangePage::cancel() {
    screen.submit(MSG_PROPHET_EXCHANGE_CANCEL_REQ{}, Submit{.undo = [this] { askState(); }});
    result.reset();
    drawResult();
}
