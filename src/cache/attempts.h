#pragma once
#include <cstdint>

#include "tables/common.h"

// The day's attempts at a mode, and what more of them cost in diamonds.
struct Attempts {
    static constexpr int64_t CURRENCY = DIAMONDS;
    int64_t left = 0, buyable = 0;        // without paying; purchases that are still open today
    int64_t priceStep = 0, priceRow = 0;  // the next price in that row of TAB_PurchaseTimes: mostly the purchases made

    int64_t price(int64_t count = 1) const;  // of the next ones together
};
