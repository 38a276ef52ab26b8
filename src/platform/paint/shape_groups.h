#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// The groups of res/look/ as they are read, for the pen that draws them.
struct Group;
struct Shape {
    enum class Kind : uint8_t { Fill, Line, Glow, Put } kind = Kind::Fill;
    std::string name;  // of the slot that gives the colour (empty: `color` holds), or of what is put
    Color color;
    std::optional<Color> bottom;  // of a gradient that the file gives itself
    std::optional<float> until;   // the same in shades of the one colour; light to dark leads through the colour itself
    float shade = 0, opacity = 1, line = 0;
    bool flat = false, open = false, round = false;  // round: the gradient runs from the middle to the corners
    bool fade = false;                               // clear at the edge, as light is
    bool figure = false;                             // put is not a group, but a figure who is named by his model
    Point centre;                                    // of a glow
    float radius = 0;
    std::vector<Point> points;
    std::vector<char> tags;
    std::vector<short> ends;
    const Group* put = nullptr;  // another group as a whole
    Transform at;                // of what is put
};

struct Group {
    std::vector<Shape> shapes;
    Point joint;
    Motion moves;
    ShapeBox frame{0, 0, 720, 1280};  // of a layer: nothing of it is shown outside
    // Around its own shapes, without a rim and without what it puts.
    ShapeBox own{1e9f, 1e9f, -1e9f, -1e9f};
};

const Group& groupOf(std::string_view name);  // one that is missing is reported and empty
std::shared_ptr<const void> holdGroups();     // those that there are now stay as long
