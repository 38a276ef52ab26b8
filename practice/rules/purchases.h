#pragma once
#include "frame/time.h"
#include "practice/calendar.h"

namespace practice {

// How often something was bought. Its period is 1 for a day, 2 for a week, 3 for a month, any other for ever.
struct Purchases {
    int64_t count = 0, last = 0;
    KEEP(count, last)

    int64_t within(int64_t period, int64_t now) const { return last >= periodStart(period, now) ? count : 0; }

    void add(int64_t more, int64_t period, int64_t now) {
        count = within(period, now) + more;
        last = now;
    }

private:
    static int64_t periodStart(int64_t period, int64_t now) {
        if (period == 1) return dayStart(now);
        if (period == 2) return timeInWeek(now, 0);
        return period == 3 ? dayStart(now, 1 - g_FormatUnixTime2Date(now).day) : 0;
    }
};
}  // namespace practice
