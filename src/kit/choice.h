#pragma once
#include "platform/widgets/node.h"

// Lets the player choose one of several cells. The chosen cell shows its widget of role "mark", or its tick if it is a
// CheckBox. Add a list's cells whenever they are drawn: the choice stays. For several ticks at once use
// kit/selection.h.
//     Choice cards{[this] { drawUI(); }};
//     list.fill(ids, [this](Node& cell, int64_t id) { cards.add(cell, id); });
class Choice {
public:
    // `changed` is called after each choice of the player. With `clears`, a tap on the chosen cell leaves nothing
    // chosen.
    explicit Choice(Fn changed = nullptr, bool clears = false) : _changed(std::move(changed)), _clears(clears) {}

    std::function<bool(int64_t value)> may;  // called before each choice; it tells the player why it refuses

    // Handles the taps on a cell. With `held`, a press that lasts a second calls `held` and doesn't choose.
    void add(Node& cell, int64_t value, Fn held = nullptr);
    void choose(int64_t value);               // without calling `changed`
    int64_t value() const { return _value; }  // 0: nothing is chosen

private:
    struct Cell {
        Node& widget;
        int64_t value;
    };

    const Fn _changed;
    const bool _clears;
    int64_t _value = 0;
    std::vector<std::weak_ptr<Cell>> _cells;  // each expires with its widget's tap handler
    void mark(const Cell&) const;
    void tapped(int64_t value);
};

// A short press calls `tap`. A press that lasts `seconds` calls `hold` as soon as they are over, and not `tap`.
void onHold(Node&, double seconds, Fn tap, Fn hold);
