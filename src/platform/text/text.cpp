#include "platform/text/text.h"

#include <algorithm>
#include <limits>

#include "platform/device/from_files.h"
#include "platform/text/even_lines.h"
#include "platform/text/faces.h"
#include FT_ADVANCES_H

char32_t letterAt(std::string_view text, size_t& at) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    const uint8_t first = byte(at);
    const int more = first < 0x80                    ? 0
                     : first >= 0xC2 && first < 0xE0 ? 1
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xF0 && first < 0xF5 ? 3
                                                     : -1;
    char32_t letter = more <= 0 ? first : first & (0x3F >> more);
    for (int i = 1; i <= more; ++i) {
        if ((byte(at + size_t(i)) & 0xC0) != 0x80) {
            at += size_t(i);
            return 0xFFFD;
        }
        letter = letter << 6 | (byte(at + size_t(i)) & 0x3F);
    }
    at += size_t(std::max(more, 0) + 1);
    const char32_t least[] = {0, 0, 0x800, 0x10000};
    if (more < 0 || letter < least[more] || letter > 0x10FFFF || (letter >> 11) == 0x1B) return 0xFFFD;
    return letter;
}

namespace {
// The width of each letter of a font, as a part of the font's size. A letter is looked up only once.
class Widths {
    static constexpr float UNKNOWN = -1;
    const bool bold;
    std::vector<float> common = std::vector<float>(0x10000, UNKNOWN);

    float lookUp(char32_t letter) const {
        if (letter < 0x20 || (letter >= 0x7F && letter < 0xA0) || (letter >= 0x200B && letter < 0x2010) ||
            (letter >= 0x2028 && letter < 0x202F) || (letter >= 0xFE00 && letter < 0xFE10) || letter == 0xFEFF)
            return 0;
        const auto [face, index] = fontGlyph(letter, bold);
        FT_Fixed advance = 0;
        if (!face || FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance)) return letter < 0x2E80 ? .55f : 1;
        return float(advance) / float(face->units_per_EM);
    }

public:
    explicit Widths(bool bold) : bold(bold) {}

    float operator[](char32_t letter) {
        if (letter >= common.size()) return lookUp(letter);
        float& known = common[letter];
        if (known == UNKNOWN) known = lookUp(letter);
        return known;
    }
};
}  // namespace

static Widths& widths(bool bold) {
    static FromFiles<Widths> body([] { return Widths(false); }), strong([] { return Widths(true); });
    return bold ? *strong : *body;
}

float letterWidth(char32_t letter, const Font& font) { return widths(font.bold)[letter] * font.size; }
float lineHeight(const Font& font) { return font.size * 1.45f; }
float ascent(const Font& font) { return font.size * 1.105f; }

// How much of the text fits into `room`: the number of bytes, and their width.
static std::pair<size_t, float> reach(std::string_view text, const Font& font, float room) {
    Widths& width = widths(font.bold);
    float sum = 0, wide = 0;
    int letters = 0;
    for (size_t at = 0, end = 0; at < text.size(); end = at) {
        if (const float one = width[letterAt(text, at)]; one > 0) {
            sum += one;
            ++letters;
        }
        const float next = (sum + font.spacing * float(std::max(letters - 1, 0))) * font.size;
        if (next > room) return {end, wide};
        wide = next;
    }
    return {text.size(), wide};
}

float textWidth(std::string_view text, const Font& font) {
    return reach(text, font, std::numeric_limits<float>::infinity()).second;
}

// May a line end between these two letters?
static bool mayBreak(char32_t before, char32_t after) {
    if (before < 0x2000 && after < 0x2000) return false;  // Latin and similar scripts break only at spaces
    static const std::u32string_view closing = U"!%),.:;?]}°·’”›、。〃々〉》」』】〕〗〞…—～ー！％），．：；？］｝℃‰",
                                     opening = U"$([{£¥‘“‹〈《「『【〔〖〝（［｛＄￥";
    return closing.find(after) == closing.npos && opening.find(before) == opening.npos;
}

