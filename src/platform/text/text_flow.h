#pragma once
#include "platform/widgets/node.h"

// How much of the free room lies before aligned content. -1: at the start, 1: at the end, anything else: in the middle.
inline float aligned(int align, float room) { return align < 0 ? 0 : align == 1 ? room : room / 2; }

// The words of a widget, placed in its box: one text, or runs in several styles with pictures and widgets among them.
class TextFlow {
public:
    struct Style {
        Font font;
        float lineHeight = 0;  // 0: that of the font
        bool wrap = false;
        int alignX = 0, alignY = 0;
        bool operator==(const Style&) const;
    };

    std::vector<Run> runs;
    // One for each run, now a child of the text widget. Null for runs without a widget.
    std::vector<Node*> widgets;

    Size measure(const std::string& text, const Style&, float width) const;  // 0: without limit
    // Does nothing if all arguments are as before.
    void place(const std::string& text, const Style&, Rect box);

    const std::vector<Piece>& pieces() const { return _pieces; }
    bool cut() const { return _cut; }
    const Run* at(Point) const;

private:
    struct Stretch {  // the part of a run that stands in one line
        size_t run, begin, end;
        float width;
    };

    struct Row {
        std::vector<Stretch> parts;
        float width = 0, height = 0, font = 0;  // font: the largest size in it
    };

    FittedText _fitted;
    std::vector<Piece> _pieces;
    std::string _text;
    Style _style;
    Rect _box{0, 0, -1, -1};
    bool _cut = false;
    float _scale = 1;  // below 1 if the runs are too large for their box

    Font fontOf(const Run&, const Font&, float scale) const;
    Size boxOf(const Run&, const Font&, float scale) const;
    std::vector<Row> rows(const Style&, float width, float scale) const;
    void placeRuns();
    void placeWords();
};
