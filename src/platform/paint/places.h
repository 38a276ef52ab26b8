#pragma once
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// One of the groups that another group is composed of. They are listed from back to front.
struct PlacedGroup {
    std::string group;
    Transform at;
    float opacity = 1;
    Motion moves;
    std::string figure;  // if set, the model of a figure that stands here, instead of a group
};

std::vector<PlacedGroup> putsOf(std::string_view group);
std::vector<PlacedGroup> movingPartsOf(std::string_view group);  // also the moving parts of the groups inside it

ShapeBox frameOf(std::string_view layer);  // the layer shows nothing outside of it
std::vector<std::string> groupsOf(const std::string& place);
// A group's own size, without the light and shadow around it. Its 0,0 is in the middle; for a group that stands on the
// ground, in the middle of the lower edge.
ShapeBox bodyBox(std::string_view group);
// The area of the group's parts that don't move, within these limits. It may be slightly too large.
ShapeBox stillBox(std::string_view group, const ShapeBox& within);

// Lets idle threads read some places in advance, so that the town opens without waiting for them.
void readPlacesAhead();
