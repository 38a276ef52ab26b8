#pragma once
#include "platform/text/text.h"

// Measures a text before its lines are chosen. `add` has the same parameters as that of LineBreaker.
class TextMeter {
public:
    void add(char32_t letter, float width, size_t begin, size_t end);
    // The position behind the comma (or similar mark) that splits the text into two lines of about the same length. 0
    // if there is none.
    size_t pause(float room) const;
    float longestWord() const { return _longest; }

private:
    struct Pause {
        size_t at;
        float before;  // width of the text before it
    };

    std::vector<Pause> _pauses;
    float _width = 0, _word = 0, _longest = 0;
    char32_t _last = 0;
};

// Chooses line breaks that look balanced. Two lines are split at a comma if possible, and no paragraph ends with only
// one or two Chinese letters. There are never more lines than the text needs, and no word is split. `feed` passes all
// letters to the object it gets. `letter` is the width of one letter.
template <class Feed>
std::vector<Line> evenLines(float room, float letter, const Feed& feed) {
    const auto broken = [&](float width, size_t pause = 0) {
        LineBreaker breaker(width);
        struct {
            LineBreaker& breaker;
            size_t pause;
            void add(char32_t one, float wide, size_t begin, size_t end) {
                breaker.add(one, wide, begin, end);
                if (end == pause) breaker.add('\n', 0, end, end);
            }
        } taker{breaker, pause};
        feed(taker);
        return breaker.finish();
    };
    // True when the last line continues the one before, without a line break or a space.
    const auto flows = [](const std::vector<Line>& lines) {
        return lines.size() > 1 && lines[lines.size() - 2].end == lines.back().begin;
    };
    std::vector<Line> lines = broken(room);
    if (!flows(lines) || (lines.size() > 2 && lines.back().width >= 2.5f * letter)) return lines;
    TextMeter meter;
    feed(meter);
    if (lines.size() == 2)
        if (const size_t pause = meter.pause(room)) return broken(room, pause);
    for (float width = room; flows(lines) && width >= meter.longestWord() && width > room - 3.5f * letter;
         width -= letter) {
        std::vector<Line> narrower = broken(width);
        if (narrower.size() > lines.size()) break;
        if (narrower.back().width >= 2.5f * letter) return narrower;
    }
    return lines;
}
