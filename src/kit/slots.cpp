#include "kit/slots.h"

#include "kit/effect.h"
#include "kit/icon.h"

SlotRow::SlotRow(Node& around, const char* prefix, int64_t count, Tap tap) : _tap(std::move(tap)) {
    for (int64_t index = 1; index <= count; index++) _slots.push_back(&around[{prefix, index}]);
}

void SlotRow::draw(int64_t index, Slot shown) {
    Node& slot = (*this)[index].setVisible(shown.state != Slot::Gone);
    const Fn tapped = _tap ? Fn([this, index, state = shown.state] { _tap(index, state); }) : nullptr;
    slot.onTap(tapped);
    if (Node* add = slot.role("add")) add->setVisible(shown.state == Slot::Empty).onTap(tapped);
    if (Node* mask = slot.role("mask")) mask->setVisible(shown.state == Slot::Closed);
    if (Node* reason = slot.role("reason")) reason->setText(shown.reason);
    Node* const holder = slot.role("icon");
    if (!holder) return;
    holder->clear();
    if (!shown.icon) return;
    shown.icon->onTap(nullptr).setTouchable(false);  // the slot handles the taps
    showIcon(*holder, std::move(shown.icon));
}

void SlotRow::played(int64_t index, int64_t effect, std::string_view clip) {
    if (index >= 1 && size_t(index) <= _slots.size()) playEffect((*this)[index], effect, clip);
}
