#pragma once
#include <optional>

#include "practice/fight.h"

namespace practice {
struct ExhibitionFoe {
    std::optional<Side> side;
    bool beaten = false;  // the replay is that of a victory
};
// Lets the `defender` of an exhibition on a mode's ground, a number below 10,000, stand for monsters.
using OnExhibitionFoe = Hook<int64_t /* ground */, int64_t /* defender */, ExhibitionFoe&>;
}  // namespace practice
