#include "kit/amount.h"

#include <algorithm>

#include "frame/texts.h"

std::string levelText(int64_t level) {
    constexpr TextId LEVEL = 361 /*Lv.%s*/;
    return g_getStrById(LEVEL, {level});
}

std::string timesText(const Words& count) {
    const std::string& text = count.text;
    const bool number = !text.empty() && text.find_first_not_of("0123456789") == text.npos;
    return "×" + (number ? g_getBigNumString(std::stoll(text)) : text);
}

std::string rateText(int64_t perMinute) { return g_getBigNumString(perMinute) + "/分"; }
std::string changeText(int64_t change) { return (change > 0 ? "+" : "") + g_getBigNumString(change); }

std::string savedText(int64_t have, int64_t need) { return g_getBigNumString(have) + "/" + g_getBigNumString(need); }
std::string progressText(int64_t have, int64_t need) { return savedText(std::min(have, need), need); }

std::string progressNote(int64_t have, int64_t need) {
    return g_getStrById(1108 /*(%s/%s)*/, {g_getBigNumString(std::min(have, need)), g_getBigNumString(need)});
}

std::string limitText(int64_t bought, int64_t limit) {
    constexpr TextId LIMIT = 2180 /*限购：%s/%s*/;
    return g_getStrById(LIMIT, {std::clamp<int64_t>(bought, 0, limit), limit});
}

std::string exactText(int64_t amount) {
    const bool even = amount < 10000 || (amount % 1000 == 0 && amount < 100000000);
    return even ? g_getBigNumString(amount) : std::to_string(amount);
}

Words captioned(const Words& caption, const Words& value) { return {caption, "：", value}; }
