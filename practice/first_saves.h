#pragma once
#include "practice/role.h"

namespace practice {

// The first version of the practice game stored a role as a sequence of frames. This loads the player, heroes, items,
// line-ups and counts of such a save into a blank role. False if the bytes are no such save.
bool readFirstSave(std::string_view bytes, Role&);
}  // namespace practice
