#include "platform/text/faces.h"

#include <utility>

#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/words.h"

FT_Library fontLibrary() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) report("the font library does not start");
        return made;
    }();
    return library;
}

static FT_Face open(const char* path) {
    const std::string stored = g_getdecode(path);
    if (stored.empty()) report({path, " is missing"});
    for (const std::string& file : {stored, installedInstead(stored)}) {
        FT_Face face = nullptr;
        if (!FT_New_Face(fontLibrary(), file.c_str(), 0, &face) && FT_IS_SCALABLE(face) && face->units_per_EM)
            return face;
        if (face) FT_Done_Face(face);
        if (!file.empty()) report({file, ": no font that can be used"});
    }
    return nullptr;
}

FT_Face fontFace(bool bold) {
    static FromFiles<std::pair<FT_Face, FT_Face>> faces(
        [] { return std::pair(open("res/font/body.otf"), open("res/font/bold.otf")); });
    return bold ? faces->second : faces->first;
}

// Players write letters that the committed fonts lack. The device's own font is opened for the first of them.
static FT_Face deviceFace() {
    static const FT_Face found = []() -> FT_Face {
        for (const char* path :
             {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", "/system/fonts/NotoSansCJK-Regular.ttc",
              "/system/fonts/DroidSansFallback.ttf", "/System/Library/Fonts/LanguageSupport/PingFang.ttc"})
            if (FT_Face face = nullptr; !FT_New_Face(fontLibrary(), path, 0, &face)) return face;
        return nullptr;
    }();
    return found;
}

FontGlyph fontGlyph(char32_t letter, bool bold) {
    const auto glyphIn = [letter](FT_Face face) { return FontGlyph{face, face ? FT_Get_Char_Index(face, letter) : 0}; };
    for (const FT_Face face : {fontFace(bold), fontFace(false)})
        if (const FontGlyph own = glyphIn(face); own.index) return own;
    if (letter == U'□') return {nullptr, 0};
    const FontGlyph borrowed = glyphIn(letter < ' ' ? nullptr : deviceFace());
    return borrowed.index ? borrowed : fontGlyph(U'□', bold);
}
