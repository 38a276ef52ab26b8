#pragma once
#include "frame/frame.h"
#include "kit/openers.h"
#include "proto/boss.h"
#include "tables/island.h"

using Clears = std::vector<boss::Note>;

inline Clears weakestFirst(Clears clears) {
    std::stable_sort(clears.begin(), clears.end(), g_sort_table_min(&boss::Note::power));
    return clears;
}

// Plays a battle against a mythic boss over the present screen. Returns the screen that plays it.
inline ScreenRef g_showFightUI(const battle::BattleData& data) { return playHere(data, g_getStrById(578 /*首领战*/)); }
