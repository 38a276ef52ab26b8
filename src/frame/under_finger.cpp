#include "frame/under_finger.h"

#include <algorithm>
#include <cmath>
#include <utility>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}
bool UnderFinger::Widget::operator==(const Widget& other) const {
    return names == other.names && isSame(screen, other.screen);
}
bool UnderFinger::isNear(Point finger) const {
    constexpr float REACH = 30;
    return std::hypot(finger.x - _place.x, finger.y - _place.y) < REACH;
}
void UnderFinger::look(double now) {
    const Widget there = _at(_place);
    const bool isNew = now - _since < SEEN && isSame(there.screen, _there.screen);  // it still moves into its place
    if (!isNew && !(there == _there)) _since = now;
    _there = there;
}
void UnderFinger::moved(Point finger) {
    if (!isNear(finger)) _place = NOWHERE;
}
bool UnderFinger::isSeen(Point finger, double now) {
    constexpr double NEXT = .15;   // whoever taps one screen after the other away has seen what comes
    constexpr double DRAWN = .05;  // both count from tap to tap: what the last one has changed came some frames later
    if (!isNear(finger)) return true;
    look(now);
    return now - _since + DRAWN >= (_closed && _there.closes ? NEXT : SEEN);
}
bool UnderFinger::takesTap(Point finger, double now) {
    const double pause = now - std::exchange(_last, now);
    const bool near = isNear(finger);
    if (!isSeen(finger, now)) return false;
    if (!near) _since = now - SEEN;
    const bool tapsOn = _pause < SEEN;  // and means each tap: only the second is that of a double tap
    _pause = !near ? SEEN : tapsOn ? std::max(pause, .25) : pause;
    _place = finger;
    _there = _at(finger);
    _closed = _there.closes;
    return true;
}
