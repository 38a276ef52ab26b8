#pragma once
#include <map>

#include "proto/hero.h"
#include "tables/attribute.h"

namespace practice {

// Bonuses to a hero's attributes, by id of TAB_Attribute. Ids 2 to 9 add plain life, attack, defence and speed. Ids 10
// to 13 raise these by ten-thousandths.
struct HeroValues {
    std::map<int64_t, double> sums;
    int64_t power = 0;  // additional power, such as a skill's
    void add(int64_t attribute, int64_t value);
    void add(const List& pairs);
};

// A new hero without an id. Star and level are limited to what the hero can reach; star 0 is its first star. It has the
// break-throughs that its level needs.
hero::Hero makeHero(int64_t configid, int64_t star = 0, int64_t level = 1);
// Computes `attribute` and `fight` from level, star, break-through, equipment and `more`.
void rateHero(hero::Hero&, HeroValues more = {});
void unlockSkills(hero::Hero&);  // exactly those that its break-through allows
int64_t attributeOf(const hero::Hero&, int64_t attribute);
}  // namespace practice
