#pragma once
#include <utility>

#include "frame/dlg_manager.h"
#include "platform/widgets/stage.h"

// For a button whose first uses are free. Whoever has tapped on since then hasn't seen that it costs something by now:
// he pays only after a pause.
class FreeFirst {
public:
    bool takesTap(bool isFree) {
        constexpr double PAUSE = .75;
        const double now = g_manager->stage->now();
        const bool tapsOn = now - std::exchange(_last, now) < PAUSE;
        _free = isFree || (tapsOn && _free);
        return isFree || !_free;
    }

private:
    double _last = -1;
    bool _free = false;  // when he began to tap
};
