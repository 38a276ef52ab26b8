#include "platform/gl/pages.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>
#include <new>
#include <utility>

#include "platform/crew.h"
#include "platform/paint/pixels.h"
#include "platform/words.h"

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb_rect_pack.h>

// Letters, icons and corners have pages of their own, apart from larger pictures. A screen draws hundreds of them in
// changing order, which is fast only on one page. Pages aren't larger since the driver clears each new one.
static constexpr int SIDE = 1024, SMALL = 200;

struct Packer {
    stbrp_context context;
    stbrp_node nodes[SIDE];
    Packer() { stbrp_init_target(&context, SIDE, SIDE, nodes, SIDE); }
};

static bool getsOwnPage(int width, int height) {
    constexpr int LONGEST = 1000, LARGE = 300000;  // pixels
    return std::max(width, height) > LONGEST || width * height > LARGE;
}

static uint32_t lastNumber = 0;
Pages::Pages() : _before(lastNumber), _pages(1) {}

Pages::~Pages() {
    _ends = true;  // this thread can't paint any more: FreeType is already closed when the program ends
    for (Waiting& waiting : _waiting)
        if (waiting.isBegun) Crew::get().finish(waiting.unpainted);
}

Pages::Page::~Page() { glDeleteTextures(1, &texture); }

bool Pages::has(const PageSpot& spot) const {
    if (spot.page <= _before || spot.page - _before >= _pages.size()) return false;
    const Page* page = _pages[spot.page - _before].get();
    return page && !page->left;
}

static std::unique_ptr<Pages::Page> newPage(int width, int height) {
    auto page = std::make_unique<Pages::Page>();
    page->width = width;
    page->height = height;
    return page;
}

