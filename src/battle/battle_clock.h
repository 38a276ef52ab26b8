#pragma once
#include <cstdint>
#include <vector>

#include "platform/words.h"

// The time of one battle. Whatever decides when something happens stands here, in the order of time, and ends with it.
class BattleClock {
public:
    double now() const { return _now; }
    void in(double seconds, Fn);  // things due at the same time happen in the order in which they were put here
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
