#pragma once
#include <cstdint>
#include <vector>

#include "platform/words.h"

// The clock of one battle. All callbacks that decide when something happens in the battle are scheduled here.
class BattleClock {
public:
    double now() const { return _now; }
    void in(double seconds, Fn);  // callbacks that are due at the same time run in the order of these calls
    void forward(double seconds);
    void clear() { _due.clear(); }

private:
    struct Due {
        double at;
        uint64_t order;
        Fn what;
        bool operator<(const Due& other) const { return at != other.at ? at > other.at : order > other.order; }
    };

    std::vector<Due> _due;  // a heap, the next one first
    double _now = 0;
    uint64_t _order = 0;
};
