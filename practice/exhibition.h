#pragma once
#include <optional>

#include "practice/fight.h"

namespace practice {
struct ExhibitionFoe {
    std::optional<Side> side;
    bool beaten = false;  // the replay shows the attacker's victory
};

// In an exhibition on a mode's ground, a `defender` below 10,000 can mean monsters. The mode's hook then fills `side`.
using OnExhibitionFoe = Hook<int64_t /* ground */, int64_t /* defender */, ExhibitionFoe&>;
}  // namespace practice
