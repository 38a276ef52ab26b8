#pragma once
#include <cstdint>

int64_t heldOf(int64_t item);  // bag, balances, heroes and the currencies of activities
