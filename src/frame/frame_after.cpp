#include "frame/frame_after.h"

#include <algorithm>

#include "frame/time.h"
#include "frame/ui_base.h"

void frameAfter(double seconds) {
    constexpr double LONGEST = .25;
    const int64_t pause = int64_t(seconds);
    if (pause > 0) startClock(deviceTime() + pause);
    g_manager->frame(std::min(seconds - double(pause), LONGEST));
}
