#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H

// The two committed fonts, opened on first use; null where the file is missing or broken (reported once).
FT_Library fontLibrary();
FT_Face fontFace(bool bold);

// Where a letter is drawn. The bold font has fewer; what neither has comes from the device's font, or is a box.
// Without fonts there is no face.
struct FontGlyph {
    FT_Face face;
    FT_UInt index;
};
FontGlyph fontGlyph(char32_t letter, bool bold);
