#pragma once
#include <optional>

#include "practice/world.h"
#include "tables/table.h"

namespace practice {
// How far a role is with an achievement that counts its battles, its heroes' skills or camps, or what it has gathered:
// a value of `Type` in the task tables. Nothing for all others.
std::optional<int64_t> featOf(Session&, int64_t goal, const List& param);
}  // namespace practice
