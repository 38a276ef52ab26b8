#pragma once
#include "frame/reddot.h"
#include "platform/widgets/node.h"

// The place for a building's red dot: at the end of its name, or with `left` at the beginning. The name stands centred
// below the building.
inline RedDot atName(const Node& building, Node* name, int64_t type = RedDot::Plain, bool left = false) {
    const Size size = {std::max(building.size().width, building.arrangement().width),
                       std::max(building.size().height, building.arrangement().height)};  // size() may still be 0
    const float half = name ? name->wanted().width / 2 - 10 : 0;
    return {.pushType = type, .dx = (left ? -half : half) - size.width / 2, .dy = -size.height};
}
