#pragma once
#include "cache/TreasureCache.h"
#include "frame/frame.h"

// The price of 1 or 10 draws: draw items where the player has enough of them, else the other cost, never a mix.
struct DrawCost : List::Pair {
    bool fallback = false;
};
DrawCost getCosterType(int64_t draws);

// Asks for the prizes, unless a draw is under way or cannot be paid. `show` gets what UITreasureFeteReward opens with.
void drawTreasures(int64_t draws, bool free, std::function<void(const Value& result)> show);

// A prize of the logs, as rich text; the pattern of the player's own takes no name.
constexpr TextId OWN_PRIZE_LINE = 2769 /*获得了%s*/;
std::string prizeLine(TextId pattern, const treasure::DrawLog&);
