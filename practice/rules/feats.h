#pragma once
#include <optional>

#include "practice/world.h"
#include "tables/table.h"

namespace practice {
// Deeds that features report for achievements: `role.did(TournamentEnded, 1, rank)`.
enum Feat : int64_t {
    SelectionEnded = 73,   // subject: the role's rank in the selection
    TournamentEnded = 74,  // subject: the role's rank in the tournament
    InvasionCleared = 85,  // the last layer of the invasion
    Divined = 94,
    BetSettled = 96,  // subject: 1 if the bet was won
    LuckiestShare = 98,
    HeroSummoned = 101,  // subject: 10 * way + stars; way 1 is normal, 2 friendship
};

// The progress of an achievement that counts battles, skills or camps of heroes, gathered items, or one of the feats
// above. `goal` is a value of `Type` in the task tables. No value for other goals.
std::optional<int64_t> featOf(Session&, int64_t goal, const List& param);
}  // namespace practice
