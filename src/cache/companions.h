#pragma once
#include "cache/growth_step.h"
#include "proto/hearten.h"
#include "tables/hearten.h"

// What the tables say about a companion. A missing row reads as the empty row, whose id is -1.
using Companion = hearten::Hearten;
using Bonus = std::vector<List::Pair>;  // attributes and their values; one may come more than once

constexpr int64_t FIRST_COMPANION = 101;  // the companion of the stories

std::vector<const TAB_Hearten*> listedCompanions();  // without rows that are only icons for activities
Companion grownCompanion(int64_t configid);          // at the top of all four tracks; all 0 without level rows
const TAB_HeartenLevel& dateRow(const Companion&);
const TAB_HeartenSkill& skillRow(const Companion&);
int64_t giftOf(const Companion&);     // the item to give
int64_t giftsLeft(const Companion&);  // gifts that its date level still allows

GrowthStep dateStep(const Companion&);
GrowthStep skillStep(const Companion&);
GrowthStep favourStep(const Companion&);

Bonus growthBonus(const TAB_HeartenLevel&, int64_t exp);  // what so much experience adds on that level
Bonus dateBonus(const Companion&);
Bonus giftBonus(const Companion&, int64_t gifts);
Bonus favourBonus(int64_t configid, int64_t refinelv);
Bonus wholeBonus(const Companion&);  // for every hero
