#include "kit/dates.h"

#include <cstdio>

#include "frame/texts.h"
#include "frame/time.h"
#include "platform/words.h"

std::string dayText(int64_t time) {
    constexpr TextId YEAR = 2031 /*年*/, MONTH = 1041 /*月*/, DAY = 1042 /*日*/;
    constexpr int64_t HALF_A_YEAR = 183 * 86400;
    if (time == 0) return "";
    const Date date = g_FormatUnixTime2Date(time);
    const bool near = time > g_server_time - HALF_A_YEAR && time < g_server_time + HALF_A_YEAR;
    const std::string year = near ? "" : Words{date.year, g_getStrById(YEAR)}.text;
    return Words{year, date.month, g_getStrById(MONTH), date.day, g_getStrById(DAY)}.text;
}

std::string clockText(int64_t time) {
    const Date date = g_FormatUnixTime2Date(time);
    char text[24];
    snprintf(text, sizeof text, "%02d:%02d", date.hour, date.minute);
    return text;
}

std::string momentText(int64_t time) { return time == 0 ? "" : dayText(time) + " " + clockText(time); }
std::string periodText(int64_t from, int64_t to) { return dayText(from) + " - " + dayText(to); }