static void makeTexture(Pages::Page& page) {
    glGenTextures(1, &page.texture);
    glBindTexture(GL_TEXTURE_2D, page.texture);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, page.width, page.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

static size_t pixelsOf(const std::unique_ptr<Pages::Page>& page) {
    return page ? size_t(page->width) * size_t(page->height) : 0;
}

// The most pixels to keep. They suffice for the town together with a place that was opened from it, on a tablet nearly.
size_t Pages::most() const {
    constexpr size_t LEAST = 17 << 20, SCREENS = 10;  // pixels
    return std::max(LEAST, SCREENS * size_t(_screen.first) * size_t(_screen.second));
}

size_t Pages::held() const {
    size_t pixels = 0;
    for (const auto& page : _pages) pixels += pixelsOf(page);
    return pixels;
}

std::unique_ptr<Pages::Page>* Pages::oldest(const std::function<bool(const Page&)>& fits) {
    std::unique_ptr<Page>* found = nullptr;
    for (auto& page : _pages)
        if (page && page->used + 1 < _frame && (!found || page->used < (*found)->used) && fits(*page)) found = &page;
    return found;
}

uint32_t Pages::open(int width, int height) {
    const size_t wanted = size_t(width) * size_t(height);
    const auto fits = [&](const Page& page) { return page.width == width && page.height == height; };
    const auto spare = std::find_if(_spare.begin(), _spare.end(), [&](const auto& page) { return fits(*page); });
    std::unique_ptr<Page> made = newPage(width, height);
    if (spare != _spare.end()) {
        made = std::move(*spare);
        _spare.erase(spare);
    } else if (held() + wanted > most()) {  // reuse an old texture: the driver takes long to make a new one
        if (std::unique_ptr<Page>* const old = oldest(fits)) {
            std::swap(made->texture, (*old)->texture);
            old->reset();
        }
    }
    makeRoom(wanted);
    _pages.push_back(std::move(made));
    _pages.back()->used = _frame;
    _pages.back()->unseen = isForLater();
    return lastNumber = _before + uint32_t(_pages.size() - 1);
}

// The graphics card draws figures on the page itself. They share the page of the small pictures, since they are drawn
// in turns with them.
PageSpot Pages::reserve(int width, int height) {
    constexpr int FIGURE = 400;
    return reserve(width, height, std::max(width, height) <= FIGURE);
}

PageSpot Pages::reserve(int width, int height, bool small) {
    if (getsOwnPage(width, height)) {
        const bool fills = std::max(width, height) + 2 <= SIDE && width * height * 4 > SIDE * SIDE * 3;
        if (!fills) return {open(width, height), 0, 0, width, height, false};
        return {open(SIDE, SIDE), 1, 1, width, height, false};  // a page of that size usually exists already
    }
    uint32_t& shared = small ? _small : _medium;
    stbrp_rect wanted{0, stbrp_coord(width + 2), stbrp_coord(height + 2), 0, 0, 0};
    if (!has({shared, 0, 0, 0, 0, false}) || !stbrp_pack_rects(&use(shared).packer->context, &wanted, 1)) {
        shared = open(SIDE, SIDE);
        use(shared).packer = std::make_unique<Packer>();
        if (small) add({2, 2, std::vector<uint8_t>(16, 255)});
        stbrp_pack_rects(&use(shared).packer->context, &wanted, 1);
    }
    return {shared, wanted.x + 1, wanted.y + 1, width, height, false};
}

PageSpot Pages::white() {
    if (!has({_small, 0, 0, 0, 0, false})) reserve(1, 1);
    return {_small, 1, 1, 2, 2, true};
}

static bool isOpaque(const Strip& strip) {
    const size_t row = size_t(strip.of.width) * 4;
    for (size_t i = size_t(strip.from) * row + 3; i < size_t(strip.until) * row; i += 4)
        if (strip.of.rgba[i] != 255) return false;
    return true;
}

static constexpr int CELL = 64;  // pixels: transparent and solid areas are found in squares of this size
static size_t cellsIn(int side) { return size_t((side + CELL - 1) / CELL); }

static void noteAlphas(const Strip& strip, std::vector<uint8_t>& alphas) {
    const int width = strip.of.width;
    for (int row = strip.from; row < strip.until; ++row)
        for (int from = 0; from < width; from += CELL) {
            const uint8_t* pixel = &strip.of.rgba[(size_t(row) * size_t(width) + size_t(from)) * 4 + 3];
            uint8_t all = 255, some = 0;
            for (int x = from; x < std::min(from + CELL, width); ++x, pixel += 4) {
                all &= *pixel;
                some |= *pixel;
            }
            uint8_t* const noted = &alphas[(size_t(row) * cellsIn(width) + size_t(from / CELL)) * 2];
            noted[0] = all;
            noted[1] = some;
        }
}

static std::vector<Pages::Piece> piecesIn(const std::vector<uint8_t>& alphas, int width, int height) {
    enum State : uint8_t { Clear, Mixed, Solid };
    std::vector<Pages::Piece> pieces;
    const size_t cells = cellsIn(width);
    for (int top = 0; top < height; top += CELL) {
        const int bottom = std::min(top + CELL, height);
        std::vector<State> row;
        for (size_t cell = 0; cell < cells; ++cell) {
            uint8_t all = 255, some = 0;
            for (int y = top; y < bottom; ++y) {
                all &= alphas[(size_t(y) * cells + cell) * 2];
                some |= alphas[(size_t(y) * cells + cell) * 2 + 1];
            }
            row.push_back(all == 255 ? Solid : some ? Mixed : Clear);
        }
        for (size_t from = 0, until = 0; from < cells; from = until) {
            while (until < cells && row[until] == row[from]) ++until;
            if (row[from] == Clear) continue;
            const Pages::Piece piece{int(from) * CELL, top, std::min(int(until) * CELL, width), bottom,
                                     row[from] == Solid};
            const auto above = std::find_if(pieces.begin(), pieces.end(), [&](const Pages::Piece& one) {
                return one.bottom == top && one.left == piece.left && one.right == piece.right &&
                       one.solid == piece.solid;
            });
            if (above == pieces.end())
                pieces.push_back(piece);
            else
                above->bottom = bottom;
        }
    }
    if (pieces.size() == 1) return pieces;
    // Pieces that are drawn in the same way stand together. A small solid piece isn't worth a change of the way.
    const auto isLargeAndSolid = [](const Pages::Piece& piece) {
        constexpr int LEAST = 300 * 200;
        return piece.solid && (piece.right - piece.left) * (piece.bottom - piece.top) >= LEAST;
    };
    const auto others = std::stable_partition(pieces.begin(), pieces.end(), isLargeAndSolid);
    for (auto piece = others; piece != pieces.end(); ++piece) piece->solid = false;
    return pieces;
}

static bool isAllSolid(const std::vector<Pages::Piece>& pieces, const Bitmap& of) {
    return pieces.size() == 1 && pieces[0].solid && pieces[0].right - pieces[0].left == of.width &&
           pieces[0].bottom - pieces[0].top == of.height;
}

PageSpot Pages::add(Bitmap bitmap) {
    if (bitmap.width <= 0 || bitmap.height <= 0) return {};
    PageSpot spot = reserve(bitmap.width, bitmap.height, std::max(bitmap.width, bitmap.height) <= SMALL);
    spot.opaque = isOpaque({bitmap, 0, bitmap.height});
    _waiting.emplace_back(spot, std::move(bitmap), 0);
    return spot;
}

PageSpot Pages::add(int width, int height, int strips, std::function<void(const Strip&)> paint) {
    if (width <= 0 || height <= 0) return {};
    const PageSpot spot = reserve(width, height, std::max(width, height) <= SMALL);
    Waiting& waiting = _waiting.emplace_back(spot, Bitmap{width, height, {}}, strips, isForLater());
    waiting.paint = std::move(paint);
    if (std::max(width, height) > SMALL) waiting.alphas.resize(size_t(height) * cellsIn(width) * 2);
    if (!isForLater()) begin(waiting);
    return spot;
}

void Pages::begin(Waiting& waiting) {
    if (std::exchange(waiting.isBegun, true)) return;
    const int strips = waiting.unpainted, height = waiting.bitmap.height;
    for (int i = 0; i < strips; ++i) {
        const auto job = [this, &waiting, from = height * i / strips, until = height * (i + 1) / strips] {
            Bitmap& bitmap = waiting.bitmap;
            try {
                if (!_ends && !waiting.isGivenUp) {
                    std::call_once(waiting.begun, [&] {
                        bitmap.rgba = clearPixels(size_t(bitmap.width) * size_t(bitmap.height) * 4);
                    });
                    waiting.paint({bitmap, from, until});
                    if (!waiting.alphas.empty()) noteAlphas({bitmap, from, until}, waiting.alphas);
                }
            } catch (const std::exception& thrown) {
                const std::lock_guard lock(waiting.mutex);
                waiting.trouble = thrown.what();
            }
            --waiting.unpainted;
        };
        waiting.later ? Crew::get().addLast(job) : Crew::get().add(job);
    }
}

// The picture with its edge repeated around it: scaled pictures would get dark edges otherwise.
static Bitmap framed(const Bitmap& inner) {
    Bitmap outer{inner.width + 2, inner.height + 2, {}};
    outer.rgba = clearPixels(size_t(outer.width) * size_t(outer.height) * 4);
    for (int y = 0; y < outer.height; ++y) {
        const uint8_t* from = &inner.rgba[size_t(std::clamp(y - 1, 0, inner.height - 1) * inner.width) * 4];
        uint8_t* to = &outer.rgba[size_t(y * outer.width) * 4];
        memcpy(to, from, 4);
        memcpy(to + 4, from, size_t(inner.width) * 4);
        memcpy(to + (outer.width - 1) * 4, from + (inner.width - 1) * 4, 4);
    }
    return outer;
}

bool Pages::upload() {
    int room = 300000;  // pixels: more `Later` pictures would delay this frame
    for (const Waiting& waiting : _waiting) {
        if (waiting.later) continue;
        room -= waiting.bitmap.width * waiting.bitmap.height;
        // Make the texture while other threads still paint.
        if (_pages[waiting.spot.page - _before]) textureOf(waiting.spot.page);
    }
    bool some = false;
    _waiting.remove_if([&](Waiting& waiting) {
        if (waiting.isGivenUp) return waiting.unpainted == 0;
        if (waiting.later) {
            if (waiting.unpainted > 0 || room <= 0) return false;
            room -= waiting.bitmap.width * waiting.bitmap.height;
        }
        some |= !waiting.later;
        Crew::get().finish(waiting.unpainted);  // other threads paint the next pictures meanwhile
        Bitmap& bitmap = waiting.bitmap;
        if (!waiting.trouble.empty()) {
            report(waiting.trouble);
            bitmap.rgba.assign(size_t(bitmap.width) * size_t(bitmap.height) * 4, 0);
            waiting.alphas.clear();
        }
        const PageSpot& spot = waiting.spot;
        if (!_pages[spot.page - _before]) return true;
        const bool unseen = waiting.later && _pages[spot.page - _before]->unseen;
        Page& page = use(spot.page);
        const bool bordered = spot.x > 0;  // it doesn't fill its page, so it needs a border of one pixel
        auto pieces = piecesIn(waiting.alphas, bitmap.width, waiting.alphas.empty() ? 0 : bitmap.height);
        if (!page.packer) page.opaque = spot.opaque || isAllSolid(pieces, bitmap);
        if (!page.opaque && !pieces.empty()) page.pictures.push_back({spot.x, spot.y, std::move(pieces)});
        Bitmap outer = bordered ? framed(bitmap) : Bitmap();
        const Bitmap& all = bordered ? outer : bitmap;
        glBindTexture(GL_TEXTURE_2D, textureOf(spot.page));
        glTexSubImage2D(GL_TEXTURE_2D, 0, spot.x - bordered, spot.y - bordered, all.width, all.height, GL_RGBA,
                        GL_UNSIGNED_BYTE, all.rgba.data());
        page.unseen = unseen;
        reusePixels(std::move(outer.rgba));
        reusePixels(std::move(bitmap.rgba));
        return true;
    });
    return some;
}

Pages::Page& Pages::use(uint32_t page) {
    Page& found = *_pages[page - _before];
    found.used = _frame;
    found.unseen &= isForLater();
    return found;
}

const std::vector<Pages::Piece>& Pages::piecesOf(const PageSpot& spot) {
    static const std::vector<Piece> none;
    const auto& all = use(spot.page).pictures;
    const auto found = std::find_if(all.begin(), all.end(),
                                    [&](const Page::Picture& one) { return one.x == spot.x && one.y == spot.y; });
    return found == all.end() ? none : found->pieces;
}

uint32_t Pages::textureOf(uint32_t page) {
    Page& found = use(page);
    if (!found.texture) makeTexture(found);
    return found.texture;
}

void Pages::nextFrame() {
    for (auto& page : _pages)
        if (page && page->left) page.reset();
    ++_frame;
    makeRoom(0);
    for (Waiting& waiting : _waiting) begin(waiting);
}

void Pages::makeRoom(size_t wanted) {
    wanted += held();
    while (wanted > most()) {
        std::unique_ptr<Page>* const old = oldest([](const Page&) { return true; });
        if (!old) break;
        wanted -= pixelsOf(*old);
        if (const int width = (*old)->width, height = (*old)->height; wantsSpare(width, height)) {
            _spare.push_back(newPage(width, height));
            std::swap(_spare.back()->texture, (*old)->texture);
        }
        old->reset();
    }
}

void Pages::want(const PageSpot& spot) {
    if (isForLater()) return;
    for (Waiting& waiting : _waiting)
        if (waiting.spot.page == spot.page && waiting.spot.x == spot.x && waiting.spot.y == spot.y)
            waiting.later = false, begin(waiting);
}

bool Pages::waitsFor(const PageSpot& spot) {
    const bool waits = std::any_of(_waiting.begin(), _waiting.end(), [&](const Waiting& waiting) {
        return waiting.later && waiting.spot.page == spot.page && waiting.spot.x == spot.x && waiting.spot.y == spot.y;
    });
    if (waits) use(spot.page);
    return waits;
}

void Pages::giveUp(const PageSpot& spot) {
    for (Waiting& waiting : _waiting) {
        if (!waiting.later || waiting.spot.page != spot.page || waiting.spot.x != spot.x || waiting.spot.y != spot.y)
            continue;
        waiting.isGivenUp = true;
        if (has(spot) && !_pages[spot.page - _before]->packer) _pages[spot.page - _before]->left = true;
    }
}

bool Pages::hasRoomForLater() const {
    constexpr uint64_t LONG = 300;  // frames: pages that were unused for longer count as free
    size_t pixels = 0;
    for (const auto& page : _pages)
        if (page && (page->unseen || page->used + LONG > _frame)) pixels += pixelsOf(page);
    return pixels < most() * 3 / 4 && isComplete();
}

bool Pages::makeRoomForLater(int width, int height) {
    const size_t wanted = size_t(width) * size_t(height), spare = size_t(_screen.first) * size_t(_screen.second);
    makeRoom(wanted + spare);
    return held() + wanted + spare <= most();
}

bool Pages::wantsSpare(int width, int height) const {
    const std::pair size{width, height};
    const auto fits = [&](const std::unique_ptr<Page>& page) { return size == std::pair{page->width, page->height}; };
    const int wanted = size == std::pair{SIDE, SIDE} ? 4 : size == _screen ? 1 : 0;
    return std::count_if(_spare.begin(), _spare.end(), fits) < wanted;
}

void Pages::prepare(int width, int height) {
    if (Crew::get().isBusy()) return;
    if (_screen != std::pair{width, height}) _spare.clear();
    _screen = {width, height};
    for (const auto& [wide, high] : {std::pair{SIDE, SIDE}, _screen}) {
        const size_t pixels = size_t(wide) * size_t(high);
        if (!wantsSpare(wide, high)) continue;
        makeRoom(pixels);
        if (!wantsSpare(wide, high)) return;  // an old page has become the spare one
        if (held() + pixels > most()) continue;
        _spare.push_back(newPage(wide, high));
        return makeTexture(*_spare.back());
    }
    const size_t bytes = size_t(width) * size_t(height) * 4;
    if (!hasRoomForPixels(bytes)) return;
    Crew::get().add([bytes] {
        try {
            reusePixels(std::vector<uint8_t>(bytes));
        } catch (const std::bad_alloc&) {  // then the next picture gets its memory itself
        }
    });
}

void Pages::dropUnused() {
    _spare.clear();
    for (auto& page : _pages)
        if (page && page->used + 1 < _frame) page.reset();
}
