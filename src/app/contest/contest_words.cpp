#include "app/contest/contest_words.h"

#include "cache/ContestCache.h"
#include "frame/frame.h"

std::string serverLabel(int64_t serverid) { return Words{"[", serverid, g_getStrById(58 /*区*/), "]"}.text; }

std::string roadName(int64_t road) {
    return g_getStrById(road == 1 ? 2528 /*左路军*/ : road == 2 ? 2527 /*中路军*/ : 2526 /*右路军*/);
}

void drawRoadTitle(Node& title, int64_t road) {
    title.setPicture({"res/icon/UITitle/title_", 145 - road, ".png"}).setText(roadName(road));
}

std::string phaseText(const Phase& phase) {
    static constexpr TextId TEXTS[] = {2490 /*休战中*/,       2493 /*报名剩余：%s*/, 2495 /*匹配剩余：%s*/,
                                       2498 /*备战剩余：%s*/, 2500 /*行军剩余：%s*/, 2503 /*交战时间：%s*/};
    const int64_t seconds = phase.number == compet::cs_battle ? g_server_time - phase.start : phase.end - g_server_time;
    return g_getStrById(TEXTS[within(phase.number, compet::cs_rest, compet::cs_battle) - 1], {contestClock(seconds)});
}
