#pragma once
#include <functional>
#include <string>

// Messages that concern the whole login rather than one screen: replays, rewards, the marquee, the strong guide. They
// are taken before the state modules and the screens see them. What others ask of it:
extern bool g_isNotOpenFight;     // set by a screen that only reads a replay: it is not played
extern int64_t g_hook_req_level;  // of the last stage that was fought in the campaign

// A line that the server tells everybody, as rich text: the template's slots take what `content` holds between "=".
std::string bulletinLine(int64_t configid, const std::string& content);
