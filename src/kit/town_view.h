#pragma once
#include <algorithm>

#include "platform/words.h"

// How the town fits the screen, in design units. A tall screen shows more of the sky. A wide one shows the town larger,
// but its roofs never reach the bars at the top.
constexpr float TOWN_WIDTH = 720, TALLEST_ROOF = 1030;  // TALLEST_ROOF: its height above the lower edge
constexpr float SKY_TOP = 124;                          // below the title bar
constexpr float BAR_LINE = 118;                         // height of a row of activity buttons, with a margin

inline float townScale(Size screen) {
    constexpr float MOST_SEEN = 960;
    const float largest = screen.width / TOWN_WIDTH, smallest = screen.width / MOST_SEEN;
    return std::clamp((screen.height - SKY_TOP - BAR_LINE) / TALLEST_ROOF, smallest, std::max(largest, smallest));
}

// How many rows of activity buttons fit between the title bar and the roofs.
inline int linesAboveRoofs(Size screen) {
    constexpr float COUNTDOWN = 24;  // of a button's countdown; it may cover a roof, since few buttons have one
    const float sky = screen.height - TALLEST_ROOF * townScale(screen) - SKY_TOP;
    return std::max(1, int((sky + COUNTDOWN) / BAR_LINE));
}

// How many rows fit above the highest sign of a house. These may cover the roofs.
inline int linesAboveSigns(Size screen) {
    constexpr float HIGHEST_SIGN = 630;
    return std::max(1, int((screen.height - SKY_TOP - HIGHEST_SIGN * townScale(screen)) / BAR_LINE));
}
