#pragma once
#include "proto/hallow.h"
#include "proto/hero.h"
#include "tables/collection.h"

// The rules of the camps' hallows. A hallow's `configid` is its camp.
using hallow::Hallow;

struct Bonus {  // to an attribute; the share of a level's experience can be a fraction
    int64_t id = 0;
    double value = 0;
};
using Bonuses = std::vector<Bonus>;
void merge(Bonuses&, const List& pairs, double share = 1);  // equal attributes add up, in the order in which they came
double bonusTo(const Bonuses&, int64_t attribute);
std::string bonusText(const Bonus&);  // "87.5", "3%"

bool unlocksHallow(const hero::Hero&, int64_t camp);
RowOf<TAB_HallowsLevel> levelRow(const Hallow&);
constexpr int64_t STEPS_A_LEVEL = 5;  // of advance
RowOf<TAB_HallowsAdv> advanceRow(const Hallow&);
Hallow advanced(Hallow);  // by one step

Bonuses levelBonuses(const Hallow&);
Bonuses advanceBonuses(const Hallow&);
Bonuses hallowBonuses(const Hallow&);                 // both: all that the camp's heroes get
std::vector<List::Pair> advanceSpent(const Hallow&);  // the prices of all steps taken, one after the other
