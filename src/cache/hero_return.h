#pragma once
#include "cache/activity.h"
#include "proto/hero.h"
#include "tables/hero.h"

// The ways to turn back heroes with many stars: return, conversion and fallback. The numbers are the building's pages.
enum class WayBack : int64_t { Return = 1, Conversion, Fallback };
constexpr int64_t MATERIAL_STAR = 5;                        // stars of returned copies and of conversion material
constexpr int64_t FALLBACK_STAR = 9, FALLBACK_LEVEL = 205;  // the most that a hero keeps in a fallback

bool canGo(WayBack, const hero::Hero&);  // by its star
RowOf<TAB_Return> returnRow(const hero::Hero&);
RowOf<TAB_Exchange> conversionRow(const hero::Hero&);
bool convertsTo(const hero::Hero& target, const hero::Hero& material);

Rule* freeRunRule(std::vector<Rule>& ofActivity, WayBack);  // null if it has none
int64_t freeRunsLeft(const Rule*);
