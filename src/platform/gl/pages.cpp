#include "platform/gl/pages.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/crew.h"
#include "platform/paint/pixels.h"
#include "platform/words.h"

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb_rect_pack.h>

// The first page is small, which is all that a test or a picture of one screen needs. Pictures with a longer side than
// LARGE get a page of their own.
static constexpr int FIRST = 1024, SIDE = 2048, LARGE = 640;
static constexpr size_t MOST = 24 << 20;  // pixels

struct Packer {
    stbrp_context context;
    stbrp_node nodes[SIDE];
    explicit Packer(int side) { stbrp_init_target(&context, side, side, nodes, side); }
};

static uint32_t lastNumber = 0;
Pages::Pages() : _before(lastNumber), _pages(1) {}
Pages::~Pages() {
    if (_promised) Crew::get().finish();
}
Pages::Page::~Page() { glDeleteTextures(1, &texture); }

bool Pages::has(const PageSpot& spot) const {
    if (spot.page <= _before || spot.page - _before >= _pages.size()) return false;
    const Page* page = _pages[spot.page - _before].get();
    return page && !page->left;
}

static std::unique_ptr<Pages::Page> fresh(int width, int height) {
    auto page = std::make_unique<Pages::Page>();
    page->width = width;
    page->height = height;
    glGenTextures(1, &page->texture);
    glBindTexture(GL_TEXTURE_2D, page->texture);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return page;
}

static size_t pixelsOf(const std::unique_ptr<Pages::Page>& page) {
    return page ? size_t(page->width) * size_t(page->height) : 0;
}
size_t Pages::pixels() const {
    size_t all = 0;
    for (const auto* pages : {&_pages, &_spare})
        for (const auto& page : *pages) all += pixelsOf(page);
    return all;
}

// A prepared one, or where there would be too many pages the oldest of that size. Whatever it held is written over.
std::unique_ptr<Pages::Page> Pages::spare(int width, int height) {
    const auto fits = [&](const std::unique_ptr<Page>& page) {
        return page && page->width == width && page->height == height;
    };
    if (const auto found = std::find_if(_spare.begin(), _spare.end(), fits); found != _spare.end()) {
        std::unique_ptr<Page> page = std::move(*found);
        _spare.erase(found);
        return page;
    }
    if (pixels() + size_t(width) * size_t(height) <= MOST) return nullptr;
    std::unique_ptr<Page>* oldest = nullptr;
    for (auto& page : _pages)
        if (fits(page) && page->used + 1 < _frame && (!oldest || page->used < (*oldest)->used)) oldest = &page;
    if (!oldest) return nullptr;
    std::unique_ptr<Page> page = std::move(*oldest);
    page->packer.reset();
    page->left = page->opaque = false;
    return page;
}

void Pages::prepare(int width, int height) {
    for (const auto& [wide, high] : {std::pair{SIDE, SIDE}, {width, height}}) {
        const bool has = std::any_of(_spare.begin(), _spare.end(), [w = wide, h = high](const auto& page) {
            return page->width == w && page->height == h;
        });
        if (has || pixels() + size_t(wide) * size_t(high) > MOST) continue;
        _spare.push_back(fresh(wide, high));
        return;
    }
}

uint32_t Pages::open(int width, int height) {
    std::unique_ptr<Page> page = spare(width, height);
    if (!page) page = fresh(width, height);
    page->used = _frame;
    _pages.push_back(std::move(page));
    return lastNumber = _before + uint32_t(_pages.size() - 1);
}

PageSpot Pages::reserve(int width, int height) {
    if (std::max(width, height) > LARGE) return {open(width, height), 0, 0, width, height, false};
    stbrp_rect wanted{0, stbrp_coord(width + 2), stbrp_coord(height + 2), 0, 0, 0};
    if (!has({_shared, 0, 0, 0, 0, false}) || !stbrp_pack_rects(&use(_shared).packer->context, &wanted, 1)) {
        const bool first = !_shared;
        if (has({_shared, 0, 0, 0, 0, false}) && use(_shared).width < SIDE) use(_shared).left = true;
        _shared = open(first ? FIRST : SIDE, first ? FIRST : SIDE);
        use(_shared).packer = std::make_unique<Packer>(use(_shared).width);
        add({2, 2, std::vector<uint8_t>(16, 255)});
        stbrp_pack_rects(&use(_shared).packer->context, &wanted, 1);
    }
    return {_shared, wanted.x + 1, wanted.y + 1, width, height, false};
}

