#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H

// The two committed fonts, opened on first use; null where the file is missing or broken (reported once).
FT_Library fontLibrary();
FT_Face fontFace(bool bold);

// The font that has this letter. If the bold font lacks it, the regular one is used, then the device's own font, then a
// box. `face` is null if there are no fonts.
struct FontGlyph {
    FT_Face face;
    FT_UInt index;
};

FontGlyph fontGlyph(char32_t letter, bool bold);
