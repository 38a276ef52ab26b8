#include "frame/under_finger.h"

#include <cmath>
#include <utility>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}

static bool isNear(Point finger, Point place) {
    constexpr float REACH = 60;  // a thumb never hits exactly the same place
    return std::hypot(finger.x - place.x, finger.y - place.y) < REACH;
}

void UnderFinger::look(double now) {
    constexpr double SETTLES = .2;  // seconds in which a new window still moves
    if (_place.x == NOWHERE.x) return;
    const Widget there = _at(_place);
    if (!isSame(there.screen, _there.screen) || (there.says != _there.says && now - _appeared >= SETTLES))
        _appeared = now;
    _there = there;
}

void UnderFinger::moved(Point finger) {
    if (!isNear(finger, _place)) _place = NOWHERE;
}

bool UnderFinger::takesTap(Point finger, double now) {
    constexpr double HASTE = .4, PAUSE = .6;  // seconds between two taps
    look(now);
    const double pause = now - std::exchange(_last, now);
    const bool tapsOn = isNear(finger, _place);
    _taps = tapsOn && pause < HASTE ? _taps + 1 : 1;
    _place = finger;
    _there = _at(finger);
    if (!tapsOn) {
        _appeared = _there.opened;
        _tapped = 0;
    }
    if (!tapsOn || pause >= PAUSE) _paused = now;

    _blind = isHasty() || (_appeared >= _paused && _there.says != _tapped);
    const bool tapsAway = tapsOn && _closed && _there.closes;  // he closes several screens in a row
    const bool isSeen = now - _appeared >= SEEN && !needsPause();
    if (!tapsAway && !isSeen) return false;
    _closed = _there.closes;
    if (!_closed && !_blind) _tapped = _there.says;
    return true;
}

bool UnderFinger::isCalm(Point finger, double now) const {
    UnderFinger next = *this;
    return next.takesTap(finger, now) && !next.isBlind();
}
