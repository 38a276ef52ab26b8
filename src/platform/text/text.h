#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// Measures and breaks texts without a window. The fonts are committed, so widths are the same on every machine.
struct Font {
    float size = 24;
    bool bold = false, italic = false;
    float spacing = 0;  // between letters, in parts of the size
};                      // digits always share one width

// How a text is coloured. Without a `bottom` or an `outline` of its own a text is plain.
struct TextLook {
    Color color;
    Color bottom{0, 0, 0, 0};  // the lower end of a vertical gradient, if visible
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow{0, 0, 0, 0};  // a hard copy below the text
    Point shadowBy{0, -2};
    Color glow{0, 0, 0, 0};
    float glowWidth = 0;
    bool underline = false, strike = false;
};

float textWidth(std::string_view utf8, const Font&);  // on one line
float lineHeight(const Font&);                        // 1.45 x size
float ascent(const Font&);  // from a line's top down to its baseline; the letters then stand in the line's middle

struct Line {
    size_t begin, end;  // bytes of the text, without the spaces and the line break at its end
    float width;
};
// Lines end at line breaks and where the width is used up: between Chinese letters, but never before closing marks or
// behind opening ones, and between Latin words. There is at least one line.
std::vector<Line> breakLines(std::string_view utf8, const Font&, float width);

// A text as its box shows it. Too long it shrinks, to 70 % at most, and then ends in an ellipsis.
struct FittedText {
    std::string text;
    Font font;
    std::vector<Line> lines;
};
FittedText fitText(std::string_view utf8, const Font&, Size box, bool wrap);  // 0: a side without limit

// --- for texts of several fonts, for carets and for drawing ---

char32_t letterAt(std::string_view utf8, size_t& at);  // moves `at` behind the letter; broken bytes read as U+FFFD
float letterWidth(char32_t, const Font&);              // without spacing; 0 for what is never drawn

// Finds the lines of a text that is handed over letter by letter. Positions are whatever the caller counts in.
class LineBreaker {
public:
    explicit LineBreaker(float width) : _room(width) {}
    // A picture or a widget in the flow is the letter U+FFFC.
    void add(char32_t letter, float width, size_t begin, size_t end);
    std::vector<Line> finish();

private:
    void join();              // the word to the line
    void next(size_t begin);  // line
    float _room;
    std::vector<Line> _lines;
    Line _line{0, 0, 0},
        _word{0, 0, 0};  // what surely stands in the current line, and what must stay together behind it
    float _space = 0;    // between the two
    char32_t _last = 0;
};
