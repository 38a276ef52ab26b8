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
    bool lost() const;  // its graphics context no longer exists

private:
    const uint32_t _context;
    uint32_t _texture = 0, _buffer = 0;
    friend class Renderer;
};

// The one place that talks to the graphics card. Without a target it draws in the window.
class Renderer {
public:
    static Renderer& get();        // opens a context without a window when there is none
    static void lost();            // call it when the context is gone: the next `get` starts anew
    static uint32_t generation();  // how many contexts have been lost

    Pages pages;
    // Call it once a frame, before drawing. Afterwards all pictures from `pages.add` and `keep` are ready to be drawn,
    // except those that were asked for as `Later`. False when no other picture was new.
    bool finishPictures();
    // Call it after a frame. If the frame has time left, it prepares what would delay a later one.
    void prepare(bool painted, bool whole, int width, int height);
    static bool rests();  // little has happened for some frames
    // Clears and draws the inside of each box. The boxes must not overlap.
    void draw(const DrawList&, const Target*, int width, int height, bool opaque, const std::vector<PixelBox>& within);
    void show(const Target&);  // in the window
    Bitmap read(const Target&);
    PageSpot keep(DrawList, int width, int height);  // is drawn on a page by `finishPictures`

private:
    Renderer();
    uint32_t _programs[3] = {}, _buffers[2];  // made when first needed

    // Consecutive shapes of one page, drawn with a single call.
    struct Batch {
        uint32_t page;
        Paint paint;
        size_t vertex, index, count;

        bool isLike(const Batch& other) const {
            return page == other.page && paint == other.paint && vertex == other.vertex;
        }
    };

    struct Batches {  // the batches of one box
        size_t next, end;
        bool covered;  // its first shape hides all below it, so that it needn't be cleared
    };

    struct Kept {
        DrawList list;
        PageSpot spot;
    };

    std::vector<Kept> _kept;
    int _idle = 0, _unpainted = 0;    // frames in a row without new pictures; `_idle`: also without a complete redraw
    size_t _waysReady = 0;            // how many ways of drawing the driver is prepared for
    std::unique_ptr<Target> _keeper;  // the target for `keep`, reused for pictures of similar size
    std::vector<Batch> _batches;
    std::vector<uint16_t> _indices;
    Batches batch(const DrawList&, const std::vector<Cover>&, const PixelBox& within);
    void use(const Batch&, int width, int height, bool upright);
};
