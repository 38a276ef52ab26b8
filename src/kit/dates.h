#pragma once
#include <cstdint>
#include <string>

// Writes times of the server in the same way on all screens. The year is shown only for dates that are more than half a
// year away. A time of 0 means that the server hasn't sent it: the text is empty. For the time left use
// g_getLeaveTimeH.
std::string dayText(int64_t time);                 // 3月9日
std::string clockText(int64_t time);               // 20:05
std::string momentText(int64_t time);              // 3月9日 20:05
std::string periodText(int64_t from, int64_t to);  // 3月9日 - 3月16日
