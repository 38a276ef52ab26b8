#include "cache/minors.h"

#include <chrono>

#include "cache/account.h"
#include "frame/frame.h"
#include "tables/device.h"

std::optional<int64_t> ageOf(std::string_view idCard, int64_t now) {
    const bool old = idCard.size() == 15;  // with two digits for the year
    if ((!old && idCard.size() != 18) || idCard.substr(0, old ? 15 : 17).find_first_not_of("0123456789") != idCard.npos)
        return {};
    const auto number = [&](size_t at, size_t digits) { return *g_wholeNumber(idCard.substr(at, digits)); };
    const int64_t year = old ? 1900 + number(6, 2) : number(6, 4);
    const int64_t month = number(old ? 8 : 10, 2), day = number(old ? 10 : 12, 2);
    if (!(std::chrono::year(int(year)) / int(month) / int(day)).ok()) return {};  // such as 30 February
    const Date today = g_FormatUnixTime2Date(now);
    return today.year - year - (std::pair(int64_t(today.month), int64_t(today.day)) < std::pair(month, day));
}

static bool isHoliday(const Date& today) {
    for (const TAB_Holiday& row : g_tabSrc<TAB_Holiday>())
        if (row.Year == today.year && row.Month == today.month && row.Day == today.day) return row.IsHoliday == 1;
    return false;
}

bool keptOutByMinorsRule() {
    if (g_authentication != 1 || platform != Platform::Ios || FAXINGNAME == "jov") return false;
    const Date today = g_FormatUnixTime2Date(g_server_time);
    const std::optional<int64_t> age = ageOf(g_id_card, g_server_time);
    return today.hour != 20 && (!age || (*age < 18 && !isHoliday(today)));
}
