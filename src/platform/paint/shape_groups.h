#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// The groups of res/look/ as they were read. Drawing uses them.
struct Group;

struct Shape {
    enum class Kind : uint8_t { Fill, Line, Glow, Put } kind = Kind::Fill;
    // The colour slot; if it is empty, `color` is used. For a Put, the name of the group or figure that is put here.
    std::string name;
    Color color;
    std::optional<Color> bottom;  // the gradient's second colour, if the file gives it
    // The gradient's second colour as a shade of the first. A gradient from light to dark passes through the colour
    // itself.
    std::optional<float> until;
    float shade = 0, opacity = 1, line = 0;
    bool flat = false, open = false, round = false;  // round: the gradient runs from the middle to the corners
    bool fade = false;                               // fades out towards its edge, as light does
    bool figure = false;                             // a Put of a figure, which is named by its model
    Point centre;                                    // of a glow
    float radius = 0;
    std::vector<Point> points;
    std::vector<char> tags;
    std::vector<short> ends;
    const Group* put = nullptr;  // the group that a Put draws
    Transform at;                // the place of what a Put draws
};

struct Group {
    std::vector<Shape> shapes;
    Point joint;
    Motion moves;
    ShapeBox frame{0, 0, 720, 1280};  // of a layer: it shows nothing outside
    // The bounding box of its own shapes, without a rim and without the groups it puts.
    ShapeBox own{1e9f, 1e9f, -1e9f, -1e9f};
};

const Group& groupOf(std::string_view name);  // one that is missing is reported and empty
std::shared_ptr<const void> holdGroups();     // keeps all current groups in memory as long as the result exists
