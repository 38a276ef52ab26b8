#pragma once
#include "platform/widgets/node.h"
#include "tables/ids.h"

// How a label shows the time left. If `text` has no slot for the time, the time follows the text.
struct Countdown {
    TextId text = 0;         // 0: only the time
    TextId over = 0;         // shown when the time is up; 0: the label stays at 00:00:00
    bool overAlone = false;  // `over` replaces the whole text, not only the time
    Fn ended = nullptr;      // called once when the time is up, but not if it was up from the start
};

// Counts down to `end`, by the server's clock. A second call for the same label replaces the first. For a button that
// is grey meanwhile use kit/cooldown.h.
//     countdown(nodes["Text_residuals"], reader->endtime, {.text = 1405, .over = 1841});
void countdown(Node& label, int64_t end, Countdown = {});
void stopCountdown(Node& label);
