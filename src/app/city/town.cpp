#include "app/city/town.h"

#include <algorithm>
#include <cmath>

#include "tables/city.h"

static Layers numbers(const List& list) {
    Layers all{};
    for (size_t i = 0; i < all.size(); i++) all[i] = list[i].real();
    return all;
}

// On a screen wider than the town `least` is above `most`. Then the result is `least`.
static double between(double x, double least, double most) { return std::max(least, std::min(x, most)); }

Town::Town(const TAB_CityMove& row)
    : _most(numbers(row.u_MoveXMax)), _least(numbers(row.u_MoveXMin)), _speed(numbers(row.u_MoveSpeedParm)) {}

Layers Town::middle() const {
    Layers all{};
    for (size_t i = 0; i < all.size(); i++) all[i] = (_most[i] + _least[i]) / 2;
    return all;
}

Layers Town::moved(const Layers& at, double finger) const {
    Layers by{};
    for (size_t i = 0; i < by.size(); i++)
        by[i] = finger = between(at[i] + finger * _speed[i], _least[i], _most[i]) - at[i];
    return by;
}

bool Town::ends(const Layers& at, double finger) const {
    for (size_t i = 0; i < at.size(); i++)
        if (finger > 0 ? at[i] >= _most[i] : at[i] <= _least[i]) return true;
    return false;
}

Layers Town::within(Layers at) const {
    for (size_t i = 0; i < at.size(); i++) at[i] = between(at[i], _least[i], _most[i]);
    return at;
}

// The speeds change with the distances, so that all layers still reach the end of the town together.
void Town::widen(double by) {
    double former = 0;  // how much of its distance the layer before has left
    for (size_t i = 0; i < _least.size(); i++) {
        const double distance = std::max(_most[i] - _least[i], 1.), left = std::max(distance - by, 1.) / distance;
        _least[i] += by;
        if (i > 0) _speed[i] *= left / former;
        former = left;
    }
}

void TownDrag::pressed(double x) {
    _last = x;
    _step = 0;
    _dragging = _bounced = false;
}

TownDrag::Move TownDrag::moved(const Layers& at, double x) {
    const double by = x - _last;
    if ((!_dragging && std::abs(by) < DEAD) || by == 0) return {};
    _dragging = true;
    _last = x;
    if (_bounced) return {};
    _bounced = _town.ends(at, by);
    if (_bounced) return {_town.moved(at, by < 0 ? PUSH : -PUSH), true};
    const Move move{_town.moved(at, by), false};
    _step = move.by[5];
    return move;
}

TownDrag::Move TownDrag::released(const Layers& at) {
    const double by = _step > 0 ? PUSH : _step < 0 ? -PUSH : 0;
    if (by == 0 || _town.ends(at, by)) return {};
    return {_town.moved(at, by), true};
}
