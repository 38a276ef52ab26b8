#include "frame/under_finger.h"

#include <algorithm>
#include <cmath>
#include <utility>

static bool isSame(const std::weak_ptr<char>& screen, const std::weak_ptr<char>& other) {
    return !screen.owner_before(other) && !other.owner_before(screen);
}
static bool isSame(const UnderFinger::Widget& one, const UnderFinger::Widget& other) {
    return one.names == other.names && isSame(one.screen, other.screen);
}
static bool isNear(Point finger, Point place) {
    constexpr float REACH = 60;  // a thumb that taps on strays by some millimetres
    return std::hypot(finger.x - place.x, finger.y - place.y) < REACH;
}
void UnderFinger::look(double now) {
    constexpr double COMES = .2;  // a window, to its place
    if (_place.x == NOWHERE.x) return;
    for (Tapped& one : _run)
        if (const size_t names = _at(one.place).names; std::exchange(one.says, names) != names) one.changed = now;
    const Widget there = _at(_place);
    const bool sameScreen = isSame(there.screen, _there.screen);
    if (!sameScreen || (there.names != _there.names && now - _since >= COMES)) _since = now;
    _there = there;
}
void UnderFinger::moved(Point finger) {
    if (!isNear(finger, _place)) _place = _before.place = NOWHERE;
}

static constexpr double PAUSE = .75;  // from tap to tap: whoever taps on sooner hasn't looked
static constexpr double LONG = 1;     // he has seen that something is there; thrice as long: what it is
static constexpr double BEFORE = -1;  // known before he tapped on
bool UnderFinger::isBack(Point finger) const { return _closed && isNear(finger, _before.place); }
bool UnderFinger::tapsOn(Point finger, double now) const {
    constexpr double HASTE = .4;
    return now - _last < HASTE && (isNear(finger, _place) || isBack(finger));
}
bool UnderFinger::isNew(Point finger) const { return isNear(finger, _place) && _since >= _looked; }
UnderFinger::Tapped& UnderFinger::tapped(const Widget& there, Point finger, double now) {
    double known = BEFORE;
    for (Tapped& one : _run) {
        const bool near = isNear(finger, one.place), sameNames = one.widget.names == there.names;
        const bool samePage = isSame(one.widget.screen, there.screen);
        if (one.covered && !samePage) continue;
        if (near && sameNames) {
            if (!samePage) one.price.reset();  // a window like the one before
            one.place = finger;
            one.widget = there;
            return one;
        }
        // The row that he has tapped says by now what this one says: both have changed since.
        const bool changed = samePage && !sameNames && isSame(_at(one.place), there);
        if (near || changed) known = isNear(finger, _place) ? _since : now;
    }
    return _run.emplace_back(Tapped{finger, there, known, {}, false, there.names, known});
}
bool UnderFinger::isMeant(const Widget& there, Point finger, double now) const {
    const bool near = isNear(finger, _place), samePage = isSame(there.screen, _before.widget.screen);
    const bool leaves = there.closes && !there.ofWindow;  // a result or a page
    const double seen = now - _since, open = now - there.opened;
    if (near && _closed && there.closes) return true;
    if (near && there.stops && seen >= READ) return true;  // he pays until he is heard

    const bool hasOpenedIt = !near && !there.ofWindow && there.opened - _last < SEEN;
    if (!hasOpenedIt && (near ? seen : open) < SEEN) return false;
    if (near && !leaves && std::max(open, seen) < READ) return false;
    // A result closes wherever he taps, so also by a tap for what a late answer has just covered with it.
    const auto isResult = [&] {
        const Widget corner = _at({1, 1});
        return leaves && corner.closes && isSame(corner.screen, there.screen);
    };
    const bool expected = !near && there.opened - _last < (_closed ? LONG : SEEN);  // or one of several
    if (!expected && open < READ && isResult()) return false;
    if (isBack(finger) && there.names != _before.widget.names && seen < (samePage ? LONG : SEEN)) return false;

    if (isNew(finger) && seen < 3 * LONG && !isSame(there, _before.widget)) {
        const bool hasOpened = there.opened >= _looked;                  // else it was uncovered, or has changed
        const bool instead = samePage && isNear(finger, _before.place);  // of what he tapped
        const double strange = _closed ? READ : LONG;                    // a page to which he goes back he knows
        if (hasOpened && (there.ofWindow || (!leaves && open < strange))) return false;
        // Where his answer has closed a window, the way out of the page below is not meant, either.
        if (!hasOpened && (there.closes ? !samePage : there.ofWindow || instead)) return false;
    }
    if (!tapsOn(finger, now)) return true;
    if (there.ofWindow) return there.opened < _began && (!near || _since < _began);
    return there.opened < _began || open >= LONG;
}
void UnderFinger::rest(const Widget& there, double now) {
    _lost = 0;
    _closes = false;
    const auto isSeen = [&](const Tapped& one) {
        return one.widget.screen.expired() || (isSame(one.widget.screen, there.screen) && now - one.changed >= READ);
    };
    _run.erase(std::remove_if(_run.begin(), _run.end(), isSeen), _run.end());
    for (Tapped& one : _run) one.covered = true;
}
bool UnderFinger::takesTap(Point finger, double now) {
    look(now);
    const Widget there = _at(finger);
    const bool near = isNear(finger, _place), on = tapsOn(finger, now);
    if (!on) _began = now;
    const double rested = now - std::exchange(_touched, now);
    const bool pauses = rested >= PAUSE && (now - _since >= READ || rested >= 3 * LONG);  // with what lies there now
    if (pauses) rest(there, now);
    if (!near || pauses) _looked = now;
    const bool meant = isMeant(there, finger, now);
    const Tapped& here = tapped(there, finger, now);
    // One like that which he has tapped, as when he draws again, is new only if he is tapping something away.
    const double known = isNew(finger) && _closes ? std::max(_since, here.known) : here.known;
    _hasty = on || now - there.opened < SEEN || (near && now - _since < READ) || now - known < LONG;
    _blind = _hasty || known != BEFORE;
    _taps = near && on ? _taps + 1 : 1;
    if (near || on || meant) _last = now;
    if (!meant) return false;
    if (!near) _since = now - READ;
    _place = finger;
    _there = there;
    _closed = there.closes;
    _closes |= _closed;
    if (!_closed) _before = here;
    return true;
}
bool UnderFinger::endsTap(double now) {
    look(now);
    if (_since < _last) return true;
    _hasty = _blind = true;
    return _there.opened < _last;
}
bool UnderFinger::knowsPrice(int64_t diamonds, double now) {
    std::optional<int64_t>& paid = tapped(_there, _place, now).price;
    if (_blind || (diamonds && diamonds != paid.value_or(diamonds))) return false;
    paid = diamonds;
    return true;
}
void UnderFinger::spendsNoDiamonds(double now) { _cheap = {_there, _place, now, 0}; }
bool UnderFinger::beginsToSpend(double now) {
    constexpr double KNOWS = 8;  // the last free one is answered after seconds, and he may look elsewhere meanwhile
    if (!isNear(_place, _cheap.place) || !isSame(_there.screen, _cheap.there.screen)) return false;
    if (!_cheap.told && now - _cheap.taken < KNOWS) _cheap.told = now;
    return _cheap.told && now - _cheap.told < LONG;
}
bool UnderFinger::isLost() {
    constexpr int MANY = 2;
    return ++_lost % MANY == 0;
}
bool UnderFinger::isCalm(Point finger, double now) const {
    UnderFinger next = *this;
    return next.takesTap(finger, now) && !next._blind;
}
