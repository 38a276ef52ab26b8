#include "app/hero_return/back_pages.h"

#include "cache/ActivityCache.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "tables/common.h"

BackPage::BackPage(HostScreen& screen, Node& panel, WayBack way) : screen(screen), nodes(panel), way(way) {
    nodes.role("coin")->setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(currency())->Icon, ".png"});
    nodes.role("buy")->onTap([this] { g_showItemNotEnough(currency()); });
}

Rule* BackPage::freeRule() const {
    const ActivityPtr activity = ActivityCache->parameters1039();
    return activity ? freeRunRule(activity->rule, way) : nullptr;
}

void BackPage::countRun() const {
    if (Rule* rule = freeRule()) rule->progress++;
}

void BackPage::drawPayment(const Cost& price) const {
    showHeld(*nodes.role("balance"), currency());
    drawCost(nodes.role("price")->setVisible(!isFree()), price.empty() ? Cost{{currency(), 0}} : price, 1,
             CostLook::Price);
    if (way == WayBack::Conversion) return;
    nodes.role("free")->setVisible(isFree());
    nodes.role("bonus")->setVisible(ActivityCache->isOpen1039());
    nodes.role("left")->setText({g_getStrById(2469 /*剩余次数：*/), freeRuns()});
}

void BackPage::openChooser(const Value& more) const {
    g_openDlgWithName("UIBackOffChoice", DlgManager::_window, more.with("_type", int64_t(way)));
}

void BackPage::openConfirmation(const HeroPtr& hero, const Awards& returns, Fn confirmed) const {
    confirmReturn({.hero = hero,
                   .row = returnRow(*hero)->id,
                   .returns = returns,
                   .asCopies = way == WayBack::Return,
                   .isFree = isFree(),
                   .confirmed = screen.bound(std::move(confirmed))});
}

Cost BackPage::priceOf(const List& cost) { return cost.size() > 1 ? Cost{{cost[0], cost[1]}} : Cost{}; }

Awards BackPage::previewed(const hero::MSG_HERO_BEREBORN_PREVIEW_RESP& preview) {
    Awards returns;
    for (const int64_t item : preview.itemid) {
        const int64_t place = int64_t(returns.size()) + 1, star = inSlot(preview.itemstar, place);
        returns.push_back({.configid = item,
                           .count = inSlot(preview.itemnum, place),
                           .star = star ? star : g_tab<TAB_Item>(item)->Star});
    }
    return returns;
}

void BackPage::showHero(Node& slot, const hero::Hero& hero) {
    hero::Hero dressed = hero;
    if (const int64_t skin = SkinCache->shownSkin(hero.configid)) dressed.skinid = skin;
    showIcon(slot, heroIcon(dressed));
}

void BackPage::showFigure(Node& stand, int64_t configid, int64_t star) {
    standHero(stand, configid, star, SkinCache->shownSkin(configid), .45f);
}
