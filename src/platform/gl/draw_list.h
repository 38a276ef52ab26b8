#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

struct Vertex {
    float x, y, u, v;  // x, y: pixels from the top left; u, v: 0 to 1 on the page
    uint32_t color;    // multiplied by alpha, red in the lowest byte
};

// How a shape is coloured. Without a graphics card, `Opaque` takes a third of the time, and `Plain` a tenth.
struct Paint {
    enum Colors : uint8_t { Picture, GreyPicture, Plain } colors = Picture;
    enum Blend : uint8_t { Over, Opaque, Erase } blend = Over;
    bool exact = false;  // each pixel of the page becomes exactly one on the screen

    bool operator==(const Paint& other) const {
        return colors == other.colors && blend == other.blend && exact == other.exact;
    }
};

struct PixelBox {
    float left, top, right, bottom;

    bool operator==(const PixelBox& other) const {
        return left == other.left && top == other.top && right == other.right && bottom == other.bottom;
    }

    bool touches(const PixelBox& other) const {
        return left < other.right && right > other.left && top < other.bottom && bottom > other.top;
    }

    bool contains(const PixelBox& other) const {
        return left <= other.left && right >= other.right && top <= other.top && bottom >= other.bottom;
    }

    float area() const { return (right - left) * (bottom - top); }

    PixelBox common(const PixelBox& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
};

// Convex shapes in the order in which they are drawn.
struct DrawList {
    struct Shape {
        PixelBox seen;  // the shape draws nothing outside this box
        uint32_t page;
        Paint paint;
        uint32_t first, count;  // of its corners in `vertices`, in order around the shape
        bool solid = false;     // where its page is opaque, the shape hides what lies below
    };

    std::vector<Vertex> vertices;
    std::vector<Shape> shapes;

    void add(const PixelBox& seen, uint32_t page, Paint, const Vertex* corners, size_t count, bool solid = false);
    void cut(size_t left);  // keeps only so many shapes
    // If the last shape hides all of this box, removes the others and returns true.
    bool dropHidden(const PixelBox& all);
    void clear() { cut(0); }
    PixelBox hides(const Shape&) const;  // the area in which nothing below the shape can be seen
};

// An area in which all shapes before `first` are hidden. Pictures side by side can form one cover together.
struct Cover {
    PixelBox box;
    size_t first;
    bool saves;  // it spares drawing large shapes below it
};

std::vector<Cover> coversIn(const DrawList&);
// Splits the boxes where a cover that saves work spans their whole width.
std::vector<PixelBox> partedBy(const std::vector<Cover>&, const std::vector<PixelBox>&);

// The boxes in which the picture of `after` may differ from that of `before`. Outside of them both lists draw the same
// shapes in the same order. The boxes don't overlap. The result is empty when nothing has changed, and one box of the
// whole size when it is cheapest to draw everything.
std::vector<PixelBox> changesBetween(const DrawList& before, const DrawList& after, int width, int height);
