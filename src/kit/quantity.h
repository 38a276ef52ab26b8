#pragma once
#include "kit/quantity_slider.h"

// How many the player wants. Works the widgets that the layout has for it, by role: "minus", "plus", "least", "most",
// the "number" with its "field" to type in, and the slider of some editions. Buttons that would change nothing are
// grey.
//     Quantity amount{nodes, [this] { drawPrice(); }};      amount.range(1, most);
class Quantity {
public:
    Quantity(Node& screen, Fn changed);

    void range(int64_t least, int64_t most);   // the number stays where it can; the first call begins with the least
    void upTo(std::function<int64_t()> most);  // from 1, or 0 while there is none; follows what it is counted from
    void set(int64_t);
    int64_t value() const { return _value; }

    // Toasts when the player types fewer or more than there are, 0 for none; what is no number always has one.
    TextId lowToast = 0, highToast = 0;
    bool stepsTell = false;  // the buttons give the same toasts

private:
    Node& _screen;
    const Fn _changed;
    int64_t _value = 0, _least = 0, _most = 0;

    QuantitySlider _slider;
    void want(int64_t, bool tells);
    void typed(const std::string&);
    void draw();
    void on(const char* role, Fn tapped);
};
