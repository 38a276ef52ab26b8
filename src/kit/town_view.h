#pragma once
#include <algorithm>

#include "platform/words.h"

// How much of the town a screen shows, in design units. A tall one sees more of the sky; a wide one sees the town
// larger, yet never so large that the roofs reach into the bars at the top.
constexpr float TOWN_WIDTH = 720, TALLEST_ROOF = 1030;  // the latter from the lower edge
constexpr float SKY_TOP = 124;                          // below the title bar
constexpr float BAR_LINE = 118;                         // one line of activities, and a little room

inline float townScale(Size screen) {
    constexpr float MOST_SEEN = 960;
    const float largest = screen.width / TOWN_WIDTH, smallest = screen.width / MOST_SEEN;
    return std::clamp((screen.height - SKY_TOP - BAR_LINE) / TALLEST_ROOF, smallest, std::max(largest, smallest));
}
// How many lines of activities stand between the title bar and the roofs.
inline int linesAboveRoofs(Size screen) {
    constexpr float COUNTDOWN = 24;  // the lowest line of a button, which few have
    const float sky = screen.height - TALLEST_ROOF * townScale(screen) - SKY_TOP;
    return std::max(1, int((sky + COUNTDOWN) / BAR_LINE));
}
// And above the highest sign of a house, on the roofs.
inline int linesAboveSigns(Size screen) {
    constexpr float HIGHEST_SIGN = 630;
    return std::max(1, int((screen.height - SKY_TOP - HIGHEST_SIGN * townScale(screen)) / BAR_LINE));
}
