#pragma once
#include <optional>

#include "frame/week.h"
#include "practice/world.h"

// The game's time. What follows from the clock is computed from it when somebody looks, never counted up by ticks: a
// client that logs in in the middle then agrees with one that has watched.
namespace practice {

constexpr int SEASON_DAYS = 21;

int64_t serverOpened(World&, int64_t serverid);  // two days before somebody first came
int64_t serverDay(World&, int64_t serverid);     // 1 on that day
int64_t worldLevel(World&, int64_t serverid);
void ageServer(Session&, int days);  // it has been open for at least so long, and its seasons are as they were

struct Season {
    int64_t number = 0, day = 0;  // both from 1; the first one began on the Monday of the server's first week
    int64_t start = 0, end = 0;
};
Season seasonOf(World&, int64_t serverid);

// The next "sat 20:05", "sat" or "20:05" from `now` on; nothing for other words.
std::optional<int64_t> nextTime(std::string_view when, int64_t now);
int64_t nextSeasonDay(World&, int day, int64_t serverid = 1);  // at this time of day; now, if it is that day

// For the world: they run the hooks.
void beginRole(Session&);
void followCalendar(Session&);
}  // namespace practice
