#pragma once
#include <cstdint>
#include <string>
#include <utility>

// All times are whole seconds since 1970. The clocks advance with the frames, so a test can advance them, too.
extern int64_t g_server_time;
extern int64_t g_sub_time;          // server minus device
int64_t deviceTime();               // the player can change it, so use g_server_time to decide what is over or free
void setServerTime(int64_t now);    // the server has sent its time; the device's clock doesn't change
void startClock(int64_t now);       // sets the device's time; the client calls it only at its start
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

// A remaining time in the form that all screens use: "3天02:03:59", "02:03:59".
std::string g_getLeaveTimeH(int64_t seconds);
std::pair<std::string, int64_t> g_getTimeLoadString(int64_t endTime);  // the time until then, also in seconds
