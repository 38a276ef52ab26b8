#pragma once
#include <cstdint>

#include "tables/common.h"

// Today's attempts at a mode, and the price of more attempts in diamonds.
struct Attempts {
    static constexpr int64_t CURRENCY = DIAMONDS;
    int64_t left = 0, buyable = 0;        // attempts left, and how many more can be bought today
    int64_t priceStep = 0, priceRow = 0;  // the next price: step (mostly purchases so far) and row in TAB_PurchaseTimes

    int64_t price(int64_t count = 1) const;  // of the next `count` together
};
