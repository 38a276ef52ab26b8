#include "kit/countdown.h"

#include "frame/texts.h"
#include "frame/time.h"

static constexpr int TICKING = 7301;

static std::string wordsFor(int64_t end, const Countdown& how) {
    const bool over = how.over && g_server_time >= end;
    const std::string time = over ? g_getStrById(how.over) : g_getLeaveTimeH(end - g_server_time);
    if (!how.text || (over && how.overAlone)) return time;
    const std::string filled = g_getStrById(how.text, {time});
    return filled.find(time) == filled.npos ? filled + time : filled;
}

void countdown(Node& label, int64_t end, Countdown how) {
    stopCountdown(label);
    label.setText(wordsFor(end, how));
    if (g_server_time >= end) return;
    const auto tick = [&label, end, how, shown = g_server_time]() mutable {
        if (shown == g_server_time) return;
        shown = g_server_time;
        label.setText(wordsFor(end, how));
        if (shown < end) return;
        const Fn ended = how.ended;
        stopCountdown(label);
        if (ended) ended();
    };
    label.every(0, tick, TICKING);
}

void stopCountdown(Node& label) { label.stop(TICKING); }
