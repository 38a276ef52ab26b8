#pragma once
#include <optional>

#include "practice/fight.h"

namespace practice {
// Lets the `defender` of an exhibition on a mode's ground, a number below 10,000, stand for monsters.
using OnExhibitionFoe = Hook<int64_t /* ground */, int64_t /* defender */, std::optional<Side>&>;
}  // namespace practice
