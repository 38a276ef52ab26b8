#include "app/summon/exchange_page.h"

#include "cache/HeroCache.h"
#include "cache/hero_exchange.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/stand.h"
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

// Draws one side of the exchange. Without a `configid` the hero is still unknown.
static void drawSide(Node& side, const hero::Hero& offered, int64_t configid, int64_t star, int64_t lv) {
    for (int i = 1; i <= 5; i++) side[{"Image_star_", i}].setVisible(i <= offered.star);
    side["Image_race_type"].setPicture(campMark(campOf(offered)));
    side["Text_lv"].setText(lv);
    side["Text_hero_name"].setText(configid ? g_tab<TAB_Hero>(configid)->s_Name : "???");
    side["Image_enigma"].setVisible(!configid);
    if (configid)
        standBody(side["Panel_hero_model"], getHeroBaseInfo(configid, star)->RoleShapesID, .5f);
    else
        side["Panel_hero_model"].clear();
}

ExchangePage::ExchangePage(HostScreen& screen, Node& page) : _screen(screen), _nodes(page) {
    for (const int64_t one : FILTERS)
        _nodes[filterName(one)].onTap([this, one] {
            if (one != _camp) filter(one);
        });
    for (const char* place : {"Panel_effect_show_1", "Panel_effect_show_2"}) loopEffect(_nodes[place], EMPTY_PLACE);
    _nodes["Button_change_hero"].onTap([this] { exchange(); });
    _nodes["Button_save"].onTap([this] { keep(); });
    _nodes["Button_cancels"].onTap([this] { cancel(); });
}

void ExchangePage::enter() {
    _chosen = nullptr;
    _result.reset();
    drawList();
    draw();
    askState();
}

void ExchangePage::filter(int64_t one) {
    _camp = one;
    drawList();
    _nodes["ListView_hero"].scrollTo(0);
}

void ExchangePage::draw() {
    Node& cells = _nodes["ListView_hero"];
    for (int i = 0; i < cells.cells(); i++) cells.redraw(i);
    drawChosen();
    if (!_exchanging) drawResult();
}

void ExchangePage::drawList() {
    for (const int64_t one : FILTERS) _nodes[filterName(one)]["Image_select"].setVisible(one == _camp);
    std::vector<HeroPtr> heroes = heroesOf(_camp, isExchangeable);
    sortHeroes(heroes, [](const hero::Hero& hero) { return HeroOrder{isHeldBack(hero), -hero.star, -hero.configid}; });
    _nodes["ListView_hero"].fill(std::move(heroes), [this](Node& cell, const HeroPtr& hero) { drawCell(cell, hero); });
}

void ExchangePage::drawCell(Node& cell, const HeroPtr& hero) {
    Node& slot = cell["Panel_hero_item"];
    showIcon(slot, heroIcon(*hero));
    setMark(slot, Mark::Locked, isHeldBack(*hero));
    cell["Image_mask"].setVisible(hero == _chosen);
    cell.onTap([this, hero] { tapped(hero); });
}

void ExchangePage::drawChosen() {
    Node& side = _nodes["Panel_my_hero"].setVisible(bool(_chosen));
    for (const char* name : {"Text_choose", "Panel_effect_show_1"}) _nodes[name].setVisible(!_chosen);
    if (_chosen) drawSide(side, *_chosen, _chosen->configid, _chosen->star, _chosen->lv);
}

bool ExchangePage::showsResult() const { return _result && _chosen && _chosen->id == g_player.ready_prophet_heroid; }

void ExchangePage::drawResult() {
    Node& side = _nodes["Panel_change_hero"].setVisible(bool(_chosen));
    const bool open = _chosen && !showsResult();
    for (const char* name : {"Panel_effect_show_2", "Panel_show_black"}) _nodes[name].setVisible(open);
    _nodes["Button_change_hero"].setVisible(open && exchangeRow(*_chosen));
    _nodes["Panel_operation"].setVisible(showsResult());
    if (!_chosen) return;
    const Result shown = showsResult() ? *_result : Result();
    drawSide(side, *_chosen, shown.configid, 0, shown.lv ? shown.lv : _chosen->lv);
    _nodes["Text_change_hero_0"].setText(int64_t(exchangeRow(*_chosen)->u_Demand[1]));
}

void ExchangePage::tapped(const HeroPtr& hero) {
    if (isBusy()) return;
    if (hero->lock == 1) return g_showListTips(g_getStrById(1724 /*英雄已锁定，请先解锁*/));
    if (!GcheckSureAgain(leaving(*hero))) return choose(hero);
    g_unloadHeroes(leaving(*hero), _screen.bound([this, hero] {
        choose(hero);
        g_showListTips(g_getStrById(1660 /*英雄已离开阵容*/));
    }));
}

void ExchangePage::choose(const HeroPtr& hero) {
    _chosen = hero == _chosen ? nullptr : hero;
    draw();
}

bool ExchangePage::isBusy() const {
    return _exchanging || _screen.isPending<MSG_PROPHET_EXCHANGE_SURE_REQ>() ||
           _screen.isPending<MSG_PROPHET_EXCHANGE_CANCEL_REQ>();
}

void ExchangePage::askState() {
    _screen.submit(MSG_PROPHET_INIT_REQ{}, [this](const MSG_PROPHET_INIT_RESP& state) {
        _result.reset();
        if (state.heroid) _result = Result{state.heroid, state.lv};
        // On a slow line the player may have chosen a hero before this answer.
        if (_result || _chosen) _chosen = HeroCache->getHeroInfo(_result ? g_player.ready_prophet_heroid : _chosen->id);
        drawList();
        draw();
    });
}

void ExchangePage::exchange() {
    if (!_chosen || isBusy()) return;
    const List cost = exchangeRow(*_chosen)->u_Demand;
    if (!holdsOr(Short::Offer, {{cost[0], cost[1]}})) return;
    const auto reveal = [this, offered = _chosen](const MSG_PROPHET_EXCHANGE_RESP& answer) {
        holdForExchange(offered->id);
        _chosen = offered;
        _result = Result{answer.heroid};
        _nodes["Panel_show_black"].setVisible(false);
        playEffect(_nodes["Panel_effect_arrow"], 51, "animation", [this] {
            _exchanging = false;
            drawResult();
        });
    };
    const auto failed = [this] {
        _exchanging = false;
        askState();
    };
    _exchanging = _screen.submit(MSG_PROPHET_EXCHANGE_REQ{.heroid = _chosen->id}, reveal,
                                 {.undo = failed, .alone = true, .costs = true});
}

void ExchangePage::keep() {
    const auto kept = [this](const MSG_PROPHET_EXCHANGE_SURE_RESP& answer) {
        _chosen = HeroCache->getHeroInfo(answer.heroid);
        drawList();
        draw();
    };
    _screen.submit(MSG_PROPHET_EXCHANGE_SURE_REQ{}, kept, {.undo = [this] { askState(); }});
    _result.reset();
    drawResult();
}

void ExchangePage::cancel() {
    _screen.submit(MSG_PROPHET_EXCHANGE_CANCEL_REQ{}, Submit{.undo = [this] { askState(); }});
    _result.reset();
    drawResult();
}
