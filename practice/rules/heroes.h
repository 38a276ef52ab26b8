#pragma once
#include "cache/materials.h"
#include "practice/world.h"

namespace practice {

enum : int64_t { ERR_TOP_LEVEL = 1046, ERR_HERO_LOCKED = 2301, ERR_IN_TOWER, ERR_MATERIAL, ERR_STAR };

bool inTower(Role&, int64_t heroid);   // of resonance
void useUp(Session&, int64_t heroid);  // refuses a hero that is locked or in the tower
int64_t skillPower(int64_t skillId);   // what a skill from a book, a rune or the aid project adds to power
Amounts spentOn(const hero::Hero&);    // on its levels and break-throughs
// Uses up the heroes and substitutes of a request, one group for each material, or refuses. Pointers to heroes end.
// Gives back what was spent on the heroes.
std::vector<item::Award> payMaterials(Session&, int64_t raisedId, const std::vector<Material>&,
                                      const std::vector<hero::Cost>&);
}  // namespace practice
