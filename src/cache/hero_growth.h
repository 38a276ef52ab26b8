#pragma once
#include "cache/owned.h"
#include "tables/local_data.h"

// How far a hero's level and star can go.

RowOf<TAB_ElevateStar> starStep(const hero::Hero&, int64_t ahead = 0);    // the row of its star, or `ahead` stars later
RowOf<TAB_BreakThrough> breakStep(const hero::Hero&, int64_t ahead = 0);  // likewise for its break-through
bool hasNextStar(const hero::Hero&);
constexpr int64_t LAST_RESOLVED_STAR = 6;  // heroes with more can't be resolved

struct LevelCaps {
    int64_t star = 0, broken = 0;  // the caps by its star and by its break-through
    int64_t level() const { return std::min(star, broken); }
};

LevelCaps levelCaps(const hero::Hero&);

// What one tap on the level button buys: up to five levels, as many as the player can pay for. If he can't pay for any,
// `lv` is 0 and the costs are those of the next level. From level 100 on it is one level, even if he can't pay for it.
// At a cap all is 0.
struct LevelsBought {
    int64_t lv = 0, costExp = 0, costGoldNum = 0;
};

constexpr int64_t SINGLE_LEVELS_FROM = 100;
LevelsBought getHeroCanLvUp(const hero::Hero&, int64_t haveExp, int64_t haveGold);

// From ten stars on, a star-up requires that the player has certain other heroes with many stars.
enum class StarGate : uint8_t { Open, NoStep, Closed };
StarGate starGate(const hero::Hero&);
int64_t funcHaveStarnums(const List& u_NeedStar);  // how many of these heroes the player has
bool haveMoreStarHero(int64_t star);

struct SkillRise {
    int64_t group, now, next;
};

std::vector<SkillRise> getSkillUp(int64_t configid, int64_t fromStar, int64_t toStar);

bool wearsTreasures(const hero::Hero&);  // its star and the player's level are high enough
bool hasSouls(const hero::Hero&);
int64_t soulLevelBorne(int64_t pieceId, int64_t slot, int64_t soulLv);  // the soul level that this piece allows
int64_t shownSoulLevel(const hero::Hero&, int64_t slot);                // limited by the worn piece; 0 without a piece
