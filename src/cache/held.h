#pragma once
#include <cstdint>

int64_t heldOf(int64_t item);  // ItemCache->getItemCount, and also the currencies of activities
