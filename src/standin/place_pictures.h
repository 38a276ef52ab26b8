#pragma once
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// Pictures of res/look/places/:
//   place/town/terrace-4     a layer in the place's own 720 x 1280
//   place/town/terrace-4/1   the same layer 720 further right, /-1 further left,
//                            /above, /below what a taller screen shows of it
//   look/town/dojo           a group, as large as its body; its light reaches out
//   strip/doors-island/maze  a layer as large as its `width` and `foot` say, behind a row of words. On a tablet its
//                            calm left side goes on; a narrower widget shows its right side
// What moves by itself is not painted: `movingIn` tells where it stands.
class PlacePicture {
public:
    explicit PlacePicture(std::string_view path);
    explicit operator bool() const { return !_group.empty(); }
    Drawing draw(float density) const;
    std::vector<Figures::Standing> movingIn() const;
    float middle() const { return _strip ? 1 : .5f; }  // see Figures

private:
    std::string _group;
    bool _strip = false;
    ShapeBox _frame;                             // how large it is
    ShapeBox _within{-1e4f, -1e4f, 1e4f, 1e4f};  // nothing else of it is shown
};
