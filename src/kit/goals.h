#pragma once
#include <functional>

#include "cache/goal.h"

class Node;
class UIBase;

using Claim = std::function<void(const Goal&)>;

// Draws a goal. Roles of its row: "text", "progress", "bar", "rewards" (a list), and the buttons or marks "claim", "go"
// and "done", of which one is visible. If a row has no "go", an open goal shows a grey "claim", and a tap on it calls
// `go`.
void drawGoal(Node& row, const Goal&, const Claim& claim, const Claim& go = nullptr);

// Fills the list of role "goals". `go` opens the screen where the player can work on a goal. Without it, the go button
// only closes this screen. `more` draws whatever else a row has.
using DrawMore = std::function<void(Node& row, const Goal&)>;
void drawGoals(UIBase&, std::vector<Goal>, Claim claim, Claim go = nullptr, DrawMore more = nullptr);

// Draws reward boxes along a bar. Roles: "boxes" (an empty panel as wide as the bar), "boxBar" (the bar), "boxPoints"
// (the points so far) and "box" (a hidden box that is copied). Roles of a box: "picture", "effect", "need" and "open".
// A tap on a box, or on its "open", claims the reward if it is ready. Otherwise it shows the content.
struct BoxLook {
    std::vector<float> places;  // in percent of the bar; if empty, they follow from the needed points
    Claim preview;              // shows a box's content; null: UIRewardBox does
};

void drawBoxes(UIBase&, const std::vector<Goal>&, const Claim& claim, const BoxLook& = {});
void drawBox(Node& box, const Goal&, size_t index, size_t count);  // for a box that stands in the layout; index from 0
// How far the bar must be filled, in percent, if the boxes with these needs stand at these places.
float barPercent(int64_t have, const std::vector<int64_t>& needs, const std::vector<float>& places);
