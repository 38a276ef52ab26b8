#pragma once
#include "cache/materials.h"
#include "practice/world.h"

namespace practice {

enum : int64_t { ERR_TOP_LEVEL = 1046, ERR_HERO_LOCKED = 2301, ERR_IN_TOWER, ERR_MATERIAL, ERR_STAR };

bool inTower(Role&, int64_t heroid);       // in the resonance tower
void useUp(Session&, int64_t heroid);      // removes a hero; refuses one that is locked or in the tower
void freeClosedRunes(Role&, hero::Hero&);  // takes off the runes of slots that its level doesn't open
int64_t skillPower(int64_t skillId);       // power of a skill from a book, a rune or the aid project
Amounts spentOn(const hero::Hero&);        // what is returned for its levels, break-throughs and talents
// Uses up the heroes and substitutes of a request, one group for each material. Refuses the request if they don't fit.
// Refunds what was spent on these heroes. Pointers to heroes become invalid.
std::vector<item::Award> payMaterials(Session&, int64_t raisedId, const std::vector<Material>&,
                                      const std::vector<hero::Cost>&);
Amounts essenceOf(const hero::Hero&);  // what its talents return when it forgets them
}  // namespace practice
