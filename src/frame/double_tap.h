#pragma once
#include <memory>
#include <optional>

#include "platform/words.h"

// The second tap of a double tap is meant for what the first one met: neither for the window that the first has opened,
// nor for what lies below the one that it has closed.
class DoubleTap {
public:
    static constexpr double LENGTH = .35;  // seconds between the two at most

    struct Met {                                    // under the finger
        std::optional<std::weak_ptr<char>> window;  // ends with it
        bool closes = false;                        // a tap there closes the window
    };
    bool passes(Point at, double now, const Met&);  // asked when a touch begins
    bool isSecond() const { return _second; }       // the last touch that has passed
    void windowOpened() { _opened = true; }

private:
    Point _at;
    double _when = -1, _first = -1;
    Met _met;
    bool _opened = false, _second = false;
};
