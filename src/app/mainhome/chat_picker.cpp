#include "app/mainhome/chat_picker.h"

#include "app/mainhome/chat_row.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/icon.h"
#include "kit/popups.h"

constexpr int SLIDING = 1;
constexpr float FULL_HEIGHT = 330;

ChatPicker::ChatPicker(Node& window, Node& input)
    : _window(window),
      _panel(window["Panel_images"]),
      _input(input),
      _tabs(window["Panel_image_tabs"], [this](int64_t tab) { initImages(tab); }) {
    window["Button_look"].setVisible(!g_is_ios_check).onTap([this] { showChatImgs(); });
    window["Button_retracted"].onTap([this] { retracted(); });
}

void ChatPicker::showChatImgs() {
    if (!_panel.visible()) _panel.setSize(-1, 0).setVisible(true);
    _tabs.select(Faces);
    slide(true);
}

void ChatPicker::retracted() { slide(false); }

void ChatPicker::lower() {
    _panel.stop(SLIDING);
    _panel.setVisible(false);
}

void ChatPicker::slide(bool in) {
    const float from = _panel.arrangement().height, to = in ? FULL_HEIGHT : 0;
    const Action move = during(.2, [this, from, to](float part) { _panel.setSize(-1, from + (to - from) * part); });
    _panel.stop(SLIDING);
    _panel.run(sequence({eased(move, Ease::Out), call([this, in] { _panel.setVisible(in); })}), SLIDING);
}

std::vector<ItemPtr> ChatPicker::offered(int64_t tab) {
    const int64_t kind = tab == Equipment ? BT_EQUIP : tab == Items ? BT_LISTED : BT_RUNE;
    std::vector<ItemPtr> items;
    std::set<int64_t> listed;
    for (const ItemPtr& item : ItemCache->itemInfo) {
        const auto row = g_tab<TAB_Item>(item->configid);
        if (row->ButtonType != kind || (tab == Items && (item->heroid || row->ItemType == IT_DISPLAY))) continue;
        items.push_back(item);
        listed.insert(item->configid);
    }
    if (tab == Equipment)
        for (const HeroPtr& hero : HeroCache->heroInfo)
            for (const int64_t worn : hero->equip_hole)
                if (worn && listed.insert(worn).second)
                    items.push_back(std::make_shared<item::Item>(item::Item{.configid = worn}));
    const auto better = g_sort_table_max(&TAB_Item::Quality, &TAB_Item::Sequence);
    std::stable_sort(items.begin(), items.end(), [&better](const ItemPtr& a, const ItemPtr& b) {
        return better(*g_tab<TAB_Item>(a->configid), *g_tab<TAB_Item>(b->configid));
    });
    return items;
}

void ChatPicker::initImages(int64_t tab) {
    Node &faces = _window["ListView_face"], &things = _window["ListView_item"];
    faces.setVisible(tab == Faces);
    things.setVisible(tab != Faces);
    if (tab == Faces)
        return faces.fillCells(FACE_COUNT, [this](Node& cell, int index) {
            cell["Image_face"].setPicture(facePicture(index + 1));
            cell.onTap([this, index] { pick(index + 1, nullptr); });
        });
    things.fill(offered(tab), [this, tab](Node& cell, const ItemPtr& item) {
        showIcon(cell, itemIcon(item->configid));
        cell.onTap([this, tab, item] {
            pick(item->configid, tab == Runes ? item : nullptr);
            openSharedItem(item->configid, tab == Runes ? item : nullptr);
        });
    });
    things.scrollTo(0);
}

void ChatPicker::pick(int64_t code, const ItemPtr& rune) {
    _input.setText(chatCode(code));
    _rune = rune;
}

std::string ChatPicker::takeRune() {
    const ItemPtr rune = std::exchange(_rune, nullptr);
    if (!rune || _input.text().find(chatCode(rune->configid)) == std::string::npos) return "";
    return tableToStr(toValue(*rune).with("_type", int64_t(BT_RUNE)));
}
