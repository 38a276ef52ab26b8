#pragma once
#include "platform/widgets/node.h"

// One of several: a tap on a cell moves the mark to it. The mark is the cell's widget of role "mark", or the tick of a
// cell that is a CheckBox. Cells of a list are added whenever they are drawn; the choice outlasts them.
//     Choice cards{[this] { drawUI(); }};
//     list.fill(ids, [this](Node& cell, int64_t id) { cards.add(cell, id); });
class Choice {
public:
    // `changed` runs after each tap that counts. With `clears` a tap on the chosen cell leaves nothing chosen.
    explicit Choice(Fn changed = nullptr, bool clears = false) : _changed(std::move(changed)), _clears(clears) {}

    std::function<bool(int64_t value)> may;  // asked at a tap; it says why not

    // Takes the cell's tap. With `held`, a press of `seconds` runs that instead of choosing.
    void add(Node& cell, int64_t value, Fn held = nullptr, double seconds = 1);
    void choose(int64_t value);               // without `changed`
    int64_t value() const { return _value; }  // 0: none

private:
    struct Cell {
        Node& widget;
        int64_t value;
    };
    const Fn _changed;
    const bool _clears;
    int64_t _value = 0;
    std::vector<std::weak_ptr<Cell>> _cells;  // each ends with its widget's handler
    void mark(const Cell&) const;
    void tapped(int64_t value);
};

// A short press taps; one that lasts `seconds` runs `hold` at that moment and taps nothing.
void onHold(Node&, double seconds, Fn tap, Fn hold);
