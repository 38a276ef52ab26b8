#include "app/workshop/workshop_pages.h"
#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "tables/equip.h"

static constexpr int64_t ITEM_TYPES[] = {4001, 4003, 4002, 4004};  // item type of each tab

static void showPiece(Node& slot, int64_t configid) {
    showIcon(slot, itemIcon(configid));
    g_showItemTips(slot, configid);
}

EquipPage::EquipPage(Workshop& shop) : _shop(shop) {
    _panel["Button_compose"].onTap([this] { compose(); });
    _panel["Button_onebond"].onTap([this] { previewOneKey(); });
    _panel["Button_records"].onTap([] { g_openDlgWithName("UIEquipRecord"); });
    for (int64_t tab = 1; tab <= 4; tab++)
        shop.addReddot(_types.button(tab),
                       [itemtype = ITEM_TYPES[tab - 1]] { return ItemCache->reddotEquipTabs(BT_EQUIP, itemtype); },
                       {.dx = -8, .dy = -4});
}

int64_t EquipPage::itemType() const { return ITEM_TYPES[within(_types.page(), 1, 4) - 1]; }

void EquipPage::open() {
    if (_types.page())
        draw();
    else
        _types.select(1);
}

void EquipPage::listRecipes() {
    std::vector<int64_t> products;
    for (const TAB_EquipComp& recipe : g_tabSrc<TAB_EquipComp>())
        if (const auto made = g_tab<TAB_Item>(recipe.id); made->ButtonType == BT_EQUIP && made->ItemType == itemType())
            products.push_back(recipe.id);
    if (std::find(products.begin(), products.end(), _product.value()) == products.end())
        _product.choose(products.empty() ? 0 : products.front());
    _panel["ListView_equip"].fill(products, [this](Node& cell, int64_t configid) {
        showIcon(cell["Panel_icon"], itemIcon(configid));
        cell.setDot(ItemCache->reddotEquipCompose(configid), -10, -10);
        _product.add(cell, configid);
    });
    chooseMost();
}

void EquipPage::chooseMost() {
    draw();
    _amount.set(INT64_MAX);
}

void EquipPage::draw() {
    const auto recipe = g_tab<TAB_EquipComp>(_product.value());
    showPiece(_panel["Panel_item_high"], _product.value());
    showPiece(_panel["Panel_item"], recipe->NeeditemId);
    _panel["Text_high_name"].setText(g_tab<TAB_Item>(_product.value())->s_Name);
    const auto drawHeld = [this, needed = int64_t(recipe->NeedNum)](int64_t held) {
        const int64_t most = divided(held, needed);
        _panel["LoadingBar_num"].setPercent(std::min(percentOf(held, needed), 100.));
        _panel["Text_shards_num"].setText({held, "/", needed});
        _amount.range(std::min<int64_t>(most, 1), most);
    };
    follow(
        _panel["Text_shards_num"], [item = int64_t(recipe->NeeditemId)] { return heldOf(item); }, drawHeld);
}

void EquipPage::drawPrice() {
    const Cost price = g_tab<TAB_EquipComp>(_product.value())->u_Consume.pairs();
    drawCost(_panel["Panel_price"], price, _amount.value(), CostLook::Price);
}

void EquipPage::compose() {
    if (_amount.value() <= 0) return g_showTipsById(812 /*没有可合成的装备*/);
    if (!holdsOr(Short::Offer, g_tab<TAB_EquipComp>(_product.value())->u_Consume.pairs(), _amount.value())) return;
    using Answer = item::MSG_ITEM_COMPOSE_EQUIPMENT_RESP;
    const item::MSG_ITEM_COMPOSE_EQUIPMENT_REQ request{.configid = _product.value(), .num = _amount.value()};
    _shop.forge<Answer>(_panel["Panel_effect_equip"], 50, "animation", request, [this](const Answer& answer) {
        if (!answer.award.empty()) g_award({answer.award.back()});
        listRecipes();
        g_checkWeakGuideOver(_shop.name());
    });
}

void EquipPage::previewOneKey() {
    const int64_t type = itemType();
    _shop.submit(item::MSG_ITEM_AUTO_COMPOSE_PRE_REQ{.itemtype = type},
                 [type](const item::MSG_ITEM_AUTO_COMPOSE_PRE_RESP& answer) {
                     if (answer.item.empty() || answer.cost.empty()) return g_showTipsById(1887 /*没有可合成的装备*/);
                     const Value preview{{"item", toValue(answer.item)}, {"costcoin", goldOf(answer.cost)}};
                     g_openDlgWithName("UIEquipSynthesizes", DlgManager::_window, Value::list({type, preview}));
                 });
}
