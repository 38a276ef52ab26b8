#pragma once
#include <optional>

#include "practice/people.h"
#include "proto/ranking.h"

namespace practice {

// All rankings use the same request. The feature with the ranking `type` fills the list, best first. If no feature
// does, rankings.cpp ranks the players by power, tower floor or campaign stage.
using OnRanking = Hook<Session&, int64_t /* type */, std::optional<std::vector<ranking::Ranker>>&>;
// The best 100 players by `reached`, which becomes their `param`. The role takes part if `own` is above 0.
std::vector<ranking::Ranker> rankAmongPeople(Session&, const std::function<int64_t(const Person&)>& reached,
                                             int64_t own);

int64_t instanceOf(const Session&, int64_t serverid);  // the `instance` in messages about players of this server
int64_t serverOfInstance(int64_t instance);            // 0: the role's own server
}  // namespace practice
