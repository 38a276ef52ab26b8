#include "frame/double_tap.h"

#include <cmath>

bool DoubleTap::passes(Point at, double now, const Met& met) {
    constexpr double HASTE = .15;  // whoever taps one window after the other away has less to wait
    constexpr float REACH = 30;
    const bool near = std::hypot(at.x - _at.x, at.y - _at.y) < REACH;
    const bool slidAway = met.closes && !_met.closes;  // the window has grown smaller
    const bool changed = _opened || slidAway || (_met.window && _met.window->expired());
    if (near && changed && now - _when < (met.closes && _met.closes ? HASTE : LENGTH)) return false;
    _second = near && now - _first < LENGTH;
    if (!_second) _first = now;
    _at = at;
    _when = now;
    _met = met;
    _opened = false;
    return true;
}
