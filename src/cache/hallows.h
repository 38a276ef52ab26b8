#pragma once
#include "proto/hallow.h"
#include "proto/hero.h"
#include "tables/collection.h"

// The rules of the hallows. Each camp has one, and the hallow's `configid` is the camp.
using hallow::Hallow;

struct Bonus {  // to an attribute; can be a fraction, as it grows with each point of experience
    int64_t id = 0;
    double value = 0;
};

using Bonuses = std::vector<Bonus>;
void merge(Bonuses&, const List& pairs, double share = 1);  // adds up equal attributes and keeps their order
double bonusTo(const Bonuses&, int64_t attribute);
std::string bonusText(const Bonus&);  // "87.5", "3%"

bool unlocksHallow(const hero::Hero&, int64_t camp);
RowOf<TAB_HallowsLevel> levelRow(const Hallow&);
constexpr int64_t STEPS_A_LEVEL = 5;  // advance steps for each advance level
RowOf<TAB_HallowsAdv> advanceRow(const Hallow&);
Hallow advanced(Hallow);  // the hallow after one more advance step

Bonuses levelBonuses(const Hallow&);
Bonuses advanceBonuses(const Hallow&);
Bonuses hallowBonuses(const Hallow&);                 // both together: what the camp's heroes get
std::vector<List::Pair> advanceSpent(const Hallow&);  // the costs of all advance steps so far, not summed up
