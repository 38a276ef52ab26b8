#pragma once
#include <cstddef>
#include <memory>

#include "platform/words.h"

// A tap is meant for what the player saw when he decided on it. Where he has just tapped, something else may lie by
// now: that tap, or an answer, has opened a window, closed one or moved a button. So whatever is new under the finger
// takes no taps until it could be seen.
class UnderFinger {
public:
    static constexpr double SEEN = .35;  // seconds until the player knows what lies there

    struct Widget {
        std::weak_ptr<char> screen;  // ends with it
        size_t names = 0;            // of it and what is around it: one that is drawn anew is the same
        bool closes = false;         // a tap there closes the screen
        bool operator==(const Widget&) const;
    };
    explicit UnderFinger(std::function<Widget(Point)> at) : _at(std::move(at)) {}
    void look(double now);                    // once a frame, when everything has its place
    bool isSeen(Point finger, double now);    // what lies there now
    bool takesTap(Point finger, double now);  // asked when a touch begins
    void moved(Point finger);                 // what is dragged lies elsewhere
    // How the last tap came after the touch before it, there:
    bool isSecond() const { return _pause < .25; }  // of a double tap
    bool isHasty() const { return _pause < SEEN; }  // by somebody who taps on without looking

private:
    static constexpr Point NOWHERE{-1000, -1000};
    const std::function<Widget(Point)> _at;
    Point _place = NOWHERE;        // of the last tap
    Widget _there;                 // lies there now
    double _since = 0, _last = 0;  // since when; when the last touch came
    double _pause = SEEN;          // before the last tap
    bool _closed = false;          // by it

    bool isNear(Point finger) const;
};
