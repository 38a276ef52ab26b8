#pragma once
#include "practice/fight.h"

namespace practice {
// Adds heroes that the role doesn't own, but may use in its line-up of this type, such as borrowed or hired ones.
using OnGuests = Hook<Session&, int64_t /* lineuptype */, std::vector<hero::Hero>&>;
constexpr int64_t FIRST_GUEST = 900'000'000;        // the lowest id of such heroes, far above those of own heroes
Side sideWithGuests(Session&, int64_t lineuptype);  // like ownSide, with such heroes
// Checks a line-up before it is saved. Refuse it if it contains something that the role lacks.
using OnLineup = Hook<Role&, const lineup::Lineup&>;
}  // namespace practice
