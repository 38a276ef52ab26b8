#include "app/workshop/workshop_pages.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "tables/attribute.h"
#include "tables/treasure.h"

static const TAB_Treasure& treasureOf(const ItemPtr& item) { return *g_tab<TAB_Treasure>(item->configid); }

static ItemOrder kindOf(const ItemPtr& item) {
    const TAB_Treasure& row = treasureOf(item);
    return {row.Type, row.Grade, row.Star, row.Position};
}

SynthesisPage::SynthesisPage(Workshop& shop) : _shop(shop) {
    _panel["Button_add_once"].onTap([this] { pickThree(); });
    _panel["Button_make_new"].onTap([this] { make(); });
    _panel["Button_tre_list"].onTap([] { g_openDlgWithName("UITreasureList"); });
    _panel["Button_tips_1"].onTap([] { g_openRule(75 /*宝具合成*/); });
    _panel["Button_tips_2"].onTap([] { g_openRule(77 /*保留属性*/); });
}

void SynthesisPage::reset() {
    _selectTre->clear();
    selectionChanged();
}

void SynthesisPage::selectionChanged() {
    _chooseTreAttr.clear();
    draw();
}

std::vector<SynthesisPage::Rolled> SynthesisPage::treattr() const {
    std::vector<Rolled> all;
    for (const ItemPtr& item : *_selectTre)
        for (size_t i = 0; i < item->prop.size(); i++)
            all.push_back({{.itemid = item->id, .index = int64_t(i) + 1}, item->prop[i]});
    return all;
}

size_t SynthesisPage::locksNeeded() const {
    return _selectTre->empty() ? 0 : size_t(keptAttributes(treasureOf(_selectTre->front())));
}

bool SynthesisPage::isChosen(const Rolled& one) const {
    const auto chosen = _chooseTreAttr.find(one.prop.id);
    return chosen != _chooseTreAttr.end() && chosen->second.itemid == one.place.itemid &&
           chosen->second.index == one.place.index;
}

void SynthesisPage::draw() {
    const Items& chosen = *_selectTre;
    for (size_t i = 0; i < SLOTS; i++)
        _slots.draw(int64_t(i) + 1, Slot::holding(i < chosen.size() ? gearIcon(*chosen[i]) : nullptr));
    const TAB_Treasure& first = *g_tab<TAB_Treasure>(chosen.empty() ? -1 : chosen.front()->configid);
    Cost price = first.u_Synthesis.pairs();
    price.resize(std::min<size_t>(price.size(), 2));
    drawCost(_panel["Panel_tre_use"], price);

    const TAB_Treasure* const nextstar = nextStar(first);
    Node& result = _panel["Panel_after_item"].setVisible(nextstar);
    if (nextstar) {
        showIcon(result, itemIcon(nextstar->id));
        g_showItemTips(result, nextstar->id);
    }
    const std::vector<Rolled> rolled = treattr();
    _panel["Image_no_data"].setVisible(rolled.empty());
    _panel["Text_kept"]
        .setVisible(!rolled.empty())
        .setText({g_getStrById(105 /*已选择：*/), _chooseTreAttr.size(), "/", locksNeeded()});
    _panel["ListView_tre_data"].setVisible(!rolled.empty()).fill(rolled, [this](Node& cell, const Rolled& one) {
        drawAttribute(cell, one);
    });
}

void SynthesisPage::drawAttribute(Node& cell, const Rolled& one) {
    const auto row = g_tab<TAB_Attribute>(g_tab<TAB_TreasureRandomAtt>(one.prop.id)->AttType);
    cell["Image_attribute"].setPicture({"res/icon/UIAttribute/attribute_", row->Icon, ".png"});
    cell["Text_data_head"].setText(row->s_Describe);
    cell["Text_random_data"].setText(attributeText(row->id, one.prop.value));
    cell["CheckBox_sure"].setChecked(isChosen(one));
    cell.onTap([this, one] { toggle(one); });
}

void SynthesisPage::toggle(const Rolled& one) {
    if (isChosen(one))
        _chooseTreAttr.erase(one.prop.id);
    else if (_chooseTreAttr.count(one.prop.id))
        return g_showTipsById(2759 /*已经从另一件宝具选择了这…*/);
    else if (_chooseTreAttr.size() >= locksNeeded())
        return g_showTipsById(2787 /*最多可保留%s条属性*/, {locksNeeded()});
    else
        _chooseTreAttr[one.prop.id] = one.place;
    draw();
}

void SynthesisPage::openPicker() {
    chooseTreasures(_selectTre, _shop.bound([this] { selectionChanged(); }));
}

void SynthesisPage::pickThree() {
    std::map<ItemOrder, Items> kinds;
    for (const ItemPtr& item : unworn(BT_TREASURE))
        if (!treasureOf(item).u_Synthesis.pairs().empty()) kinds[kindOf(item)].push_back(item);
    for (auto& [kind, alike] : kinds) {
        if (alike.size() < SLOTS) continue;
        sortItems(alike, [](const ItemPtr& item) { return ItemOrder{item->washcount}; });
        _selectTre->assign(alike.begin(), alike.begin() + SLOTS);
        return selectionChanged();
    }
    reset();
    g_showTipsById(2742 /*没有可合成的宝具*/);
}

bool SynthesisPage::mayMake() const {
    if (_selectTre->size() < SLOTS) {
        g_showTipsById(_selectTre->empty() ? 2788 /*请先选择宝具*/ : 2789 /*需要三件相同的宝具*/);
        return false;
    }
    if (!holdsOr(Short::Offer, treasureOf(_selectTre->front()).u_Synthesis.pairs())) return false;
    if (treattr().empty()) return true;
    if (_chooseTreAttr.empty())
        g_showTipsById(2646 /*请选择要保留的属性*/);
    else if (_chooseTreAttr.size() != locksNeeded())
        g_showTipsById(2815 /*需要选择%s条属性*/, {locksNeeded()});
    else
        return true;
    return false;
}

void SynthesisPage::make() {
    if (!mayMake()) return;
    treasure::MSG_TREASURE_SYNTHESIS_REQ request{.itemid = idsOf(*_selectTre)};
    for (const auto& [id, lock] : _chooseTreAttr) request.lock.push_back(lock);
    const auto made = [this](const treasure::MSG_TREASURE_SYNTHESIS_RESP& answer) {
        _made = answer.award;
        playEffect(_panel["Panel_tre_effect"], 48, "animation_1", [this] {
            _shop.setBusy(false);
            showMade();
            reset();
        });
    };
    _shop.setBusy(true);
    _shop.submit(request, made, {.undo = [this] { _shop.setBusy(false); }, .alone = true});
}

void SynthesisPage::showMade() { g_award(std::exchange(_made, {})); }
