#pragma once
#include <functional>

#include "cache/goal.h"

class Node;
class UIBase;

using Claim = std::function<void(const Goal&)>;

// A goal's row, by the roles "text", "progress", "bar", "rewards" (a list) and one of "claim", "go" and "done". In a
// row without "go", "claim" also stands for an open goal: grey, and a tap on it is given to `go`.
void drawGoal(Node& row, const Goal&, const Claim& claim, const Claim& go = nullptr);

// The list of role "goals". `go` leads to where a goal is advanced; without it the go button closes the screen. `more`
// adds what else a row shows.
using DrawMore = std::function<void(Node& row, const Goal&)>;
void drawGoals(UIBase&, std::vector<Goal>, Claim claim, Claim go = nullptr, DrawMore more = nullptr);

// Boxes along a bar: closed, glowing or open. Roles: "boxes" is an empty panel as wide as the bar, "boxBar" the bar,
// "boxPoints" the points held, "box" a hidden box to copy, with "picture", "effect" and "need". A tap on it (or on its
// "open") claims a box that is ready and shows what any other one holds.
struct BoxLook {
    std::vector<float> places;  // in percent of the bar; without them by their needs
    Claim preview;              // in place of UIRewardBox
};
void drawBoxes(UIBase&, const std::vector<Goal>&, const Claim& claim, const BoxLook& = {});
void drawBox(Node& box, const Goal&, size_t index, size_t count);  // one that the layout has placed; index from 0
// How far the bar is filled where the boxes of these needs stand at these places.
float barPercent(int64_t have, const std::vector<int64_t>& needs, const std::vector<float>& places);
