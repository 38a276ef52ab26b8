#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H

// The two committed fonts, opened on first use; null where the file is missing or broken (reported once).
FT_Library fontLibrary();
FT_Face fontFace(bool bold);
