#pragma once
#include "platform/words.h"

// Writes numbers in the same way on all screens. For prices use kit/cost.h, for dates kit/dates.h, and for the time
// left g_getLeaveTimeH.
std::string levelText(int64_t level);                  // Lv.42
std::string timesText(const Words& count);             // ×300, to be put behind a name: 金币×300
std::string rateText(int64_t perMinute);               // 3.2万/分
std::string changeText(int64_t change);                // +99, -49, 0
std::string progressText(int64_t have, int64_t need);  // 120/300; never more than 300/300
std::string savedText(int64_t have, int64_t need);     // 1400/1000, for points that the player can save up
std::string progressNote(int64_t have, int64_t need);  // (2/3), to be put behind a task's text: 登录3天(2/3)
std::string limitText(int64_t bought, int64_t limit);  // 限购：1/3, for goods; for attempts show how many are left
std::string exactText(int64_t amount);                 // 4,950, 60万, 10500: never rounded
Words captioned(const Words& caption, const Words& value);  // 积分：1720
