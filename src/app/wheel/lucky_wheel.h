#pragma once
#include "tables/table.h"

// A spin of the lucky wheel in its ordinary (1) or its high mode (2).
struct Spin {
    enum Kind : int64_t { Single = 1, Multi };
    int64_t mode = 1, kind = Single;

    int64_t draws() const;
    int64_t item() const;  // with which it is paid
    int64_t cost() const;
};

// What the result popup calls in the wheel.
struct LuckyWheel {
    virtual ~LuckyWheel() = default;
    virtual void spin(const Spin&) = 0;  // does nothing while the wheel is busy
};
