#include "frame/time.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "frame/durations.h"
#include "frame/texts.h"

static double device = double(time(nullptr));
int64_t g_server_time = int64_t(device), g_sub_time = 0;

int64_t deviceTime() { return int64_t(std::floor(device + 1e-3)); }  // the sum of many frames is slightly too small

void setServerTime(int64_t now) {
    g_sub_time = now - deviceTime();
    g_server_time = now;
}

void startClock(int64_t now) {
    device = double(now);
    g_server_time = now + g_sub_time;
}

void advanceClock(double seconds) {
    device += seconds;
    g_server_time = deviceTime() + g_sub_time;
}

Date g_FormatUnixTime2Date(int64_t time) {
    const time_t seconds = time;
    tm d{};
    localtime_r(&seconds, &d);
    return {d.tm_year + 1900,          d.tm_mon + 1, d.tm_mday, d.tm_hour, d.tm_min, d.tm_sec,
            d.tm_wday ? d.tm_wday : 7, d.tm_yday + 1};
}

int64_t g_getAppointTimestamp(int second, int minute, int hour, int day, int month, int year) {
    const Date today = g_FormatUnixTime2Date(g_server_time);
    tm wanted{};
    wanted.tm_year = (year ? year : today.year) - 1900;
    wanted.tm_mon = (month ? month : today.month) - 1;
    wanted.tm_mday = day ? day : today.day;
    wanted.tm_hour = hour;
    wanted.tm_min = minute;
    wanted.tm_sec = second;
    wanted.tm_isdst = -1;
    return mktime(&wanted);
}

int64_t daysBetween(int64_t from, int64_t to) {
    const auto day = [](int64_t time) {
        const Date d = g_FormatUnixTime2Date(time);
        tm t{};
        t.tm_year = d.year - 1900;
        t.tm_mon = d.month - 1;
        t.tm_mday = d.day;
        return int64_t(timegm(&t)) / DAY;
    };
    return day(to) - day(from);
}

std::string g_getLeaveTimeH(int64_t seconds) {
    constexpr TextId DAY_UNIT = 403 /*天*/;
    seconds = std::max<int64_t>(0, seconds);
    if (seconds >= DAY) return std::to_string(seconds / DAY) + g_getStrById(DAY_UNIT) + g_getLeaveTimeH(seconds % DAY);
    char text[16];
    snprintf(text, sizeof text, "%02d:%02d:%02d", int(seconds / 3600), int(seconds / 60 % 60), int(seconds % 60));
    return text;
}

std::pair<std::string, int64_t> g_getTimeLoadString(int64_t endTime) {
    const int64_t left = std::max<int64_t>(0, endTime - g_server_time);
    return {g_getLeaveTimeH(left), left};
}
