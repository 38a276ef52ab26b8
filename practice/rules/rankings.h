#pragma once
#include <optional>

#include "practice/people.h"
#include "proto/ranking.h"

namespace practice {

// One request serves all rankings: the feature that owns `type` fills the list, best first. Where none does, it is
// ordered as the campaign is.
using OnRanking = Hook<Session&, int64_t /* type */, std::optional<std::vector<ranking::Ranker>>&>;
// The best 100 by what they have reached, which is their `param`; the role among them once `own` is above 0.
std::vector<ranking::Ranker> rankAmongPeople(Session&, const std::function<int64_t(const Person&)>& reached,
                                             int64_t own);

int64_t instanceOf(const Session&, int64_t serverid);  // that a player of this server is looked up with
int64_t serverOfInstance(int64_t instance);            // 0: the role's own
}  // namespace practice
