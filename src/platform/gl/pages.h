#pragma once
#include <algorithm>
#include <atomic>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "platform/paint/bitmap.h"

// Where a picture, a letter or the corner of a box lies on the graphics card. Many small ones share a page, so that
// they are drawn together.
struct PageSpot {
    uint32_t page = 0;  // 0: none. Pages are never numbered twice
    int x = 0, y = 0, width = 0, height = 0;
    bool opaque = false;  // surely
};

// How urgently the pictures are needed that are drawn.
enum class Need : uint8_t {
    Now,    // the frame waits for them
    Later,  // others paint them from the next frame on, when nothing else is to be done
    Known,  // only those that are there: none is added that takes long
};

class Pages {
public:
    Pages();
    ~Pages();

    bool has(const PageSpot& spot) const;
    PageSpot add(Bitmap);
    // For a picture that other threads paint, in so many strips; `upload` waits for them. What `paint` throws is
    // reported, and the picture stays clear.
    PageSpot add(int width, int height, int strips, std::function<void(const Strip&)> paint);
    // What is asked for while one of these lives is needed no sooner than it says.
    class Needed {
    public:
        Needed(Pages& pages, Need need) : _need(pages._need), _before(_need) { _need = std::max(_need, need); }
        ~Needed() { _need = _before; }
        Needed(const Needed&) = delete;

    private:
        Need& _need;
        const Need _before;
    };
    Need need() const { return _need; }
    bool isForLater() const { return _need != Need::Now; }
    bool hasRoomForLater() const;                  // memory isn't short, and nothing is being painted
    bool makeRoomForLater(int width, int height);  // for one of that size, without taking what was used just now
    bool isComplete() const { return _waiting.empty(); }
    void want(const PageSpot&);               // in this frame, though it was for later
    bool waitsFor(const PageSpot&);           // it is for later and isn't painted yet
    void giveUp(const PageSpot&);             // nobody will ask for it again: if it isn't painted yet, it needn't be
    PageSpot reserve(int width, int height);  // for what the graphics card draws itself
    PageSpot white();

    struct Piece {
        int left, top, right, bottom;  // in the picture
        bool solid;                    // no clear pixel
    };
    struct Page {
        uint32_t texture = 0;  // see textureOf
        int width, height;
        uint64_t used;        // frame
        bool unseen = false;  // painted ahead, and not drawn yet
        std::unique_ptr<struct Packer> packer;
        bool opaque = false;  // one picture without a clear pixel
        struct Picture {
            int x, y;
            std::vector<Piece> pieces;
        };
        std::vector<Picture> pictures;  // the larger ones that are neither opaque nor all clear
        bool left = false;              // nobody will ask for it again: it goes with this frame
        ~Page();
    };
    Page& use(uint32_t page);
    const std::vector<Piece>& piecesOf(const PageSpot&);  // where there is something; empty if that isn't known
    uint32_t textureOf(uint32_t page);
    bool upload();      // all that was added; false when nothing of that was wanted now
    void nextFrame();   // frees what was not drawn for the longest time when there is too much
    void dropUnused();  // all that the last frame did not draw
    // For a frame with time left: the next pictures find memory, also those that fill the screen, whose size this is.
    void prepare(int width, int height);

private:
    const uint32_t _before;  // numbers that went to pages of a context that is gone
    Need _need = Need::Now;
    std::vector<std::unique_ptr<Page>> _pages;
    struct Waiting {
        const PageSpot spot;
        bool later;
        Bitmap bitmap;
        std::function<void(const Strip&)> paint;
        std::atomic<int> unpainted;  // strips
        bool isBegun = false;
        std::atomic<bool> isGivenUp = false;
        std::once_flag begun;
        std::vector<uint8_t> alphas;  // what all pixels of a row's cells have, and what some have
        std::mutex mutex;
        std::string trouble;
        Waiting(PageSpot spot, Bitmap bitmap, int strips, bool later = false)
            : spot(spot), later(later), bitmap(std::move(bitmap)), unpainted(strips) {}
    };
    std::list<Waiting> _waiting;       // where they stay while others paint them
    std::atomic<bool> _ends = false;   // nobody wants them any more
    uint32_t _small = 0, _medium = 0;  // the pages that many things share
    uint64_t _frame = 1;
    // Of the sizes that are needed most: the driver takes its time to make a new one.
    std::vector<std::unique_ptr<Page>> _spare;
    std::pair<int, int> _screen;
    PageSpot reserve(int width, int height, bool small);
    bool wantsSpare(int width, int height) const;
    void begin(Waiting&);
    uint32_t open(int width, int height);
    void makeRoom(size_t wanted);  // pixels
    size_t held() const;
    size_t most() const;
    std::unique_ptr<Page>* oldest(const std::function<bool(const Page&)>& fits);  // that is not shown
};
