#include "platform/gl/glyphs.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "platform/device/from_files.h"
#include "platform/text/faces.h"
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

static std::unordered_map<uint64_t, Glyph>& known() {
    static FromFiles<std::unordered_map<uint64_t, Glyph>> all;
    return *all;
}

// Three passes of a running mean come close to a soft brush.
static void blur(std::vector<uint8_t>& alpha, int width, int height, int radius) {
    std::vector<uint8_t> line;
    const auto smooth = [&](size_t first, size_t step, int count) {
        line.resize(size_t(count));
        for (int i = 0; i < count; ++i) line[size_t(i)] = alpha[first + size_t(i) * step];
        int sum = 0;
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[size_t(i + radius)];
            if (i - radius - 1 >= 0) sum -= line[size_t(i - radius - 1)];
            if (i >= 0) alpha[first + size_t(i) * step] = uint8_t(sum / (2 * radius + 1));
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) smooth(size_t(y * width), 1, width);
        for (int x = 0; x < width; ++x) smooth(size_t(x), size_t(width), height);
    }
}

static Glyph make(Pages& pages, char32_t letter, const GlyphLook& look) {
    const auto [face, index] = fontGlyph(letter, look.bold);
    if (!face || FT_Set_Pixel_Sizes(face, 0, FT_UInt(look.pixels)) ||
        FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
        return {};
    FT_Glyph shape;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || FT_Get_Glyph(face->glyph, &shape)) return {};
    if (look.outline > 0) {
        FT_Stroker pen;
        if (!FT_Stroker_New(fontLibrary(), &pen)) {
            const float width = look.soft ? look.outline / 2 : look.outline;
            FT_Stroker_Set(pen, FT_Fixed(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            FT_Glyph_StrokeBorder(&shape, pen, false, true);
            FT_Stroker_Done(pen);
        }
    }
    FT_Vector by{look.phase * 16, 0};
    Glyph made;
    if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &by, true)) {
        const auto drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const int fade = look.soft ? std::max(1, int(std::lround(look.outline / 4))) : 0,
                  margin = fade ? 3 * fade : look.pixels > 60;  // room for smooth edges when the letter is rotated
        const int width = int(drawn->bitmap.width) + 2 * margin, height = int(drawn->bitmap.rows) + 2 * margin;
        if (drawn->bitmap.width && drawn->bitmap.rows) {
            std::vector<uint8_t> alpha(size_t(width * height));
            for (int y = 0; y < int(drawn->bitmap.rows); ++y)
                std::copy_n(drawn->bitmap.buffer + y * drawn->bitmap.pitch, drawn->bitmap.width,
                            alpha.begin() + (y + margin) * width + margin);
            if (fade) blur(alpha, width, height, fade);
            Bitmap bitmap{width, height, std::vector<uint8_t>(alpha.size() * 4)};
            for (size_t i = 0; i < alpha.size(); ++i) std::fill_n(&bitmap.rgba[i * 4], 4, alpha[i]);
            made = {pages.add(std::move(bitmap)), float(drawn->left - margin), float(-drawn->top - margin)};
        }
    }
    FT_Done_Glyph(shape);
    return made;
}

const Glyph* glyph(Pages& pages, char32_t letter, const GlyphLook& look) {
    const auto outline = uint64_t(std::clamp(look.outline * 4, 0.f, 255.f));
    const uint64_t key = uint64_t(letter) | uint64_t(look.pixels) << 21 | outline << 33 | uint64_t(look.phase) << 41 |
                         uint64_t(look.bold) << 43 | uint64_t(look.soft) << 44;
    Glyph& found = known()[key];
    if (found.spot.page == 0 ? found.left == 0 : !pages.has(found.spot)) {
        found = make(pages, letter, look);
        if (!found.spot.page) found.left = 1;  // remembers that this letter draws nothing
    }
    return found.spot.page ? &found : nullptr;
}
