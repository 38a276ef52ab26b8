#include "frame/under_finger.h"

#include <cmath>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}
static bool isSame(const UnderFinger::Widget& one, const UnderFinger::Widget& other) {
    return one.names == other.names && isSame(one.screen, other.screen);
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
bool UnderFinger::isBack(Point finger) const { return _closed && isNear(finger, _before); }
bool UnderFinger::tapsOn(Point finger, double now) const {
    constexpr double HASTE = .4;
    return now - _last < HASTE && (isNear(finger, _place) || isBack(finger));
}
bool UnderFinger::isNew(Point finger) const { return isNear(finger, _place) && _since >= _looked; }

static constexpr double READ = .65;  // seconds until he knows what it says, or what it costs
bool UnderFinger::isCalm(Point finger, double now) {
    look(now);
    const double since = isNear(finger, _place) ? _since + READ - SEEN : _at(finger).opened;
    return !tapsOn(finger, now) && now - since >= SEEN && (!isNew(finger) || now - _last >= READ);
}
bool UnderFinger::isMeant(const Widget& there, Point finger, double now) const {
    constexpr double LONG = 1;  // nobody taps on for so long without looking
    const bool near = isNear(finger, _place), moved = isBack(finger) && there.names != _tapped.names;
    if (near && _closed && there.closes) return true;
    const bool hasOpenedIt = !near && !there.ofWindow && there.opened - _last < SEEN;
    if (!hasOpenedIt && now - (near ? _since : there.opened) < SEEN) return false;
    if (moved && now - _since < SEEN) return false;
    if (near && there.closes && there.ofWindow && now - there.opened < READ) return false;
    if (isNew(finger) && !isSame(there, _tapped)) {
        const bool wasThere = there.opened < _looked;  // below a window, or as another row
        if (there.closes ? wasThere && !isSame(there.screen, _tapped.screen)
                         : there.ofWindow || (wasThere && there.inRow))
            return false;
    }
    if (!tapsOn(finger, now)) return true;
    if (there.ofWindow) return there.opened < _began && (!near || _since < _began);
    return there.opened < _began || now - there.opened >= LONG;
}
bool UnderFinger::takesTap(Point finger, double now) {
    look(now);
    const Widget there = _at(finger);
    const bool near = isNear(finger, _place), on = tapsOn(finger, now);
    if (!on) _began = now;
    if (!near || now - _last >= READ) _looked = now;
    const bool meant = isMeant(there, finger, now);
    _hasty = on || now - there.opened < SEEN || isNew(finger) || (near && now - _since < READ);
    _taps = near && on ? _taps + 1 : 1;
    if (near || on || meant) _last = now;  // one elsewhere that is refused has opened nothing
    if (!meant) return false;
    if (!near) _since = now - SEEN;
    _place = finger;
    _there = there;
    _closed = there.closes;
    if (!_closed) {
        _before = finger;
        _tapped = there;
    }
    return true;
}
