#pragma once
#include "cache/growth_step.h"
#include "proto/hearten.h"
#include "tables/hearten.h"

// What the tables say of a companion. A row that is missing reads as the empty one, whose id is -1.
using Companion = hearten::Hearten;
using Bonus = std::vector<List::Pair>;  // attributes and their values; one may come more than once

constexpr int64_t FIRST_COMPANION = 101;  // the one of the stories

std::vector<const TAB_Hearten*> listedCompanions();  // without the rows that only lend activities an icon
Companion grownCompanion(int64_t configid);          // at the top of all four tracks; all 0 without level rows
const TAB_HeartenLevel& dateRow(const Companion&);
const TAB_HeartenSkill& skillRow(const Companion&);
int64_t giftOf(const Companion&);     // the item
int64_t giftsLeft(const Companion&);  // that its date level still allows

GrowthStep dateStep(const Companion&);
GrowthStep skillStep(const Companion&);
GrowthStep favourStep(const Companion&);

Bonus growthBonus(const TAB_HeartenLevel&, int64_t exp);  // what so much experience adds on that level
Bonus dateBonus(const Companion&);
Bonus giftBonus(const Companion&, int64_t gifts);
Bonus favourBonus(int64_t configid, int64_t refinelv);
Bonus wholeBonus(const Companion&);  // for every hero
