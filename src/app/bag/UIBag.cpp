#include "app/bag/bag_widgets.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/guided.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "tables/treasure.h"

namespace {
constexpr size_t TABS_IN_VIEW = 4;

bool offersTab(int64_t tab) {
    if (tab == BT_HERO) return g_player.lv >= g_tab<TAB_Source>(source::Cards)->NeedPlayerLv;
    if (tab != BT_TREASURE) return true;
    const auto rule = g_tab<TAB_TreasureRule>(1);
    if (g_player.lv >= rule->OpenLv && g_player.worldLv >= rule->OpenWorldLv) return true;
    return !itemsWhere([](const ItemPtr& item) { return rowOf(item).ButtonType == BT_TREASURE; }).empty();
}

Items itemsOfTab(int64_t tab) {
    Items items = itemsWhere([tab](const ItemPtr& item) {
        return item->heroid == 0 && rowOf(item).ButtonType == tab && rowOf(item).ItemType != IT_DISPLAY;
    });
    sortItems(items, [tab](const ItemPtr& item) -> ItemOrder {
        if (tab == BT_RUNE) return bestRuneFirst(item);
        if (tab == BT_FRAGMENT) return {!composable(item), -rowOf(item).Sequence};
        return {-rowOf(item).Quality, -rowOf(item).Sequence, -item->count};
    });
    return items;
}

void openDetails(int64_t id) {
    const ItemPtr item = ItemCache->getItemInfo(id);
    if (!item) return;
    const TAB_Item& row = rowOf(item);
    if (familyOf(row) == SKIN_FAMILY && !row.u_ComposeID.size() && row.u_SkinID.size())
        offerSkin(row.id, id);
    else
        openHeld(item);
}

// The player's items, one tab for each ButtonType. `selectPage` is the tab shown first. The bag changes nothing itself,
// and redraws after every change, be it by one of its popups, a purchase or a gift.
class UIBag : public UIBase, public GuidedList {
    const int64_t firstTab = within(_args["selectPage"].toInt(BT_EQUIP), BT_EQUIP, BT_TREASURE);
    Node& list = nodes["ListView_equip"];
    Node& strip = nodes["ListView_wide"];
    Tabs tabs{nodes, [this](int64_t) { openTab(); }};
    std::vector<int64_t> shownTabs;
    Items entries;

    void onInit() override {
        buildStrip();
        listen();
        nodes["Button_sell"].onTap([this] { openBulk(); });
        nodes["Button_tre_get"].onTap([] {
            if (g_checkCanJump(source::TreasureWar)) g_openDlgWithName("UIWar", DlgManager::_ui);
        });
        send(item::MSG_ITEM_BAG_REQ{});
        addReddot(tabs.button(BT_FRAGMENT), [] { return ItemCache->reddotPieceMain(); }, {.dx = -12, .dy = -14});
        selectTab(firstTab);
        if (firstTab > BT_RUNE) delayFunc([this] { strip.scrollTo(100); });
    }

    void listen() {
        on([](const item::MSG_ITEM_COMPOSE_RESP& answer) { g_award(answer.award); });
        on([](const item::MSG_ITEM_SELL_RESP& answer) { g_award({{.configid = GOLD, .count = answer.gold}}); });
        drawOn<item::MSG_ITEM_BAG_RESP, item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP,
               item::MSG_ITEM_DELETE_RESP>();
    }

    void buildStrip() {
        for (int64_t tab = BT_EQUIP; tab <= BT_TREASURE; tab++)
            if (tabs.button(tab).setVisible(offersTab(tab)).onTap([this, tab] { selectTab(tab); }).visible())
                shownTabs.push_back(tab);
        const bool scrolls = shownTabs.size() > TABS_IN_VIEW;
        strip.setTouchable(scrolls);
        nodes["Image_arrows_1"].setVisible(scrolls).onTap([this] { turn(1); });
        nodes["Image_arrows_2"].setVisible(scrolls).onTap([this] { turn(-1); });
    }

    void turn(int direction) {
        const double step = 100. / double(shownTabs.size() - TABS_IN_VIEW);
        strip.scrollTo(std::clamp(strip.scrolled() + direction * step, 0., 100.), .15);
        for (int64_t tab = tabs.page() + direction; tab >= BT_EQUIP && tab <= BT_TREASURE; tab += direction)
            if (tabs.button(tab).visible()) return selectTab(tab);
    }

    void selectTab(int64_t tab) {
        if (tab == BT_FRAGMENT) g_checkLearnTaskEnd(name());
        if (tab != tabs.page()) tabs.select(tab);
    }

    void openTab() {
        drawUI();
        list.scrollTo(0);
    }

    void drawUI() override {
        const int64_t tab = tabs.page();
        nodes["Button_tre_get"].setVisible(tab == BT_TREASURE);
        nodes["Button_sell"].setVisible(tab == BT_EQUIP || tab == BT_FRAGMENT || tab == BT_TREASURE);
        nodes["Text_sell"].setText(g_getStrById(tab == BT_FRAGMENT ? 94 /*分解碎片*/ : 60 /*批量出售*/));
        entries = itemsOfTab(tab);
        list.fill(entries, drawCell);
    }

    static void drawCell(Node& cell, const ItemPtr& item) {
        const int64_t kind = rowOf(item).ButtonType;
        Node& shards = cell["Panel_shards"].setVisible(kind == BT_FRAGMENT);
        Node& slot = cell["Panel_item"].setVisible(kind != BT_FRAGMENT);
        if (kind == BT_FRAGMENT)
            drawShards(shards, item);
        else if (kind == BT_RUNE || kind == BT_TREASURE)
            slot.show(gearIcon(*item));
        else
            slot.show(itemIcon(item->configid, item->count));
        cell.setDot(kind == BT_FRAGMENT && composable(item), -6, -13);
        cell.onTap([id = item->id] { openDetails(id); });
    }

    void openBulk() {
        if (tabs.page() == BT_EQUIP) g_openDlgWithName("UIBagSellEquip");
        if (tabs.page() == BT_FRAGMENT) g_openDlgWithName("UIBagSellHero");
        if (tabs.page() == BT_TREASURE && g_checkCanJump(source::TreasureSale)) g_openDlgWithName("UIBagSellGod");
    }

    Node* getItemNode(int64_t configid) override {
        for (int i = 0; size_t(i) < entries.size(); i++) {
            if (entries[size_t(i)]->configid != configid) continue;
            list.showRow(i);
            return list.cell(i);
        }
        return nullptr;
    }
};
}  // namespace
SAMPLE(UIBag, {{"selectPage", 2}})
SCREEN(UIBag)
