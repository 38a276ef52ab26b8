#include "frame/under_finger.h"

#include <cmath>
#include <utility>

bool UnderFinger::Widget::operator==(const Widget& other) const {
    return names == other.names && !screen.owner_before(other.screen) && !other.screen.owner_before(screen);
}
bool UnderFinger::isNear(Point finger) const {
    constexpr float REACH = 30;
    return std::hypot(finger.x - _place.x, finger.y - _place.y) < REACH;
}
void UnderFinger::look(double now) {
    const Widget there = _at(_place);
    if (!(there == _there)) _since = now;
    _there = there;
}
void UnderFinger::moved(Point finger) {
    if (!isNear(finger)) _place = NOWHERE;
}
bool UnderFinger::isSeen(Point finger, double now) {
    constexpr double NEXT = .15;  // whoever taps one screen after the other away has seen what comes
    if (!isNear(finger)) return true;
    look(now);
    return now - _since >= (_closed && _there.closes ? NEXT : SEEN);
}
bool UnderFinger::takesTap(Point finger, double now) {
    const double pause = now - std::exchange(_last, now);
    const bool near = isNear(finger);
    if (!isSeen(finger, now)) return false;
    if (!near) _since = now - SEEN;
    _pause = near ? pause : SEEN;
    _place = finger;
    _there = _at(finger);
    _closed = _there.closes;
    return true;
}
