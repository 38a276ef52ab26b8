#include <algorithm>
#include <cmath>

#include "platform/gl/glyphs.h"
#include "platform/paint/canvas_inside.h"

// Letters of a text that stands upright lie on whole pixels (in their row on quarters): they are sharp, and keep their
// distances when the text moves.
void Canvas::Inside::letters(std::string_view text, Point at, const Font& font, float outline, bool soft, Color top,
                             Color bottom) {
    const Transform& t = state.transform;
    const float scale = this->scale(), size = font.size * scale;
    if (size < 1) return;
    GlyphLook look{std::clamp(int(std::lround(size)), 4, 200), font.bold, 0, 0, soft};
    look.outline = std::round(std::min(outline * scale, 60.f) * 4) / 4;
    const bool upright = t.b == 0 && t.c == 0 && t.a > 0 && t.d < 0 && !font.italic && look.pixels < 200;
    const float shrink = upright ? 1 : size / float(look.pixels) / scale;  // from the glyph's pixels to this space
    const Point origin = t(at);
    const float x = std::round(origin.x * 4) / 4, y = std::round(origin.y);
    Pages& pages = Renderer::get().pages;
    const bool shaded = top.r != bottom.r || top.g != bottom.g || top.b != bottom.b || top.a != bottom.a;
    const uint32_t plain = color(top, state.grey);
    float along = 0;
    for (size_t i = 0; i < text.size();) {
        const char32_t letter = letterAt(text, i);
        const float width = letterWidth(letter, font);
        if (width <= 0) continue;
        const float exact = x + along * t.a, whole = upright ? std::floor(exact + .125f) : 0;
        look.phase = upright ? std::clamp(int((exact - whole) * 4 + .5f), 0, 3) : 0;
        const Glyph* drawn = letter == ' ' ? nullptr : glyph(pages, letter, look);
        if (drawn) {
            const float w = float(drawn->spot.width), h = float(drawn->spot.height);
            const auto colorAt = [&](float pixels) {  // below the baseline
                const float part = std::clamp(pixels / float(look.pixels) + .88f, 0.f, 1.f);
                const auto mixed = [&](uint8_t a, uint8_t b) { return uint8_t(float(a) + float(b - a) * part + .5f); };
                return color(
                    {mixed(top.r, bottom.r), mixed(top.g, bottom.g), mixed(top.b, bottom.b), mixed(top.a, bottom.a)},
                    state.grey);
            };
            const uint32_t above = shaded ? colorAt(drawn->top) : plain,
                           below = shaded ? colorAt(drawn->top + h) : plain;
            const Pages::Page& page = pages.use(drawn->spot.page);
            const float left = float(drawn->spot.x) / float(page.width), up = float(drawn->spot.y) / float(page.height),
                        right = left + w / float(page.width), down = up + h / float(page.height);
            Vertex corners[] = {{0, 0, left, up, above},
                                {w, 0, right, up, above},
                                {w, h, right, down, below},
                                {0, h, left, down, below}};
            for (Vertex& corner : corners) {
                corner.x += drawn->left;
                corner.y += drawn->top;
                if (upright) {
                    corner.x += whole;
                    corner.y += y;
                } else {
                    const float lean = font.italic ? -corner.y * .2f : 0;
                    const Point pixel = t({at.x + along + (corner.x + lean) * shrink, at.y - corner.y * shrink});
                    corner.x = pixel.x;
                    corner.y = pixel.y;
                }
            }
            shape(drawn->spot.page, corners, 4);
        }
        along += width + font.spacing * font.size;
    }
}

void Canvas::text(std::string_view utf8, Point at, const Font& font, const TextLook& look) {
    const float width = textWidth(utf8, font);
    const float around = std::max(look.outlineWidth, look.glowWidth) + std::abs(look.shadowBy.x) +
                         std::abs(look.shadowBy.y) + font.size * .3f;
    if (width <= 0 || !visible({at.x - around, at.y - around, width + 2 * around, font.size + 2 * around})) return;
    const float outline = look.outline.a ? look.outlineWidth : 0;
    const Color bottom = look.bottom.a ? look.bottom : look.color;
    if (look.glow.a && look.glowWidth > 0) _->letters(utf8, at, font, look.glowWidth, true, look.glow, look.glow);
    if (look.shadow.a)
        _->letters(utf8, {at.x + look.shadowBy.x, at.y + look.shadowBy.y}, font, outline, false, look.shadow,
                   look.shadow);
    if (outline > 0) _->letters(utf8, at, font, outline, false, look.outline, look.outline);
    _->letters(utf8, at, font, 0, false, look.color, bottom);
    const float thick = std::max(1.f, font.size / 14);
    if (look.underline) rounded({at.x, at.y - font.size * .14f - thick, width, thick}, 0, bottom);
}
