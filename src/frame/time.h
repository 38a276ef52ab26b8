#pragma once
#include <cstdint>
#include <string>
#include <utility>

// Clocks move with the frame: a test that advances the client advances them too. Whole seconds since 1970.
extern int64_t g_server_time;
extern int64_t g_sub_time;          // server minus device
int64_t deviceTime();               // the player can set it: ends and free times are judged by g_server_time
void setServerTime(int64_t now);    // as the server says; the device's clock goes on
void startClock(int64_t now);       // at start and whenever the client comes back to the foreground
void advanceClock(double seconds);  // once a frame

// Dates are always those of the device's time zone.
struct Date {
    int year, month, day, hour, minute, second;
    int weekday;    // 1 Monday to 7 Sunday
    int dayOfYear;  // from 1
};
Date g_FormatUnixTime2Date(int64_t time);
// A clock time today (by the server's clock), or on that date; hour 24 is the next midnight.
int64_t g_getAppointTimestamp(int second, int minute, int hour, int day = 0, int month = 0, int year = 0);
int64_t daysBetween(int64_t from, int64_t to);  // calendar days

// The time that is left, the same everywhere: "3天02:03:59", "02:03:59".
std::string g_getLeaveTimeH(int64_t seconds);
std::pair<std::string, int64_t> g_getTimeLoadString(int64_t endTime);  // until then, and the seconds
