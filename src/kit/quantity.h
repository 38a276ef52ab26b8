#pragma once
#include "kit/quantity_slider.h"

// Lets the player choose a number. It sets up these widgets of the layout, by role: "minus", "plus", "least", "most",
// "number" with a "field" to type in, and the slider of some editions. Buttons that would change nothing are grey.
//     Quantity amount{nodes, [this] { drawPrice(); }};      amount.range(1, most);
class Quantity {
public:
    Quantity(Node& screen, Fn changed);

    void range(int64_t least, int64_t most);   // a number in this range stays; at first it is `least`
    void upTo(std::function<int64_t()> most);  // from 1 to most(), or 0 if that is 0; updates itself
    void set(int64_t);
    int64_t value() const { return _value; }

    // Toasts for a typed number that is too low or too high; 0: none. A text that is no number always gets a toast.
    TextId lowToast = 0, highToast = 0;
    bool stepsTell = false;  // "minus" and "plus" show these toasts, too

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
