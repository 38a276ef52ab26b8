#pragma once
#include "practice/fight.h"

namespace practice {

// Gives the heroes of a side what the description of a skill promises them, such as "法师攻击提升15%": no table has
// these numbers. `whom` is {1, camp}, {2, profession} or everybody. What a battle here has no value for counts as the
// nearest that it has.
void bless(Side&, int64_t skillid, const List& whom = {});
}  // namespace practice
