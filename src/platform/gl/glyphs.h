#pragma once
#include "platform/gl/pages.h"

// A letter as pixels. `left` and `top` are the offset from the place where it is written, with y downwards.
struct Glyph {
    PageSpot spot;
    float left = 0, top = 0;
};

struct GlyphLook {
    int pixels = 24;  // the font's size
    bool bold = false;
    int phase = 0;      // quarters of a pixel to the right
    float outline = 0;  // pixels around the letter
    bool soft = false;  // the outline fades
};

// Null for letters that draw nothing, such as spaces. Letters that the font lacks are drawn as boxes.
const Glyph* glyph(Pages&, char32_t letter, const GlyphLook&);
