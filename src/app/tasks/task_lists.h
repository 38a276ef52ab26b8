#pragma once
#include <array>

#include "cache/goal.h"

// What the pages of UIDaily list. Tasks whose row is missing or above the player's level are left out; the others stand
// claimable first, then open, then claimed. A goal's key is its row's id.
std::vector<Goal> dailyGoals();
std::vector<Goal> activityBoxes();  // keys from 1
std::vector<Goal> achievementGoals();
std::vector<Goal> advancedGoals(int64_t group);  // 0: those of all groups

// The rows of TAB_ActivityCalendar for Monday to Sunday. `seasonStart` is the first midnight of the arena's season.
std::array<std::vector<int64_t>, 7> calendarWeek(int64_t seasonStart);
