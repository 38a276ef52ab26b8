#include "platform/paint/places.h"

#include <algorithm>

#include "platform/paint/shape_groups.h"

ShapeBox frameOf(std::string_view layer) { return groupOf(layer).frame; }

std::vector<PlacedGroup> putsOf(std::string_view group) {
    std::vector<PlacedGroup> all;
    for (const Shape& shape : groupOf(group).shapes)
        if (shape.put) all.push_back({shape.name, shape.at, shape.opacity, shape.put->moves});
    return all;
}

static void collectMoving(const Group& group, const Transform& place, float opacity, std::vector<PlacedGroup>& to) {
    for (const Shape& shape : group.shapes) {
        const Transform at = place * shape.at;
        if (shape.figure) to.push_back({"", at, opacity * shape.opacity, {Motion::Breathe}, shape.name});
        if (!shape.put) continue;
        if (shape.put->moves.way)
            to.push_back({shape.name, at, opacity * shape.opacity, shape.put->moves});
        else
            collectMoving(*shape.put, at, opacity * shape.opacity, to);
    }
}

std::vector<PlacedGroup> movingPartsOf(std::string_view group) {
    std::vector<PlacedGroup> all;
    collectMoving(groupOf(group), {}, 1, all);
    return all;
}

static void widenStill(ShapeBox& box, const Group& group, const Transform& place, const ShapeBox& within) {
    ShapeBox own{1e9f, 1e9f, -1e9f, -1e9f};
    if (group.own.right > group.own.left)
        for (const Point corner : {Point{group.own.left, group.own.top}, {group.own.right, group.own.bottom}}) {
            const Point at = place(corner);
            own = {std::min(own.left, at.x), std::min(own.top, at.y), std::max(own.right, at.x),
                   std::max(own.bottom, at.y)};
        }
    own = {std::max(own.left, within.left), std::max(own.top, within.top), std::min(own.right, within.right),
           std::min(own.bottom, within.bottom)};
    if (own.right > own.left && own.bottom > own.top)
        box = {std::min(box.left, own.left), std::min(box.top, own.top), std::max(box.right, own.right),
               std::max(box.bottom, own.bottom)};
    for (const Shape& shape : group.shapes)
        if (shape.put && !shape.put->moves.way) widenStill(box, *shape.put, place * shape.at, within);
}

ShapeBox stillBox(std::string_view group, const ShapeBox& within) {
    ShapeBox box{1e9f, 1e9f, -1e9f, -1e9f};
    widenStill(box, groupOf(group), {}, within);
    return box.right > box.left ? box : ShapeBox();
}
