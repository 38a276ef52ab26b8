#include "app/contest/contest_words.h"

#include "cache/ContestCache.h"
#include "frame/frame.h"

std::string serverLabel(int64_t serverid) { return Words{"[", serverid, g_getStrById(58), "]"}.text; }

std::string roadName(int64_t road) { return g_getStrById(road == 1 ? 2528 : road == 2 ? 2527 : 2526); }

std::string phaseText(const Phase& phase) {
    static constexpr TextId TEXTS[] = {2490, 2493, 2495, 2498, 2500, 2503};
    const int64_t seconds = phase.number == compet::cs_battle ? g_server_time - phase.start : phase.end - g_server_time;
    return g_getStrById(TEXTS[within(phase.number, compet::cs_rest, compet::cs_battle) - 1], {contestClock(seconds)});
}
