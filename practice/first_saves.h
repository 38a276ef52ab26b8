#pragma once
#include "practice/role.h"

namespace practice {

// The first practice game stored a role as one run of frames. This gives a blank role the player, heroes, items,
// line-ups and counts of such a save; false when it is none.
bool readFirstSave(std::string_view bytes, Role&);
}  // namespace practice
