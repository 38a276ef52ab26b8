#pragma once
#include <random>

#include "tables/common.h"

namespace practice {

using Amounts = std::vector<List::Pair>;  // items and currencies, as the tables list them
using ::GOLD, ::DIAMONDS;

Amounts rollDrop(int64_t dropId, std::mt19937_64&);  // draws from a reward list
// Both refuse the request where an amount would be negative or more than anybody can hold.
Amounts times(Amounts, int64_t factor);
Amounts& operator+=(Amounts&, const Amounts&);
}  // namespace practice
