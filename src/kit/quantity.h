#pragma once
#include "platform/node.h"

// How many the player wants. Works the widgets that the layout has for it, by role: "minus", "plus", "least", "most",
// the "number" with its "field" to type in, and a "knob" on a "track" with its "bar". Buttons that would change nothing
// are grey.
//     Quantity amount{nodes, [this] { drawPrice(); }};      amount.range(1, most);
class Quantity {
public:
    Quantity(Node& screen, Fn changed);

    void range(int64_t least, int64_t most);  // the number stays where it can; the first call begins with the least
    void set(int64_t);
    int64_t value() const { return _value; }

    // Toasts when the player wants fewer or more than there are; 0 for none. What is no number always has one.
    int64_t lowToast = 0, highToast = 0;

private:
    Node& _screen;
    const Fn _changed;
    int64_t _value = 0, _least = 0, _most = 0;

    void want(int64_t);  // by the player
    void typed(const std::string&);
    void dragged(const Touch&);
    void draw();
    void on(const char* role, Fn tapped);
};
