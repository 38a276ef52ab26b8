#pragma once
#include <optional>

#include "practice/world.h"
#include "proto/ranking.h"

namespace practice {

// One request serves all rankings: the feature that owns `type` fills the list, best first. Where none does, the canned
// answer stands.
using OnRanking = Hook<Session&, int64_t /* type */, std::optional<std::vector<ranking::Ranker>>&>;
}  // namespace practice
