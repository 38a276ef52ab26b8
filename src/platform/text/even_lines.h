#pragma once
#include "platform/text/text.h"

// What is known of a text before its lines are chosen. It takes letters as LineBreaker does.
class TextMeter {
public:
    void add(char32_t letter, float width, size_t begin, size_t end);
    // Behind the comma or the like that parts the text into two lines of about the same length; 0 without one.
    size_t pause(float room) const;
    float longestWord() const { return _longest; }

private:
    struct Pause {
        size_t at;
        float before;  // the width until there
    };
    std::vector<Pause> _pauses;
    float _width = 0, _word = 0, _longest = 0;
    char32_t _last = 0;
};

// The lines as a careful hand would set them: two lines part at a comma if they can, and no paragraph ends with one or
// two Chinese letters alone. There are never more lines than the text needs, and no word is torn. `feed` hands all
// letters to whatever takes them; `letter` is the width of one.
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
    const auto flows = [](const std::vector<Line>& lines) {  // into its last line, without a line break or a space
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
