#include "platform/widgets/text_field.h"

#include <algorithm>
#include <cmath>

#include "platform/text/text_flow.h"
#include "platform/widgets/stage.h"

static size_t after(const std::string& text, size_t at) {
    if (at < text.size()) letterAt(text, at);
    return at;
}

static size_t before(const std::string& text, size_t at) {
    while (at > 0 && (uint8_t(text[--at]) & 0xc0) == 0x80) {
    }
    return at;
}

static int letters(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), [](char c) { return (uint8_t(c) & 0xc0) != 0x80; }));
}

// --- what is shown -------------------------------------------------------------------------------------------------
bool TextField::showsHint() const { return _widget.text().empty() && _composing.empty() && !hint.empty(); }

std::string TextField::shown() const {
    if (showsHint()) return hint;
    std::string text = _widget.text();
    if (!_composing.empty()) text.insert(std::min(_caret, text.size()), _composing);
    if (!secret) return text;
    std::string dots;
    for (int i = letters(text); i > 0; i--) dots += "●";
    return dots;
}

size_t TextField::inShown(size_t at) const {
    if (showsHint()) return 0;
    const std::string& text = _widget.text();
    at = std::min(at, text.size());
    return secret ? size_t(letters(std::string_view(text).substr(0, at))) * 3 : at;
}

size_t TextField::inComposing() const { return secret ? size_t(letters(_composing)) * 3 : _composing.size(); }

// `pieces` are the lines of one text, in order. Spaces and line breaks between the lines are left out.
static std::pair<const Piece*, size_t> pieceAt(const std::vector<Piece>& pieces, size_t at) {
    const Piece* found = nullptr;
    for (const Piece& piece : pieces)
        if (!found || size_t(piece.text.data() - pieces[0].text.data()) <= at) found = &piece;
    return {found, found ? std::min(at - size_t(found->text.data() - pieces[0].text.data()), found->text.size()) : 0};
}

Point TextField::placeOf(size_t at) const {
    const auto [piece, inside] = pieceAt(_widget.pieces(), at);
    const Font font = _widget.font();
    if (piece) return {piece->at.x + textWidth(piece->text.substr(0, inside), piece->font), piece->at.y};
    const Arrangement& own = _widget.arrangement();
    const Size size = _widget.size();
    return {own.left,
            own.wrap ? size.height - own.top - ascent(font) : size.height / 2 + lineHeight(font) / 2 - ascent(font)};
}

float TextField::shift(float room) const {
    const size_t caret = inShown(_caret) + inComposing();
    return std::max(0.f, textWidth(std::string_view(shown()).substr(0, caret), _widget.font()) - room + 3);
}

std::optional<Rect> TextField::caret() const {
    if (!_focused) return {};
    const float size = _widget.font().size;
    const Point foot = placeOf(inShown(_caret) + inComposing());
    return Rect{foot.x, foot.y - size * .2f, 2, size * 1.2f};
}

std::vector<Rect> TextField::marked(size_t from, size_t to) const {
    std::vector<Rect> all;
    const auto& pieces = _widget.pieces();
    for (const Piece& piece : pieces) {
        const size_t begins = size_t(piece.text.data() - pieces[0].text.data()), ends = begins + piece.text.size();
        const size_t first = std::max(from, begins), last = std::min(to, ends);
        if (first >= last) continue;
        const float x = textWidth(piece.text.substr(0, first - begins), piece.font),
                    end = textWidth(piece.text.substr(0, last - begins), piece.font);
        all.push_back({piece.at.x + x, piece.at.y - piece.font.size * .25f, end - x, piece.font.size * 1.25f});
    }
    return all;
}

std::vector<Rect> TextField::selected() const {
    return _focused && begin() != end() ? marked(inShown(begin()), inShown(end())) : std::vector<Rect>{};
}

std::vector<Rect> TextField::composing() const {
    if (_composing.empty() || secret) return {};
    return marked(_caret, _caret + _composing.size());
}

// --- what is typed -------------------------------------------------------------------------------------------------
void TextField::focus(bool on) {
    _focused = on;
    _composing.clear();
    caretToEnd();
}

void TextField::caretToEnd() { _caret = _mark = _widget.text().size(); }

void TextField::replace(std::string_view with) {
    std::string text = _widget.text();
    const size_t from = begin();
    text.replace(from, end() - from, with);
    _widget.setText(text);
    _caret = _mark = from + with.size();
}

void TextField::type(std::string_view typed) {
    _composing.clear();
    const bool lines = _widget.arrangement().wrap;
    const std::string& text = _widget.text();
    int room = most ? most - letters(text) + letters(std::string_view(text).substr(begin(), end() - begin())) : 1 << 30;
    std::string taken;
    for (size_t at = 0; at < typed.size() && room > 0;) {
        const size_t start = at;
        const char32_t letter = letterAt(typed, at);
        if ((letter < ' ' && !(lines && letter == '\n')) || letter == 0x7f || letter == 0xfffd) continue;
        taken += typed.substr(start, at - start);
        room--;
    }
    if (!taken.empty() || begin() != end()) replace(taken);
}

void TextField::compose(std::string_view text) {
    if (!text.empty() && begin() != end()) replace("");
    _composing.clear();
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        if (letterAt(text, at) >= ' ') _composing += text.substr(start, at - start);
    }
    _widget.changed();
}

void TextField::key(Key key, bool select) {
    const std::string& text = _widget.text();
    if (key == Key::Backspace || key == Key::Delete) {
        if (begin() == end()) {  // the letter beside the caret
            if (key == Key::Backspace)
                _mark = before(text, _caret);
            else
                _caret = after(text, _caret);
        }
        return replace("");
    }
    if (key == Key::SelectAll) return selectAll();
    const bool leaves = !select && begin() != end();  // an arrow first leaves the selection
    if (key == Key::Left) _caret = leaves ? begin() : before(text, _caret);
    if (key == Key::Right) _caret = leaves ? end() : after(text, _caret);
    if (key == Key::Home) _caret = 0;
    if (key == Key::End) _caret = text.size();
    if (key == Key::Up || key == Key::Down) {
        const Point foot = placeOf(inShown(_caret));
        const float line = lineHeight(_widget.font());
        return tap({foot.x, foot.y + (key == Key::Up ? line : -line)}, select);
    }
    if (!select) _mark = _caret;
}

void TextField::tap(Point point, bool select) {
    const std::string& text = _widget.text();
    size_t best = 0;
    if (!showsHint()) {
        float nearest = 1e9f;
        const float line = lineHeight(_widget.font());
        for (size_t at = 0;; at = after(text, at)) {
            const Point foot = placeOf(inShown(at));
            const float middle = foot.y + _widget.font().size * .35f;
            const float away = std::fabs(foot.x - point.x) +
                               (std::fabs(middle - point.y) > line / 2 ? 1e4f + std::fabs(middle - point.y) * 10 : 0);
            if (away < nearest) {
                nearest = away;
                best = at;
            }
            if (at >= text.size()) break;
        }
    }
    _caret = best;
    if (!select) _mark = best;
}

void TextField::selectAll() {
    _mark = 0;
    _caret = _widget.text().size();
}
