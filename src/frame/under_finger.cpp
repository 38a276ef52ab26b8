#include "frame/under_finger.h"

#include <cmath>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}
bool UnderFinger::isNear(Point finger) const {
    constexpr float REACH = 30;
    return std::hypot(finger.x - _place.x, finger.y - _place.y) < REACH;
}
void UnderFinger::look(double now) {
    constexpr double COMES = .2;  // a window, to its place
    if (_place.x == NOWHERE.x) return;
    const Widget there = _at(_place);
    const bool sameScreen = isSame(there.screen, _there.screen);
    if (!sameScreen || (there.names != _there.names && now - _since >= COMES)) _since = now;
    _there = there;
}
void UnderFinger::moved(Point finger) {
    if (!isNear(finger)) _place = NOWHERE;
}
bool UnderFinger::isSeen(Point finger, double now) {
    if (!isNear(finger)) return true;
    look(now);
    const bool known = _closed && _there.closes;  // he taps one screen after the other away
    return known || now - _since >= SEEN;
}
bool UnderFinger::isCalm(Point finger, double now) {
    return isSeen(finger, now) && (!isNear(finger) || now - _last >= HASTE);
}
bool UnderFinger::takesTap(Point finger, double now) {
    constexpr double DOUBLE = .25;
    const bool near = isNear(finger);
    _pause = near ? now - _last : HASTE;
    _taps = _pause < DOUBLE ? _taps + 1 : 1;
    _last = now;
    if (!isSeen(finger, now)) return false;
    if (!near) _since = now - SEEN;
    _place = finger;
    _there = _at(finger);
    _closed = _there.closes;
    return true;
}
