#include "kit/detail_popup.h"

#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/rich_text.h"
#include "platform/paint/color.h"

DetailPopup::DetailPopup() {
    for (const Value::Field& field : _args.fields()) _args.ignore(field.name);
}

void DetailPopup::itemHeader(int64_t configid, const IconOf& look) {
    const auto item = g_tab<TAB_Item>(configid);
    Node& slot = *nodes.role("icon");
    showIcon(slot, itemIcon(configid, look));
    setMark(slot, Mark::Count, false);
    setMark(slot, Mark::Floor, false);
    setMark(slot, Mark::Usable, false);
    const Color paler = shade(g_getColor(item->Quality + 1), .4f);  // the name stands on a glow of the same colour
    nodes.role("name")->setText(item->s_Name).setColor(paler);
    nodes.role("type")->setText(item->s_TypeDesc);
    drawGlow(item->Quality);
}

void DetailPopup::drawGlow(int64_t quality) {
    if (Node* glow = nodes.role("glow")) glow->setPicture({"res/icon/TipsQuality/tipsquality_", quality + 1, ".png"});
}

void DetailPopup::textBlock(const char* name, std::string_view words) {
    setRich(*nodes[name].setVisible(hasText(words)).role("words"), words);
}

Node& DetailPopup::action(const char* button, Fn tapped) {
    nodes.role("actions")->setVisible(true);
    return block(button).onTap(std::move(tapped));
}

bool DetailPopup::anyOpen(std::initializer_list<const char*> screens) {
    return std::any_of(screens.begin(), screens.end(), [](const char* name) { return g_manager->find(name); });
}

UIBase& DetailPopup::leaveFor(const char* screen, DlgManager::Layer layer, const Value& args) {
    close();
    return g_openDlgWithName(screen, layer, args.offered());
}

void DetailPopup::leaveForRoster() {
    g_closeDlgWithName("UIBag");
    leaveFor("UIMyHeroBag", DlgManager::_ui);
}

item::Item itemOf(const Value& given) {
    return given.holds<item::Item>() ? *given.to<item::Item>() : fromValue<item::Item>(given);
}

static std::vector<item::Item> itemsOf(const Value& given) {
    if (given.holds<std::vector<item::Item>>()) return *given.to<std::vector<item::Item>>();
    std::vector<item::Item> items;
    for (const Value& one : given.items()) items.push_back(itemOf(one));
    return items;
}

item::Item wornItem(int64_t id, const Value& ownersItems) {
    if (id <= 0) return {};
    if (!ownersItems) return orEmpty(ItemCache->getItemInfo(id).get());
    for (const item::Item& item : itemsOf(ownersItems))
        if (item.id == id) return item;
    return {};
}

Value bagEntry(const ItemPtr& stack) {
    return Value{{"configid", stack->configid}, {"count", stack->count}, {"data", stack}, {"showUse", true}}.offered();
}
