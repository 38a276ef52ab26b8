#pragma once
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// What a group puts together of others, from back to front.
struct PlacedGroup {
    std::string group;
    Transform at;
    float opacity = 1;
    Motion moves;
    std::string figure;  // in place of a group: the model of who stands there
};
std::vector<PlacedGroup> putsOf(std::string_view group);
std::vector<PlacedGroup> movingPartsOf(std::string_view group);  // also those inside of what it puts

ShapeBox frameOf(std::string_view layer);  // nothing of it is shown outside
std::vector<std::string> groupsOf(const std::string& place);
// A group's own size: without light and shadow around it. Its 0,0 is in the middle, and if it stands at the lower edge.
ShapeBox bodyBox(std::string_view group);
ShapeBox stillBox(std::string_view group,
                  const ShapeBox& within);  // around what of it does not move, a little too wide

// Some places are read by other threads while nothing else is to be done: whoever opens the town need not wait.
void readPlacesAhead();
