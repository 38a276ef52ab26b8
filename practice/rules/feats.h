#pragma once
#include <optional>

#include "practice/world.h"
#include "tables/table.h"

namespace practice {
// Feats that their rules report: `role.did(TournamentEnded, 1, rank)`.
enum Feat : int64_t {
    SelectionEnded = 73,   // subject: the role's rank in it
    TournamentEnded = 74,  // the same
    InvasionCleared = 85,  // its last layer
    Divined = 94,
    BetSettled = 96,  // 1 when it was won
    LuckiestShare = 98,
    HeroSummoned = 101,  // ten times the way (1 normal, 2 friendship) and the stars
};

// How far a role is with an achievement that counts its battles, its heroes' skills or camps, what it has gathered, or
// one of the above: a value of `Type` in the task tables. Nothing for all others.
std::optional<int64_t> featOf(Session&, int64_t goal, const List& param);
}  // namespace practice
