#pragma once
#include <cstdint>
#include <string>

// Moments that a player reads, the same on all screens. The year stands before those that are half a year away. A time
// that the server has not told, 0, is no words. What is left until then is told by g_getLeaveTimeH.
std::string dayText(int64_t time);                 // 3月9日
std::string clockText(int64_t time);               // 20:05
std::string momentText(int64_t time);              // 3月9日 20:05
std::string periodText(int64_t from, int64_t to);  // 3月9日 - 3月16日
