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

// The place of a picture, a letter or a box's corner in the graphics card's memory. Many small ones share a page (a
// texture), so that they can be drawn together.
struct PageSpot {
    uint32_t page = 0;  // 0: none. Pages are never numbered twice
    int x = 0, y = 0, width = 0, height = 0;
    bool opaque = false;  // true only if known to be
};

// How urgently the pictures are needed that are asked for.
enum class Need : uint8_t {
    Now,    // the frame waits for them
    Later,  // other threads paint them from the next frame on, when they have nothing else to do
    Known,  // only pictures that exist are used; none that takes long is made
};

class Pages {
public:
    Pages();
    ~Pages();

    bool has(const PageSpot& spot) const;
    PageSpot add(Bitmap);
    // For a picture that other threads paint in so many strips; `upload` waits for them. If `paint` throws, that is
    // reported and the picture stays transparent.
    PageSpot add(int width, int height, int strips, std::function<void(const Strip&)> paint);

    // While a `Needed` lives, all pictures that are asked for are at most as urgent as it says.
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
    bool hasRoomForLater() const;  // memory isn't short, and nothing is being painted
    // Frees old pages for a picture of that size; false when that isn't enough.
    bool makeRoomForLater(int width, int height);
    bool isComplete() const { return _waiting.empty(); }
    void want(const PageSpot&);      // paint it for this frame, although it was asked for as `Later`
    bool waitsFor(const PageSpot&);  // it was asked for as `Later` and isn't painted yet
    // The picture isn't needed any more: if it isn't painted yet, it never will be.
    void giveUp(const PageSpot&);
    PageSpot reserve(int width, int height);  // for pictures that the graphics card itself draws on the page
    PageSpot white();

    struct Piece {
        int left, top, right, bottom;  // in the picture
        bool solid;                    // it has no transparent pixel
    };

    struct Page {
        uint32_t texture = 0;  // see textureOf
        int width, height;
        uint64_t used;        // the last frame that used it
        bool unseen = false;  // painted ahead, and not drawn yet
        std::unique_ptr<struct Packer> packer;
        bool opaque = false;  // the page is a single picture without transparent pixels

        struct Picture {
            int x, y;
            std::vector<Piece> pieces;
        };

        std::vector<Picture> pictures;  // the larger ones that are partly transparent
        bool left = false;              // nobody needs it any more: it is freed after this frame
        ~Page();
    };

    Page& use(uint32_t page);
    // The parts of the picture that aren't transparent; empty if unknown.
    const std::vector<Piece>& piecesOf(const PageSpot&);
    uint32_t textureOf(uint32_t page);
    bool upload();      // copies new pictures to the graphics card; false when none was urgent
    void nextFrame();   // when memory is short, frees the pages that were unused for longest
    void dropUnused();  // frees all pages that the last frame did not draw
    // For a frame with time left: gets memory for the next pictures. `width` and `height` are the screen's, since some
    // pictures fill it.
    void prepare(int width, int height);

private:
    const uint32_t _before;  // the last page number of the previous, lost context
    Need _need = Need::Now;
    std::vector<std::unique_ptr<Page>> _pages;

    struct Waiting {
        const PageSpot spot;
        bool later;
        Bitmap bitmap;
        std::function<void(const Strip&)> paint;
        std::atomic<int> unpainted;  // strips that aren't painted yet
        bool isBegun = false;
        std::atomic<bool> isGivenUp = false;
        std::once_flag begun;
        // For each row of pixels and each cell in it: the bits that all its alpha values share, and those that any has.
        std::vector<uint8_t> alphas;
        std::mutex mutex;
        std::string trouble;

        Waiting(PageSpot spot, Bitmap bitmap, int strips, bool later = false)
            : spot(spot), later(later), bitmap(std::move(bitmap)), unpainted(strips) {}
    };

    std::list<Waiting> _waiting;       // a list, since other threads hold references to its elements
    std::atomic<bool> _ends = false;   // set by the destructor: don't paint any more
    uint32_t _small = 0, _medium = 0;  // the current shared pages, for small and for medium pictures
    uint64_t _frame = 1;
    // Unused pages of the most common sizes, made in advance since the driver takes long to make one.
    std::vector<std::unique_ptr<Page>> _spare;
    std::pair<int, int> _screen;
    PageSpot reserve(int width, int height, bool small);
    bool wantsSpare(int width, int height) const;
    void begin(Waiting&);
    uint32_t open(int width, int height);
    void makeRoom(size_t wanted);  // pixels
    size_t held() const;
    size_t most() const;
    std::unique_ptr<Page>* oldest(const std::function<bool(const Page&)>& fits);  // of the pages that aren't shown now
};
