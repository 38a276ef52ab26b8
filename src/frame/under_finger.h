#pragma once
#include <cstddef>
#include <functional>
#include <memory>

#include "platform/words.h"

// Decides whether a tap is meant for the widget under the finger. Since the player aimed, his last tap or an answer may
// have opened a window there, closed one, moved a button or put a price on it. So a widget takes taps only once it has
// been there for a moment.
//
// If the player keeps tapping in one place, a widget that has appeared there since his last pause doesn't pay. In a new
// window it takes no taps at all, unless it closes the window. A button that he has tapped there before isn't new.
class UnderFinger {
public:
    static constexpr double SEEN = .3;  // seconds until the player has noticed a change

    struct Widget {
        std::weak_ptr<char> screen;  // expires with the screen
        size_t says = 0;             // hash of its name, words and pictures: stays the same when it is drawn anew
        bool closes = false;         // a tap there closes the screen
        bool answers = false;        // a button of a window that does something else
        double opened = -1;          // when the screen was opened or shown again
    };

    explicit UnderFinger(std::function<Widget(Point)> at) : _at(std::move(at)) {}
    void look(double now);                    // call it once a frame, after the layout
    bool takesTap(Point finger, double now);  // call it when a touch begins
    void moved(Point finger);                 // call it when the touch moves: a drag moves the widgets
    // About the last touch:
    bool isSecond() const { return _taps == 2; }  // of a double tap
    bool isHasty() const { return _taps > 1; }    // too soon to have seen the last tap's effect
    bool isBlind() const { return _blind; }       // hasty, or too soon to have read the widget
    bool needsPause() const { return _there.answers && _there.opened >= _paused; }  // the window there is too new
    bool isCalm(Point finger, double now) const;  // for tests: a tap there would be taken now, and not be blind

private:
    static constexpr Point NOWHERE{-1000, -1000};
    const std::function<Widget(Point)> _at;
    Point _place = NOWHERE;  // of the last touch
    Widget _there;           // the widget at `_place`
    double _appeared = 0;    // when `_there` appeared
    double _last = -1;       // when the last touch came
    double _paused = 0;      // when the player last touched there after a pause
    bool _closed = false;    // the last tap closed a screen
    size_t _tapped = 0;      // `says` of the last widget that was tapped there, without blind and closing taps
    bool _blind = false;
    int _taps = 0;  // touches there in quick succession
};
