#pragma once
#include "platform/words.h"

class Node;

// How values are written, the same on all screens. A price is drawn by kit/cost.h, and g_getLeaveTimeH tells the time
// that is left.
std::string levelText(int64_t level);                       // Lv.42
std::string timesText(const Words& count);                  // ×300; with a name before it: 金币×300
std::string rateText(int64_t perMinute);                    // 3.2万/分
std::string changeText(int64_t change);                     // +99, -49, 0
void showChange(Node& label, int64_t change);               // in green or red; hidden for 0
std::string progressText(int64_t have, int64_t need);       // 120/300, and 300/300 from there on
std::string progressNote(int64_t have, int64_t need);       // the same behind what is to be done: 登录3天(2/3)
std::string limitText(int64_t bought, int64_t limit);       // 限购：1/3, of goods; attempts tell what is left
Words captioned(const Words& caption, const Words& value);  // 积分：1720