void TextMeter::add(char32_t letter, float width, size_t begin, size_t end) {
    static constexpr std::u32string_view PAUSES = U"，。！？；：、…";
    const bool parts = letter == ' ' || letter == '\n' || mayBreak(_last, letter);
    if (parts) _word = 0;
    _last = letter;
    _longest = std::max(_longest, _word += width);
    _width += width;
    if (!parts && !_pauses.empty() && _pauses.back().at == begin)
        _pauses.back() = {end, _width};  // a mark that follows directly belongs to the same pause
    else if (PAUSES.find(letter) != PAUSES.npos)
        _pauses.push_back({end, _width});
}

size_t TextMeter::pause(float room) const {
    float longer = room;
    size_t best = 0;
    for (const Pause& one : _pauses) {
        const float behind = _width - one.before, longest = std::max(one.before, behind);
        if (longest > longer || std::min(one.before, behind) < .4f * longest) continue;
        longer = longest;
        best = one.at;
    }
    return best;
}

void LineBreaker::join() {
    _line.width += _space + _word.width;
    _line.end = _word.end;
    _space = 0;
    _word = {_word.end, _word.end, 0};
}

void LineBreaker::next(size_t begin) {
    _lines.push_back(_line);
    _line = {begin, begin, 0};
    _space = 0;
}

void LineBreaker::add(char32_t letter, float width, size_t begin, size_t end) {
    const bool gap = letter == ' ' || letter == '\n';
    if (_word.end > _word.begin && (gap || mayBreak(_last, letter))) join();
    _last = letter;
    if (letter == '\n') return next(end);
    if (letter == ' ') return void(_space += width);
    if (_word.end == _word.begin) _word = {begin, begin, 0};
    if (_line.end > _line.begin && _line.width + _space + _word.width + width > _room) next(_word.begin);
    if (_word.end > _word.begin && _word.width + width > _room) {  // longer than a whole line
        join();
        next(begin);
        _word = {begin, begin, 0};
    }
    _word.end = end;
    _word.width += width;
}

std::vector<Line> LineBreaker::finish() {
    if (_word.end > _word.begin) join();
    next(0);
    return std::move(_lines);
}

std::vector<Line> breakLines(std::string_view text, const Font& font, float width) {
    const float spacing = font.spacing * font.size;
    std::vector<Line> lines = evenLines(width + spacing + .01f, font.size + spacing, [&](auto& taker) {
        for (size_t at = 0; at < text.size();) {
            const size_t begin = at;
            const char32_t letter = letterAt(text, at);
            const float one = letterWidth(letter, font);
            taker.add(letter, one > 0 ? one + spacing : 0, begin, at);
        }
    });
    for (Line& line : lines) line.width = std::max(0.f, line.width - spacing);
    return lines;
}

// The line's text, cut so that an ellipsis has room behind it.
static std::string shortened(std::string_view line, const Font& font, float width) {
    const float room = width - textWidth("…", font) - font.spacing * font.size;
    return std::string(line.substr(0, reach(line, font, room).first)) + "…";
}

FittedText fitText(std::string_view text, const Font& font, Size box, bool wrap) {
    const float unlimited = std::numeric_limits<float>::max();
    if (box.width <= 0) box.width = unlimited;
    FittedText fitted{std::string(text), font, {}};
    size_t room = 0;  // how many lines fit
    for (int percent = 100; percent >= 70; percent -= 5) {
        fitted.font.size = font.size * float(percent) / 100;
        fitted.lines = breakLines(text, fitted.font, wrap ? box.width : unlimited);
        // The last line needs no space below it.
        room = box.height > 0 ? size_t(std::max(1.f, (box.height + fitted.font.size * .45f) / lineHeight(fitted.font)))
                              : fitted.lines.size();
        const auto fits = [&](const Line& line) { return line.width <= box.width + .01f; };
        if (fitted.lines.size() <= room && std::all_of(fitted.lines.begin(), fitted.lines.end(), fits)) return fitted;
    }
    std::string cut;
    for (size_t i = 0; i < std::min(room, fitted.lines.size()); ++i) {
        Line& line = fitted.lines[i];
        const std::string_view all = text.substr(line.begin, line.end - line.begin);
        const bool last = i + 1 == room && fitted.lines.size() > room;
        const size_t begin = cut.size();
        cut += last || line.width > box.width ? shortened(all, fitted.font, box.width) : std::string(all);
        line = {begin, cut.size(), textWidth(std::string_view(cut).substr(begin), fitted.font)};
    }
    fitted.lines.resize(std::min(room, fitted.lines.size()));
    fitted.text = cut;
    return fitted;
}
