#pragma once
#include "cache/owned.h"
#include "tables/local_data.h"

// How far a hero's level and star can go.

RowOf<TAB_ElevateStar> starStep(const hero::Hero&, int64_t ahead = 0);    // the row of its star, or of a later one
RowOf<TAB_BreakThrough> breakStep(const hero::Hero&, int64_t ahead = 0);  // the same of its break-through
bool hasNextStar(const hero::Hero&);
constexpr int64_t LAST_RESOLVED_STAR = 6;  // heroes with more can't be resolved

struct LevelCaps {
    int64_t star = 0, broken = 0;  // what its star allows, and its break-through
    int64_t level() const { return std::min(star, broken); }
};
LevelCaps levelCaps(const hero::Hero&);

// What one press buys with these holdings: up to five levels, from level 100 one, and none at a cap. Where not even one
// can be paid, the costs are those of the next level.
struct LevelsBought {
    int64_t lv = 0, costExp = 0, costGoldNum = 0;
};
constexpr int64_t SINGLE_LEVELS_FROM = 100;
LevelsBought getHeroCanLvUp(const hero::Hero&, int64_t haveExp, int64_t haveGold);

// From ten stars on a star-up asks for other heroes of high stars.
enum class StarGate : uint8_t { Open, NoStep, Closed };
StarGate starGate(const hero::Hero&);
int64_t funcHaveStarnums(const List& u_NeedStar);  // how many of those the player has
bool haveMoreStarHero(int64_t star);

struct SkillRise {
    int64_t group, now, next;
};
std::vector<SkillRise> getSkillUp(int64_t configid, int64_t fromStar, int64_t toStar);

bool wearsTreasures(const hero::Hero&);  // its star and the player's level are high enough
bool hasSouls(const hero::Hero&);
int64_t soulLevelBorne(int64_t pieceId, int64_t slot, int64_t soulLv);  // the part of a slot's level that counts
int64_t shownSoulLevel(const hero::Hero&, int64_t slot);                // as far as the worn piece bears it; 0 for none
