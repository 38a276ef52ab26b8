#pragma once
#include "platform/gl/pages.h"
#include "platform/text/text.h"

// A letter as pixels. It lies `left` and `top` from the place where it is written, y downwards.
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
// Null for what has no ink. Letters that the font lacks are boxes.
const Glyph* glyph(Pages&, char32_t letter, const GlyphLook&);
