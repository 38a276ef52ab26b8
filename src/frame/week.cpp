#include "frame/week.h"

#include <algorithm>
#include <ctime>

#include "frame/time.h"

int weekSecond(int day, int hour, int minute) { return int((day - 1) * DAY + hour * HOUR + minute * MINUTE); }

int weekSecond(int64_t time) {
    const Date date = g_FormatUnixTime2Date(time);
    return weekSecond(date.weekday, date.hour, date.minute) + date.second;
}

// By the calendar, not by adding seconds: a day on which the clocks change has 23 or 25 hours.
static int64_t clockTime(const Date& date, int daysLater, int secondOfDay) {
    tm wanted{};
    wanted.tm_year = date.year - 1900;
    wanted.tm_mon = date.month - 1;
    wanted.tm_mday = date.day + daysLater;
    wanted.tm_hour = secondOfDay / 3600;
    wanted.tm_min = secondOfDay / 60 % 60;
    wanted.tm_sec = secondOfDay % 60;
    wanted.tm_isdst = -1;
    return mktime(&wanted);
}

int64_t dayStart(int64_t time, int daysLater) { return clockTime(g_FormatUnixTime2Date(time), daysLater, 0); }

int64_t timeInWeek(int64_t time, int64_t second) {
    const Date date = g_FormatUnixTime2Date(time);
    const int secondOfDay = int((second % DAY + DAY) % DAY);
    return clockTime(date, int((second - secondOfDay) / DAY) - (date.weekday - 1), secondOfDay);
}

Phase phaseAt(const std::vector<int>& starts, int64_t time) {
    if (starts.empty()) return {};
    const size_t begun = size_t(std::upper_bound(starts.begin(), starts.end(), weekSecond(time)) - starts.begin());
    const int64_t end = begun < starts.size() ? starts[begun] : starts.front() + WEEK;
    if (!begun)  // the last phase of the week before
        return {int(starts.size()), timeInWeek(time, starts.back() - WEEK), timeInWeek(time, end)};
    return {int(begun), timeInWeek(time, starts[begun - 1]), timeInWeek(time, end)};
}
