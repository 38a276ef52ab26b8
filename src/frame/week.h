#pragma once
#include <cstdint>
#include <vector>

#include "frame/durations.h"

// Weekly schedules, in the device's time zone. Days count from 1, Monday, to 7, Sunday.
int weekSecond(int64_t time);  // Monday 00:00 is 0
int weekSecond(int day, int hour, int minute);
// The time of this second in the week of `time`. `second` may also lie in another week.
int64_t timeInWeek(int64_t time, int64_t second);
int64_t dayStart(int64_t time, int daysLater = 0);  // midnight

struct Phase {
    int number = 0;  // from 1; 0 without a schedule
    int64_t start = 0, end = 0;
};

// `starts` are ascending week seconds. The last phase lasts until the first one of the next week.
Phase phaseAt(const std::vector<int>& starts, int64_t time);
