#include "platform/text/faces.h"

#include "platform/words.h"

FT_Library fontLibrary() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) report("the font library does not start");
        return made;
    }();
    return library;
}

FT_Face fontFace(bool bold) {
    static const auto open = [](const char* path) {
        FT_Face face = nullptr;
        if (FT_New_Face(fontLibrary(), path, 0, &face) || !FT_IS_SCALABLE(face) || face->units_per_EM == 0) {
            report({path, ": no font that can be used"});
            if (face) FT_Done_Face(face);
            return FT_Face(nullptr);
        }
        return face;
    };
    static const FT_Face faces[] = {open("res/font/body.otf"), open("res/font/bold.otf")};
    return faces[bold];
}

FontGlyph fontGlyph(char32_t letter, bool bold) {
    for (const char32_t wanted : {letter, U'□'})
        for (const FT_Face face : {fontFace(bold), fontFace(false)})
            if (const FT_UInt index = face ? FT_Get_Char_Index(face, wanted) : 0) return {face, index};
    return {nullptr, 0};
}