PageSpot Pages::white() {
    if (!has({_shared, 0, 0, 0, 0, false})) reserve(1, 1);
    return {_shared, 1, 1, 2, 2, true};
}

static bool isOpaque(const Strip& strip) {
    const size_t row = size_t(strip.of.width) * 4;
    for (size_t i = size_t(strip.from) * row + 3; i < size_t(strip.until) * row; i += 4)
        if (strip.of.rgba[i] != 255) return false;
    return true;
}

PageSpot Pages::add(Bitmap bitmap) {
    if (bitmap.width <= 0 || bitmap.height <= 0) return {};
    PageSpot spot = reserve(bitmap.width, bitmap.height);
    spot.opaque = isOpaque({bitmap, 0, bitmap.height});
    _waiting.emplace_back(spot, std::move(bitmap));
    return spot;
}

PageSpot Pages::add(int width, int height, int strips, std::function<void(const Strip&)> paint) {
    if (width <= 0 || height <= 0) return {};
    const PageSpot spot = reserve(width, height);
    Waiting& waiting = _waiting.emplace_back(spot, Bitmap{width, height, {}});
    waiting.paint = std::move(paint);
    _promised = true;
    for (int i = 0; i < strips; ++i)
        Crew::get().add([&waiting, from = height * i / strips, until = height * (i + 1) / strips] {
            Bitmap& bitmap = waiting.bitmap;
            std::call_once(waiting.begun,
                           [&] { bitmap.rgba = clearPixels(size_t(bitmap.width) * size_t(bitmap.height) * 4); });
            try {
                waiting.paint({bitmap, from, until});
            } catch (const std::exception& thrown) {
                const std::lock_guard lock(waiting.mutex);
                waiting.trouble = thrown.what();
            }
            if (!isOpaque({bitmap, from, until})) waiting.clear = true;
        });
    return spot;
}

// The same with its edge repeated around it: scaled pictures would get dark edges otherwise.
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

void Pages::upload() {
    if (std::exchange(_promised, false)) Crew::get().finish();
    for (Waiting& waiting : _waiting) {
        const PageSpot& spot = waiting.spot;
        Bitmap& bitmap = waiting.bitmap;
        if (!waiting.trouble.empty()) {
            report(waiting.trouble);
            bitmap.rgba.assign(size_t(bitmap.width) * size_t(bitmap.height) * 4, 0);
        }
        if (!_pages[spot.page - _before]) continue;
        const bool shared = use(spot.page).packer != nullptr;
        use(spot.page).opaque = !shared && (spot.opaque || (waiting.paint && !waiting.clear));
        Bitmap outer = shared ? framed(bitmap) : Bitmap();
        const Bitmap& all = shared ? outer : bitmap;
        glBindTexture(GL_TEXTURE_2D, use(spot.page).texture);
        glTexSubImage2D(GL_TEXTURE_2D, 0, spot.x - shared, spot.y - shared, all.width, all.height, GL_RGBA,
                        GL_UNSIGNED_BYTE, all.rgba.data());
        reusePixels(std::move(outer.rgba));
        reusePixels(std::move(bitmap.rgba));
    }
    _waiting.clear();
}

Pages::Page& Pages::use(uint32_t page) {
    Page& found = *_pages[page - _before];
    found.used = _frame;
    return found;
}

void Pages::nextFrame() {
    for (auto& page : _pages)
        if (page && page->left) page.reset();
    for (size_t all = pixels(); all > MOST;) {
        std::unique_ptr<Page>* oldest = nullptr;
        for (auto& page : _pages)
            if (page && page->used < _frame && (!oldest || page->used < (*oldest)->used)) oldest = &page;
        if (!oldest) break;
        all -= pixelsOf(*oldest);
        oldest->reset();
    }
    ++_frame;
}
