#pragma once
#include <array>

struct TAB_CityMove;

// How the town's six layers move: each at its own rate, and none beyond its bounds. When a bound stops one layer, the
// layers behind it move less, too, so that they stay in step.
using Layers = std::array<double, 6>;

class Town {
public:
    explicit Town(const TAB_CityMove&);
    Layers middle() const;
    Layers moved(const Layers& at, double finger) const;  // by how much each layer moves
    bool ends(const Layers& at, double finger) const;     // some layer can't follow the finger any further
    Layers within(Layers) const;                          // the nearest places inside the bounds
    void widen(double by);                                // the screen shows so much more of each layer

private:
    Layers _most, _least, _speed;
};

// A finger that drags the town. `moved` and `released` return how the layers have to move.
class TownDrag {
public:
    static constexpr double DEAD = 10, PUSH = 30;
    explicit TownDrag(const Town& town) : _town(town) {}

    struct Move {
        Layers by{};
        bool glides = false;  // smoothly, else at once
    };

    void pressed(double x);
    Move moved(const Layers& at, double x);
    Move released(const Layers& at);

private:
    const Town& _town;
    double _last = 0, _step = 0;
    bool _dragging = false, _bounced = false;
};
