#pragma once
#include "practice/fight.h"

namespace practice {
// Adds the heroes who may stand in the role's line-up of this type without being its own: borrowed or hired ones.
using OnGuests = Hook<Session&, int64_t /* lineuptype */, std::vector<hero::Hero>&>;
constexpr int64_t FIRST_GUEST = 900'000'000;        // their ids begin here, far from those of own heroes
Side sideWithGuests(Session&, int64_t lineuptype);  // ownSide, and they with it
// Refuses a line-up that is about to be saved with something that the role lacks.
using OnLineup = Hook<Role&, const lineup::Lineup&>;
}  // namespace practice
