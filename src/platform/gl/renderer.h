#pragma once
#include "platform/gl/draw_list.h"
#include "platform/gl/pages.h"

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
    // Once a frame, before it is drawn: what was added to the pages and kept on them is there afterwards. False when
    // that is nothing.
    bool finishPictures();
    // After a frame. When it has time left, gets ready what a later one would wait for.
    void prepare(bool painted, bool whole, int width, int height);
    static bool rests();  // little has happened for some frames
    // What lies within each of these boxes, no two of which overlap, is cleared and drawn anew.
    void draw(const DrawList&, const Target*, int width, int height, bool opaque, const std::vector<PixelBox>& within);
    void show(const Target&);  // in the window
    Bitmap read(const Target&);
    PageSpot keep(DrawList, int width, int height);  // is drawn on a page by `finishPictures`

private:
    Renderer();
    uint32_t _programs[3] = {}, _buffers[2];  // those that were needed
    struct Batch {                            // shapes that follow each other on one page are drawn at once
        uint32_t page;
        Paint paint;
        size_t vertex, index, count;
        bool isLike(const Batch& other) const {
            return page == other.page && paint == other.paint && vertex == other.vertex;
        }
    };
    struct Batches {  // of one box
        size_t next, end;
        bool covered;  // by its first shape
    };
    struct Kept {
        DrawList list;
        PageSpot spot;
    };
    std::vector<Kept> _kept;
    int _idle = 0, _unpainted = 0;    // frames in a row
    size_t _waysReady = 0;            // of drawing, for which the driver has a program
    std::unique_ptr<Target> _keeper;  // many of one size need one target
    std::vector<Batch> _batches;
    std::vector<uint16_t> _indices;
    Batches batch(const DrawList&, const std::vector<Cover>&, const PixelBox& within);
    void use(const Batch&, int width, int height, bool upright);
};
