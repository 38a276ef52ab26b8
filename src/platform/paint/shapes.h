#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/paint/bitmap.h"
#include "platform/paint/transform.h"
#include "platform/words.h"

// Drawn pictures. The files in res/look/ contain named groups of shapes. A Drawing fills them with colours and draws
// them at any size, angle and place. In groups and drawings y grows downwards. The groups of a place, such as
// "town/dojo" in res/look/places/town.xml, are read when the first of them is needed.

// The colours for a group's slots ("hair", "main"), and how the whole group is made lighter or darker.
struct Inks {
    std::vector<std::pair<std::string, Color>> slots;
    float shade = 0, opacity = 1;
    bool flat = false;   // plain colours without lines, as shadows are
    bool still = false;  // without the parts that move by themselves
};

// The paper rim around shapes. `width` is the distance from their lines to its edge, in the group's units.
struct Rim {
    float width = 4.5f;
    Color color{0xFF, 0xF7, 0xE6};
};

// Records what is to be drawn. `paint` draws it later, possibly on other threads, and a large picture in several
// strips.
class Drawing {
public:
    Drawing() = default;  // no picture
    Drawing(int width, int height);
    Drawing(Bitmap);

    // A Drawing can be limited to a part of the picture, given in pixels. The rest is transparent then. The part may
    // exceed the picture, as light does. Strips and bitmap have the size of the part.
    struct Part {
        int left = 0, top = 0, width = 0, height = 0;
    };

    Drawing(int width, int height, const Part&);

    int width() const { return _width; }
    int height() const { return _height; }
    const Part& part() const { return _part; }
    Bitmap paint() const;
    void paint(const Strip&) const;  // draws some rows; the bitmap must be transparent and of the same size
    // How many strips are worth painting separately. There are more when somebody waits for the picture.
    int strips(bool atOnce = false) const;

    // `place` takes the group's units to pixels. `from` and `to` choose some of its shapes.
    void draw(std::string_view group, const Transform& place, const Inks& inks = {}, int from = 0, int to = 1000);
    // Draws the rim of the same shapes. Call it before `draw`. For several groups that form one figure, draw all rims
    // first.
    void rim(std::string_view group, const Transform& place, const Rim& = {}, int from = 0, int to = 1000);

    // Shapes that code draws itself. Paths consist of absolute M, L, C and Z commands.
    void fill(const std::string& path, const Transform& place, Color top, Color bottom, float opacity = 1);
    void line(const std::string& path, const Transform& place, float width, Color, float opacity = 1);
    void glow(Point at, float radius, const Transform& place, Color, float opacity = 1);  // strongest in the middle
    // Darkens what lies above an edge, most where it touches it. The points go from left to right.
    void shadow(const std::vector<Point>& edge, float high, const Transform& place, Color, float opacity);

    // Adds any other change to all pixels. `step` runs later, so it must not use anything that may change until then.
    void then(std::function<void(Bitmap&)> step);
    Drawing take() { return std::move(*this); }

private:
    int _width = 0, _height = 0;
    Part _part;
    bool _whole = false;  // can't be painted in strips
    std::vector<std::function<void(const Strip&)>> _steps;
    std::shared_ptr<const void> _groups;  // keeps the groups alive that the steps draw
    Transform inPart(const Transform& place) const { return moved(float(-_part.left), float(-_part.top)) * place; }
};

struct ShapeBox {
    float left = 0, top = 0, right = 0, bottom = 0;
};

bool hasShapes(std::string_view group);
ShapeBox shapeBox(std::string_view group, bool rim = true, const Transform& turn = {});  // with lines and glows
Point shapeJoint(std::string_view group);                                                // where a part turns
