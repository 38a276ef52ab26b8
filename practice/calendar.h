#pragma once
#include <optional>

#include "frame/week.h"
#include "practice/world.h"

// The game's time. Whatever depends on the clock is computed when it is needed, never counted up by ticks. So a client
// that logs in late sees the same as one that was there all the time.
namespace practice {

constexpr int SEASON_DAYS = 21;

int64_t serverOpened(World&, int64_t serverid);  // two days before the first player came
int64_t serverDay(World&, int64_t serverid);     // 1 on the day of serverOpened
int64_t worldLevel(World&, int64_t serverid);
void ageServer(Session&, int days);  // makes the server at least so old; its seasons stay the same

struct Season {
    int64_t number = 0, day = 0;  // both from 1; the first one began on the Monday of the server's first week
    int64_t start = 0, end = 0;
};

Season seasonOf(World&, int64_t serverid);

// The next "sat 20:05", "sat" or "20:05" from `now` on. No value for other texts.
std::optional<int64_t> nextTime(std::string_view when, int64_t now);
int64_t nextSeasonDay(World&, int day);  // the next such day at this time of day; now, if today

// Called by World. They run the hooks.
void beginRole(Session&);
void followCalendar(Session&);
}  // namespace practice
