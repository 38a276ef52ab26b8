#include "kit/hero_picker.h"

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/icon.h"
#include "kit/unload.h"
#include "proto/resonate.h"
#include "tables/hero.h"

void mayTake(const hero::Hero& hero, Fn take, Taking how) {
    if (hero.lock == 1 && !how.lockedToo) return g_showListTips(g_getStrById(1724 /*英雄已锁定，请先解锁*/));
    if (hero.id == g_player.ready_prophet_heroid) return g_showListTips(g_getStrById(2029 /*这名英雄正在次元置换中*/));
    const Leaving leaving{{hero.id}, how.everyLineup};
    const auto left = [take, toast = GcheckSureAgain(leaving) ? how.leftToast : 0] {
        if (toast) g_showTipsById(toast);
        take();
    };
    const auto unload = [leaving, left] { g_unloadHeroes(leaving, left); };
    if (how.askCore && g_tab<TAB_Hero>(hero.configid)->IsCoreHero == 1)
        g_confirm(g_getStrById(2264 /*这是一名核心英雄，确定作…*/), unload);
    else
        unload();
}

bool isGuarded(const hero::Hero& hero) { return isReserved(hero) || HeroCache->isPlaced(hero.id); }

std::unique_ptr<Node> materialIcon(const Material& need, int64_t raised, bool picked, int64_t skinid) {
    const int64_t kind = need.kind(raised);
    auto icon = itemIcon(kind, {.star = need.star,
                                .skinid = kind == raised ? skinid : 0,
                                .quality = need.quality,
                                .picture = kind ? "" : "res/icon/HeroHead/herohead_0.png"});
    if (!kind) icon->add(widgetFrom("res/ccs/Item.csb", "Image_race_type"), 11).setPicture(campMark(need.race));
    (*icon)["Image_icon"].setGrey(!picked);
    return icon;
}

void HeroPicker::offerItems(const Material& need, int64_t raised) {
    // Offers only as many units of a stack as can be used. Else thousands of cells would stand before the first hero.
    int64_t mostUnits = int64_t(limit + elsewhere.size());
    for (const Picked& one : picked) mostUnits = std::max(mostUnits, one.unit);
    const auto& stacks = ItemCache->itemInfo;
    for (auto stack = stacks.rbegin(); stack != stacks.rend(); ++stack)
        if (need.fits(*g_tab<TAB_Item>((*stack)->configid), raised))
            for (int64_t unit = std::min((*stack)->count, mostUnits); unit >= 1; unit--)
                _offered.push_back({(*stack)->id, unit});
}

void HeroPicker::offer(const std::vector<HeroPtr>& heroes) {
    for (const HeroPtr& hero : heroes) _offered.push_back({hero->id});
}

void HeroPicker::onInit() {
    Picks cells = _offered;
    if (findMore && !g_is_ios_check) cells.emplace_back();
    nodes.role("candidates")->fill(std::move(cells), [this](Node& cell, const Picked& one) { drawCell(cell, one); });
    nodes.role("ok")->onTap([this] {
        close();
        done();
    });
    drawOn<lineup::MSG_LINEUP_SAVE_RESP, resonate::MSG_RESONATE_DEATTACH_RESP>();
    drawUI();
}

void HeroPicker::drawUI() {
    Node& list = *nodes.role("candidates");
    for (int i = 0; i < list.cells(); i++) list.redraw(i);
    if (Node* counter = nodes.role("counter"))
        counter->setText({g_getStrById(105 /*已选择：*/), picked.size(), "/", limit});
}

void HeroPicker::drawCell(Node& cell, const Picked& one) {
    const HeroPtr hero = one.isHero() ? HeroCache->getHeroInfo(one.id) : nullptr;
    const ItemPtr stack = one.isHero() ? nullptr : ItemCache->getItemInfo(one.id);
    const auto item = g_tab<TAB_Item>(stack ? stack->configid : -1);
    if (Node* add = cell.role("add")) add->setVisible(one.id == 0).onTap(findMore);
    if (Node* name = cell.role("name")) name->setText(hero ? g_tab<TAB_Hero>(hero->configid)->s_Name : item->s_Name);
    Node& slot = cell.role("icon")->setVisible(hero || stack);
    if (!slot.visible()) return;
    showIcon(slot, hero ? heroIcon(*hero) : itemIcon(item->id, {.star = item->Star}));
    setMark(slot, Mark::Locked, padlocks && hero && isGuarded(*hero));
    if (lineupMarks) setMark(slot, Mark::InLineup, hero && HeroCache->isPlaced(hero->id));
    setMark(slot, Mark::Got, isPicked(picked, one) || isPicked(elsewhere, one));
    slot.onTap([this, one] { tapped(one); });
}

void HeroPicker::tapped(const Picked& one) {
    if (isPicked(elsewhere, one)) return;
    if (isPicked(picked, one)) {
        picked.erase(std::find(picked.begin(), picked.end(), one));
        return drawUI();
    }
    // Check this before any question. Else a hero would leave his line-up although all slots are full.
    if (picked.size() >= limit && !(limit == 1 && movesTick)) return g_showTipsById(272 /*已选满*/);
    if (!accepts(one)) return;
    if (!one.isHero()) return tick(one);
    if (const HeroPtr hero = HeroCache->getHeroInfo(one.id)) mayTake(*hero, bound([this, one] { tick(one); }), taking);
}

void HeroPicker::tick(const Picked& one) {
    if (picked.size() >= limit) picked.clear();
    picked.push_back(one);
    drawUI();
}
