#include "frame/frame_after.h"

#include <algorithm>

#include "frame/time.h"
#include "frame/ui_base.h"

void frameAfter(double seconds) {
    constexpr double LONGEST = .25;
    advanceClock(std::max(seconds - LONGEST, 0.));
    g_manager->frame(std::min(seconds, LONGEST));
}
