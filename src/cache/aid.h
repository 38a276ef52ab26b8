#pragma once
#include "proto/hero.h"
#include "tables/hero.h"

// A hero's aid project: steps in three lines. Each line ends in a crown, where the player chooses one of three skills.
class AidChain {
public:
    explicit AidChain(const hero::Hero&);  // keeps a reference to the hero

    std::vector<const TAB_AidProject*> steps, crowns;  // in their order

    const TAB_AidProject& step(int64_t number) const;  // the empty row when there is none
    const TAB_AidProject& current() const { return step(_hero.starid); }
    const TAB_AidProject& next() const { return step(_hero.starid + 1); }
    bool reached(const TAB_AidProject& step) const { return step.StarId <= _hero.starid; }
    std::vector<const TAB_AidProject*> line(int64_t number) const;
    int64_t chosenSkill(const TAB_AidProject& crown) const;  // a row of TAB_Skill, 0 before the choice

    // Growth is given in ten-thousandths for each level of the hero, as attributes 22 to 25.
    int64_t growth(int64_t attribute, int64_t upToStep) const;
    int64_t added(int64_t attribute, int64_t growth) const;  // what this growth adds at the hero's current level

private:
    const hero::Hero& _hero;
};

constexpr int64_t LIFE_GROWTH = 22, ATTACK_GROWTH = 23, SPEED_GROWTH = 25;
