#pragma once
#include "platform/widgets/node.h"
#include "tables/ids.h"

// How a label tells the time that is left. The time goes into the slot of `text`, or behind it.
struct Countdown {
    TextId text = 0;         // 0: the time alone
    TextId over = 0;         // from the end on; 0: the time stays at 00:00:00
    bool overAlone = false;  // `over` replaces all, not only the time
    Fn ended = nullptr;      // once, when the end comes while the label counts
};
// The label counts down to `end` by the server's clock, until it is gone or gets another end.
//     countdown(nodes["Text_residuals"], reader->endtime, {.text = 1405, .over = 1841});
void countdown(Node& label, int64_t end, Countdown = {});
void stopCountdown(Node& label);
