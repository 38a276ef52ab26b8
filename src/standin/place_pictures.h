#pragma once
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// Pictures of res/look/places/:
//   place/town/terrace-4     a layer in the place's own 720 x 1280
//   place/town/terrace-4/1   the same layer 720 further right, /-1 further left
//   look/town/tower          a group, as large as its body; its light reaches out
// What moves by itself is not painted: `movingIn` tells where it stands.
class PlacePicture {
public:
    explicit PlacePicture(std::string_view path);
    explicit operator bool() const { return !_group.empty(); }
    Drawing draw(float density) const;
    std::vector<Figures::Standing> movingIn() const;

private:
    std::string _group;
    ShapeBox _frame;                             // how large it is
    ShapeBox _within{-1e4f, -1e4f, 1e4f, 1e4f};  // nothing else of it is shown
};
