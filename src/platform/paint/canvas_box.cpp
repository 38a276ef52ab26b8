#include <algorithm>
#include <cmath>
#include <map>

#include "platform/paint/canvas_inside.h"

// A quarter of a disc with this radius in pixels, so that it is exact at the window's density. Its first row and column
// are transparent, the last ones are full.
static PageSpot quarter(Pages& pages, int radius, bool square, float soft) {
    static std::map<std::tuple<int, bool, int>, PageSpot> known;
    PageSpot& spot = known[{radius, square, int(soft * 32)}];
    if (pages.has(spot)) return spot;
    const int side = radius + 2;
    Bitmap bitmap{side, side, {}};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const float middle = float(radius) + .5f, dx = std::max(0.f, middle - float(x)),
                        dy = std::max(0.f, middle - float(y)), inside = float(radius) - std::hypot(dx, dy);
            float alpha = std::clamp(inside + .5f, 0.f, 1.f);
            if (square) alpha = x && y ? 1 : 0;
            if (soft > 0) {
                const float s = std::clamp(inside / (float(radius) * soft), 0.f, 1.f);
                alpha = s * s * (3 - 2 * s);
            }
            bitmap.rgba.insert(bitmap.rgba.end(), 4, uint8_t(alpha * 255 + .5f));
        }
    return spot = pages.add(std::move(bitmap));
}

void Canvas::rounded(const Rect& box, Radius radius, Color top, Color bottom, float soft) {
    const float pixel = 1 / std::max(_->scale(), 1e-6f), half = std::min(box.width, box.height) / 2;
    if (half <= 0 || (top.a == 0 && bottom.a == 0) || !visible(box)) return;

    struct End {
        PageSpot spot;
        // In design units: the corner's size, and the places in its picture where it is full and where it is
        // transparent.
        float size, full, clear;
    };

    const auto end = [&](float wanted) {
        const float size = std::min(half, wanted);
        const bool square = size < pixel / 2;
        const int pixels = square ? 1 : soft > 0 ? 32 : std::clamp(int(std::lround(size / pixel)), 1, 512);
        End made{quarter(Renderer::get().pages, pixels, square, soft), square ? std::min(pixel, half) : size, 0, 0};
        made.full = float(pixels + 1);
        // Don't read beyond the corner's picture: others lie beside it on the page.
        made.clear = std::max(.5f, 1 - float(pixels) / made.size * pixel / 2);
        return made;
    };
    const End above = end(radius.top), below = end(radius.bottom);
    const auto colorAt = [&](float y) {  // from the top
        const float part = std::clamp(y / box.height, 0.f, 1.f);
        const auto mixed = [&](uint8_t a, uint8_t b) { return uint8_t(float(a) + float(b - a) * part + .5f); };
        return _->color(
            {mixed(top.r, bottom.r), mixed(top.g, bottom.g), mixed(top.b, bottom.b), mixed(top.a, bottom.a)},
            _->state.grey);
    };
    // The edge fades within one pixel, half of which lies outside the box.
    const float edge = pixel / 2;
    const auto row = [&](const End& end, float from, float to, float v0, float v1) {
        const uint32_t first = colorAt(from), last = colorAt(to);
        const float y = box.y + box.height - to, height = to - from, right = box.x + box.width;
        if (height <= 0) return;
        _->box(end.spot, {box.x - edge, y, end.size + edge, height}, end.clear, v0, end.full, v1, first, last);
        const float inner = box.width - 2 * end.size;
        if (v0 == v1 && _->isLarge(inner / pixel, height / pixel)) _->paint.colors = Paint::Plain;
        if (inner > 0) _->box(end.spot, {box.x + end.size, y, inner, height}, end.full, v0, end.full, v1, first, last);
        _->paint.colors = Paint::Picture;
        _->box(end.spot, {right - end.size, y, end.size + edge, height}, end.full, v0, end.clear, v1, first, last);
    };
    row(above, -edge, above.size, above.clear, above.full);
    row(above, above.size, box.height - below.size, above.full, above.full);
    row(below, box.height - below.size, box.height + edge, below.full, below.clear);
}

void Canvas::dim(Color color, const std::vector<Rect>& holes) {
    const Rect all{0, 0, _->design.width, _->design.height};
    Inside::Dimmed& dimmed = _->dimmed;
    const auto same = [](const Rect& a, const Rect& b) {
        return a.x == b.x && a.y == b.y && a.width == b.width && a.height == b.height;
    };
    if (!std::equal(holes.begin(), holes.end(), dimmed.holes.begin(), dimmed.holes.end(), same)) dimmed = {holes, {}};
    save();
    _->state.transform = {_->density, 0, 0, -_->density, 0, float(_->height)};
    tint(color);
    baked(dimmed.picture, {all.width, all.height}, [&](Canvas& inner) {
        inner.rounded(all, 0, {});
        inner._->paint.blend = Paint::Erase;
        for (const Rect& hole : holes) inner.rounded(hole, 9999, {});
        inner._->paint.blend = Paint::Over;  // this canvas is used again for later pictures
    });
    restore();
}
