#pragma once
#include "frame/reddot.h"
#include "platform/widgets/node.h"

// The red dot of a building at the end of its name, which stands below the middle of it.
inline RedDot atName(const Node& building, Node* name, int64_t type = RedDot::Plain, bool left = false) {
    const Size size = {std::max(building.size().width, building.arrangement().width),
                       std::max(building.size().height, building.arrangement().height)};  // it may not stand yet
    const float half = name ? name->wanted().width / 2 - 10 : 0;
    return {.pushType = type, .dx = (left ? -half : half) - size.width / 2, .dy = -size.height};
}
