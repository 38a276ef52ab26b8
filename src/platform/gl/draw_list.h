#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

struct Vertex {
    float x, y, u, v;  // pixels from the top left; parts of the page
    uint32_t color;    // multiplied by alpha, red in the lowest byte
};

// How a shape gets its colours. Opaque ones and those without a picture take a third and a tenth of the time where
// there is no graphics card.
struct Paint {
    enum Colors : uint8_t { Picture, GreyPicture, Plain } colors = Picture;
    enum Blend : uint8_t { Over, Opaque, Erase } blend = Over;
    bool exact = false;  // one pixel of the page for each one drawn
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
        PixelBox seen;  // nothing of it lies outside
        uint32_t page;
        Paint paint;
        uint32_t first, count;  // its corners, walked around
        bool solid = false;     // nothing shines through where its page is opaque
    };
    std::vector<Vertex> vertices;
    std::vector<Shape> shapes;

    void add(const PixelBox& seen, uint32_t page, Paint, const Vertex* corners, size_t count, bool solid = false);
    void cut(size_t left);                 // shapes
    bool dropHidden(const PixelBox& all);  // by the last shape, if that hides all; false otherwise
    void clear() { cut(0); }
    PixelBox hides(const Shape&) const;  // where nothing is seen of what lies below it
};

// What hides all that was drawn before shape `first`; pictures side by side do so together.
struct Cover {
    PixelBox box;
    size_t first;
    bool saves;  // much would be drawn for nothing
};
std::vector<Cover> coversIn(const DrawList&);
// These boxes, parted where a cover that saves work reaches over their whole width.
std::vector<PixelBox> partedBy(const std::vector<Cover>&, const std::vector<PixelBox>&);

// Where a picture of `after` may differ from one of `before`: outside of these boxes, no two of which overlap, the same
// shapes are drawn in the same order. Empty when nothing has changed, and one box of the whole size when that is the
// cheapest to draw.
std::vector<PixelBox> changesBetween(const DrawList& before, const DrawList& after, int width, int height);
