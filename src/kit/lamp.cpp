#include "kit/lamp.h"

#include <algorithm>
#include <utility>

static constexpr int RUNNING = 1002;  // the tag of its action

// The first steps and the last five are slow; those between them get faster and faster.
static double delayOf(int step, int end) {
    constexpr double SLOW = .3, FASTEST = .01;
    if (step <= 2 || step >= end - 5) return SLOW;
    return std::max(.04 * (end - step) / end, FASTEST);
}

LampRun::LampRun(Node& owner, int turns, std::function<void(int)> light)
    : _owner(owner), _turns(turns), _light(std::move(light)) {}

void LampRun::run(int64_t from, int64_t target, int cells, Fn done) {
    finish();
    cells = std::max(cells, 1);
    const int start = int(std::clamp<int64_t>(from, 1, cells));
    _target = int(std::clamp<int64_t>(target, 1, cells));
    _done = std::move(done);
    _running = true;
    _light(start);

    const int end = _target + cells * _turns;
    std::vector<Action> steps;
    for (int step = start + 1; step < end; step++) {
        steps.push_back(wait(delayOf(step, end)));
        steps.push_back(call([this, cell = step % cells + 1] { _light(cell); }));
    }
    steps.push_back(wait(.5));
    steps.push_back(call([this] { finish(); }));
    _owner.run(sequence(std::move(steps)), RUNNING);
}

void LampRun::finish() {
    if (!std::exchange(_running, false)) return;
    _owner.stop(RUNNING);
    _light(_target);
    if (const Fn done = std::exchange(_done, nullptr)) done();
}
