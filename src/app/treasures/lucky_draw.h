#pragma once
#include "cache/TreasureCache.h"
#include "frame/frame.h"

// The price of 1 or 10 draws: draw items where the player has enough of them, else the other cost, never a mix.
struct DrawCost : List::Pair {
    bool fallback = false;
};

DrawCost getCosterType(int64_t draws);

// Sends a draw, unless one is pending or can't be paid. `show` gets the arguments of UITreasureFeteReward.
void drawTreasures(int64_t draws, bool free, std::function<void(const Value& result)> show);

// A prize of the logs, as rich text. OWN_PRIZE_LINE is the pattern for the player's own prizes, without a name.
constexpr TextId OWN_PRIZE_LINE = 2769 /*获得了%s*/;
std::string prizeLine(TextId pattern, const treasure::DrawLog&);
