#pragma once
#include "platform/gl/pages.h"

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

// Triangles in the order in which they are drawn. Those that follow each other on one page are drawn at once.
struct DrawList {
    struct Batch {
        uint32_t page;
        Paint paint;
        size_t vertex, index, count;
    };
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Batch> batches;

    void fan(uint32_t page, Paint, const Vertex* corners, size_t count);  // a convex shape, walked around
    void clear();
};

// A picture to draw on, with a clear margin of one pixel.
class Target {
public:
    Target(int width, int height);
    ~Target();
    Target(const Target&) = delete;
    const int width, height;
    bool lost() const;  // together with its context

private:
    const uint32_t _context;
    uint32_t _texture = 0, _buffer = 0;
    friend class Renderer;
};

// The one place that talks to the graphics card. Without a target it draws in the window.
class Renderer {
public:
    static Renderer& get();        // opens a context without a window when there is none
    static void lost();            // the context and all that it held are gone: begins anew
    static uint32_t generation();  // counts that

    Pages pages;
    void clear(const Target*, bool opaque);
    void draw(const DrawList&, const Target*, int width, int height);
    Bitmap read(const Target*, int width, int height);
    PageSpot keep(const Target&);  // copies it to a page

private:
    Renderer();
    uint32_t _programs[3] = {}, _buffers[2];  // those that were needed
};
