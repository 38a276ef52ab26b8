#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// Measures texts and breaks them into lines, without a window. The fonts come with the client, so widths are the same
// on every machine.
struct Font {
    float size = 24;
    bool bold = false, italic = false;
    // Space between letters, as a part of the size. Digits always have the same width.
    float spacing = 0;
};

// How a text is coloured. An effect whose colour has alpha 0 is left out.
struct TextLook {
    Color color;
    Color bottom{0, 0, 0, 0};  // the lower colour of a vertical gradient
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow{0, 0, 0, 0};  // a sharp copy below the text
    Point shadowBy{0, -2};
    Color glow{0, 0, 0, 0};
    float glowWidth = 0;
    bool underline = false;
};

float textWidth(std::string_view utf8, const Font&);  // on one line
float lineHeight(const Font&);                        // 1.45 x size
float ascent(const Font&);  // from the top of a line to its baseline; this centres the letters in the line

struct Line {
    size_t begin, end;  // bytes of the text, without trailing spaces and the line break
    float width;
};

// Lines end at line breaks and where the width is used up. They break between Latin words and between Chinese letters,
// but never before a closing mark or behind an opening one. There is at least one line.
std::vector<Line> breakLines(std::string_view utf8, const Font&, float width);

// A text made to fit its box. If it is too long, the letters shrink down to 70 %, and then it ends in an ellipsis.
struct FittedText {
    std::string text;
    Font font;
    std::vector<Line> lines;
};

FittedText fitText(std::string_view utf8, const Font&, Size box, bool wrap);  // box: 0 means no limit on that side

// --- for texts of several fonts, for carets and for drawing ---

char32_t letterAt(std::string_view utf8, size_t& at);  // moves `at` behind the letter; invalid bytes read as U+FFFD
float letterWidth(char32_t, const Font&);              // without spacing; 0 for letters that are never drawn

// Finds the lines of a text that is passed letter by letter. `begin` and `end` may count in any unit: the resulting
// lines use the same.
class LineBreaker {
public:
    explicit LineBreaker(float width) : _room(width) {}
    // For a picture or a widget within the text, pass the letter U+FFFC.
    void add(char32_t letter, float width, size_t begin, size_t end);
    std::vector<Line> finish();

private:
    void join();              // adds the current word to the current line
    void next(size_t begin);  // ends the current line
    float _room;
    std::vector<Line> _lines;
    Line _line{0, 0, 0}, _word{0, 0, 0};  // the current line, and the unfinished word behind it
    float _space = 0;                     // between the line and the word
    char32_t _last = 0;
};
