#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/paint/bitmap.h"
#include "platform/paint/transform.h"
#include "platform/words.h"

// Drawn pictures. The files in res/look/ hold named groups of shapes; a Drawing fills them with colours and draws them
// at any size, turned and placed as wanted. In groups and drawings y grows downwards. The groups of a place, such as
// "town/dojo" in res/look/places/town.xml, are read when the first of them is wanted.

// What a drawing fills into the slots of a group ("hair", "main"), and how much lighter or darker it makes all of it.
struct Inks {
    std::vector<std::pair<std::string, Color>> slots;
    float shade = 0, opacity = 1;
    bool flat = false;   // plain colours without lines, as shadows are
    bool still = false;  // without the parts that move by themselves
};

// The paper rim around shapes: how far it reaches out of their lines, in the units of the group.
struct Rim {
    float width = 4.5f;
    Color color{0xFF, 0xF7, 0xE6};
};

// Notes what is to be drawn; `paint` draws it, and may do so on other threads: a large one in strips.
class Drawing {
public:
    Drawing() = default;  // no picture
    Drawing(int width, int height);
    Drawing(Bitmap);
    // Only a part of the picture, in pixels, which is clear elsewhere; it may also reach out, as light does. Its strips
    // and its bitmap are as large as the part.
    struct Part {
        int left = 0, top = 0, width = 0, height = 0;
    };
    Drawing(int width, int height, const Part&);

    int width() const { return _width; }
    int height() const { return _height; }
    const Part& part() const { return _part; }
    Bitmap paint() const;
    void paint(const Strip&) const;         // of a clear bitmap as large as this
    int strips(bool atOnce = false) const;  // into which it is worth to be parted, more when somebody waits for it

    // `place` takes the group's units to pixels. `from` and `to` choose some of its shapes.
    void draw(std::string_view group, const Transform& place, const Inks& inks = {}, int from = 0, int to = 1000);
    // The rim around the same shapes. Comes first; where pictures are put together, before all of them.
    void rim(std::string_view group, const Transform& place, const Rim& = {}, int from = 0, int to = 1000);

    // What code draws itself: a path of absolute M, L, C and Z commands.
    void fill(const std::string& path, const Transform& place, Color top, Color bottom, float opacity = 1);
    void line(const std::string& path, const Transform& place, float width, Color, float opacity = 1);
    void glow(Point at, float radius, const Transform& place, Color, float opacity = 1);  // strongest in the middle
    // Darkens what lies above an edge, most where it touches it. The points go from left to right.
    void shadow(const std::vector<Point>& edge, float high, const Transform& place, Color, float opacity);

    // Whatever else is done to all pixels. It uses nothing that may change until then.
    void then(std::function<void(Bitmap&)> step);
    Drawing take() { return std::move(*this); }

private:
    int _width = 0, _height = 0;
    Part _part;
    bool _whole = false;  // cannot be parted
    std::vector<std::function<void(const Strip&)>> _steps;
    std::shared_ptr<const void> _groups;  // which the steps draw
    Transform inPart(const Transform& place) const { return moved(float(-_part.left), float(-_part.top)) * place; }
};

struct ShapeBox {
    float left = 0, top = 0, right = 0, bottom = 0;
};
bool hasShapes(std::string_view group);
ShapeBox shapeBox(std::string_view group, bool rim = true, const Transform& turn = {});  // with lines and glows
Point shapeJoint(std::string_view group);                                                // where a part turns
