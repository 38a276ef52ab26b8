#include "frame/under_finger.h"

#include <cmath>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}
static bool isNear(Point finger, Point place) {
    constexpr float REACH = 30;
    return std::hypot(finger.x - place.x, finger.y - place.y) < REACH;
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
    if (!isNear(finger, _place)) _place = _before = NOWHERE;
}
// What a closed window uncovers there, or has come there since, takes no payment before its price could be read.
static constexpr double READ = .6;
bool UnderFinger::isSeen(Point finger, double now) {
    if (!isNear(finger, _place)) return true;
    look(now);
    const bool known = _closed && _there.closes;  // he taps one screen after the other away
    return known || now - _since >= SEEN;
}
bool UnderFinger::isBack(Point finger) const { return _closed && isNear(finger, _before); }
bool UnderFinger::tapsOn(Point finger, double now) const {
    return now - _last < HASTE && (isNear(finger, _place) || isBack(finger));
}
bool UnderFinger::isCalm(Point finger, double now) {
    const bool read = !isNear(finger, _place) || now - _since >= READ;
    return isSeen(finger, now) && read && !tapsOn(finger, now) && now - _at(finger).opened >= SEEN;
}
bool UnderFinger::isKnown(Point finger, const Widget& there, double now) const {
    constexpr double LONG = 1;  // nobody taps on for so long without looking
    const bool back = isBack(finger);
    if (back && there.names != _tapped && now - _since < SEEN) return false;  // a row has moved up
    if (there.answers) return there.opened < _began && (back || _since < _began);
    return there.opened < _began || now - there.opened >= LONG;
}
bool UnderFinger::takesTap(Point finger, double now) {
    const Widget there = _at(finger);
    const bool near = isNear(finger, _place), on = tapsOn(finger, now);
    const bool isNew = now - there.opened < SEEN, isLate = there.opened - _last >= SEEN;
    if (!on) _began = now;
    _hasty = on || isNew || (near && now - _since < READ);
    _taps = near && on ? _taps + 1 : 1;
    _last = now;
    if (!isSeen(finger, now)) return false;
    if (isNew && (there.answers || isLate) && !(there.closes && _closed)) return false;
    if (on && !there.closes && !isKnown(finger, there, now)) return false;
    if (!near) _since = now - SEEN;
    _place = finger;
    _there = there;
    _closed = there.closes;
    if (!_closed) {
        _before = finger;
        _tapped = there.names;
    }
    return true;
}
