#pragma once
#include "platform/widgets/node.h"

// The light of a wheel: it circles the cells, slows down and stops on the one that the server has drawn. Cells count
// from 1; `light` lights one and no other.
//     LampRun lamp{nodes, 4, [this](int cell) { lightCell(cell); }};
//     lamp.run(index, answer.pos, 12, [award = answer.award] { g_award(award); });
//     void onExit() override { lamp.finish(); }
class LampRun {
public:
    LampRun(Node& owner, int turns, std::function<void(int cell)> light);

    // `done` runs half a second after the last step. A run that is still going ends first. A target that is no cell
    // counts as the nearest one.
    void run(int64_t from, int64_t target, int cells, Fn done);
    bool running() const { return _running; }
    void finish();  // at once, with its `done`; nothing while it rests

private:
    Node& _owner;
    const int _turns;
    const std::function<void(int)> _light;
    Fn _done;
    int _target = 1;
    bool _running = false;
};
