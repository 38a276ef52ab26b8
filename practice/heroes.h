#pragma once
#include <map>

#include "proto/hero.h"
#include "tables/attribute.h"

namespace practice {

// What is added to a hero's attributes, by id of TAB_Attribute. Plain life, attack, defence and speed (2 to 9) add to
// those above; 10 to 13 raise them by ten-thousandths.
struct HeroValues {
    std::map<int64_t, double> sums;
    int64_t power = 0;  // beside that of the attributes, as of a skill
    void add(int64_t attribute, int64_t value);
    void add(const List& pairs);
};

// Without an id. Star and level are kept within what the hero can reach, 0 is its first star; it has broken through
// as far as that level needs.
hero::Hero makeHero(int64_t configid, int64_t star = 0, int64_t level = 1);
// Sets `attribute` and `fight` from level, star, break-through, equipment and what else there is.
void rateHero(hero::Hero&, HeroValues more = {});
void unlockSkills(hero::Hero&);  // those that its break-through has reached, and no others
int64_t attributeOf(const hero::Hero&, int64_t attribute);
}  // namespace practice
