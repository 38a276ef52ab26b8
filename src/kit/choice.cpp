#include "kit/choice.h"

#include <algorithm>

#include "platform/widgets/stage.h"

void onHold(Node& widget, double seconds, Fn tap, Fn hold) {
    constexpr int TIMER = 0x401D;
    widget.onTap(std::move(tap)).onTouch([&widget, seconds, hold = std::move(hold)](const Touch& touch) {
        if (touch.phase == Touch::Moved && touch.distance() < 20) return;
        widget.stop(TIMER);
        if (touch.phase != Touch::Began) return;
        const auto held = [hold] {
            Stage::current()->noTap();
            hold();
        };
        widget.after(seconds, held, TIMER);
    });
}

void Choice::add(Node& widget, int64_t value, Fn held) {
    const auto cell = std::make_shared<Cell>(Cell{widget, value});
    const Fn tap = [this, cell] { tapped(cell->value); };
    if (widget.kind == Node::Kind::CheckBox)
        widget.onChecked([tap](bool) { tap(); });
    else if (held)
        onHold(widget.setTouchable(true), 1, tap, std::move(held));
    else
        widget.setTouchable(true).onTap(tap);
    const auto gone = [&widget](const std::weak_ptr<Cell>& known) {
        return known.expired() || &known.lock()->widget == &widget;
    };
    _cells.erase(std::remove_if(_cells.begin(), _cells.end(), gone), _cells.end());
    _cells.push_back(cell);
    mark(*cell);
}

void Choice::choose(int64_t value) {
    _value = value;
    for (const std::weak_ptr<Cell>& known : _cells)
        if (const auto cell = known.lock()) mark(*cell);
}

void Choice::mark(const Cell& cell) const {
    const bool chosen = _value && cell.value == _value;
    if (cell.widget.kind == Node::Kind::CheckBox) cell.widget.setChecked(chosen);
    if (Node* mark = cell.widget.role("mark")) mark->setVisible(chosen);
}

void Choice::tapped(int64_t value) {
    if (may && !may(value)) return choose(_value);  // a check box has ticked itself
    choose(_clears && value == _value ? 0 : value);
    if (_changed) _changed();
}
