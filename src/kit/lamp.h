#pragma once
#include "platform/widgets/node.h"

// Animates a lucky wheel. A light runs around the cells, slows down and stops at the cell that the server has drawn.
// Cells count from 1. `light` must light this cell and no other.
//     LampRun lamp{nodes, 4, [this](int cell) { lightCell(cell); }};
//     lamp.run(index, answer.pos, 12, [award = answer.award] { g_award(award); });
//     void onExit() override { lamp.finish(); }
class LampRun {
public:
    LampRun(Node& owner, int turns, std::function<void(int cell)> light);

    // Calls `done` half a second after the light has stopped. If the last run is still going, that one is finished
    // first. A target out of range becomes the nearest cell.
    void run(int64_t from, int64_t target, int cells, Fn done);
    bool running() const { return _running; }
    void finish();  // ends the run at once and calls its `done`; does nothing if there is none

private:
    Node& _owner;
    const int _turns;
    const std::function<void(int)> _light;
    Fn _done;
    int _target = 1;
    bool _running = false;
};
