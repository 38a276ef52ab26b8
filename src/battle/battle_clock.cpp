#include "battle/battle_clock.h"

#include <algorithm>

void BattleClock::in(double seconds, Fn what) {
    _due.push_back({_now + std::max(seconds, 0.), _order++, std::move(what)});
    std::push_heap(_due.begin(), _due.end());
}

void BattleClock::forward(double seconds) {
    const double until = _now + std::max(seconds, 0.);
    while (!_due.empty() && _due.front().at <= until) {
        std::pop_heap(_due.begin(), _due.end());
        const Due due = std::move(_due.back());
        _due.pop_back();
        _now = std::max(_now, due.at);
        due.what();
    }
    _now = until;
}
