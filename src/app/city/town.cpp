#include "app/city/town.h"

#include <algorithm>
#include <cmath>

#include "tables/city.h"

static Layers numbers(const List& list) {
    Layers all{};
    for (size_t i = 0; i < all.size(); i++) all[i] = list[i].real();
    return all;
}
Town::Town(const TAB_CityMove& row)
    : most(numbers(row.u_MoveXMax)), least(numbers(row.u_MoveXMin)), speed(numbers(row.u_MoveSpeedParm)) {}
Layers Town::middle() const {
    Layers all{};
    for (size_t i = 0; i < all.size(); i++) all[i] = (most[i] + least[i]) / 2;
    return all;
}
Layers Town::moved(const Layers& at, double finger) const {
    Layers by{};
    for (size_t i = 0; i < by.size(); i++)
        by[i] = finger = std::clamp(at[i] + finger * speed[i], least[i], most[i]) - at[i];
    return by;
}
bool Town::ends(const Layers& at, double finger) const {
    for (size_t i = 0; i < at.size(); i++)
        if (finger > 0 ? at[i] >= most[i] : at[i] <= least[i]) return true;
    return false;
}

void TownDrag::pressed(double x) {
    last = x, step = 0;
    dragging = bounced = false;
}
TownDrag::Move TownDrag::moved(const Layers& at, double x) {
    const double by = x - last;
    if ((!dragging && std::abs(by) < DEAD) || by == 0) return {};
    dragging = true, last = x;
    if (bounced) return {};
    bounced = town.ends(at, by);
    if (bounced) return {town.moved(at, by < 0 ? PUSH : -PUSH), true};
    const Move move{town.moved(at, by), false};
    step = move.by[5];
    return move;
}
TownDrag::Move TownDrag::released(const Layers& at) {
    const double by = step > 0 ? PUSH : step < 0 ? -PUSH : 0;
    if (by == 0 || town.ends(at, by)) return {};
    return {town.moved(at, by), true};
}
