#include "platform/text/text_flow.h"

#include <algorithm>

#include "platform/text/even_lines.h"

bool TextFlow::Style::operator==(const Style& o) const {
    return font.size == o.font.size && font.bold == o.font.bold && font.italic == o.font.italic &&
           font.spacing == o.font.spacing && lineHeight == o.lineHeight && wrap == o.wrap && alignX == o.alignX &&
           alignY == o.alignY;
}

static float heightOf(const Font& font, float wanted) { return wanted > 0 ? wanted : lineHeight(font); }

Font TextFlow::fontOf(const Run& run, const Font& own, float scale) const {
    Font font = own;
    font.size *= scale;
    font.bold |= run.bold;
    font.italic |= run.italic;
    return font;
}

Size TextFlow::boxOf(const Run& run, const Font& own, float scale) const {
    if (run.box.width > 0 && run.box.height > 0) return {run.box.width * scale, run.box.height * scale};
    const float side = fontOf(run, own, scale).size * 1.45f;
    return {side, side};
}

static bool isWords(const Run& run, const Node* widget) { return run.picture.empty() && !widget; }

std::vector<TextFlow::Row> TextFlow::rows(const Style& style, float width, float scale) const {
    // Letters are counted through all runs; a picture or a widget counts as one.
    std::vector<size_t> begins(runs.size() + 1, 0);
    const auto feed = [&](auto& taker) {
        for (size_t i = 0; i < runs.size(); i++) {
            const Run& run = runs[i];
            size_t base = begins[i];
            if (isWords(run, widgets[i])) {
                const Font font = fontOf(run, style.font, scale);
                for (size_t at = 0; at < run.text.size();) {
                    const size_t begin = at;
                    const char32_t letter = letterAt(run.text, at);
                    const float one = letterWidth(letter, font);
                    taker.add(letter, one > 0 ? one + font.spacing * font.size : 0, base + begin, base + at);
                }
                begins[i + 1] = base + run.text.size();
            } else {
                taker.add(0xfffc, boxOf(run, style.font, scale).width, base, base + 1);
                begins[i + 1] = base + 1;
            }
        }
    };
    std::vector<Row> rows;
    size_t first = 0;  // the first run of the line
    const float room = width > 0 && style.wrap ? width + .01f : 1e9f;
    for (const Line& line : evenLines(room, style.font.size * scale, feed)) {
        Row row;
        while (first < runs.size() && begins[first + 1] <= line.begin) first++;
        for (size_t i = first; i < runs.size() && begins[i] < line.end; i++) {
            const size_t begin = std::max(line.begin, begins[i]), end = std::min(line.end, begins[i + 1]);
            if (begin >= end) continue;
            const Run& run = runs[i];
            Stretch part{i, begin - begins[i], end - begins[i], 0};
            if (isWords(run, widgets[i])) {
                const Font font = fontOf(run, style.font, scale);
                part.width = textWidth(std::string_view(run.text).substr(part.begin, part.end - part.begin), font);
                row.font = std::max(row.font, font.size);
            } else {
                const Size box = boxOf(run, style.font, scale);
                part.width = box.width;
                row.height = std::max(row.height, box.height);
            }
            row.width += part.width;
            row.parts.push_back(part);
        }
        Font font = style.font;
        font.size = row.font = row.font > 0 ? row.font : font.size * scale;
        row.height = std::max(row.height, heightOf(font, style.lineHeight * scale));
        rows.push_back(std::move(row));
    }
    return rows;
}

Size TextFlow::measure(const std::string& text, const Style& style, float width) const {
    Size size;
    if (runs.empty()) {
        const auto lines = breakLines(text, style.font, style.wrap && width > 0 ? width : 1e9f);
        for (const Line& line : lines) size.width = std::max(size.width, line.width);
        size.height = float(lines.size()) * heightOf(style.font, style.lineHeight);
        return size;
    }
    for (const Row& row : rows(style, width, 1)) {
        size.width = std::max(size.width, row.width);
        size.height += row.height;
    }
    return size;
}

void TextFlow::place(const std::string& text, const Style& style, Rect box) {
    if (box.x == _box.x && box.y == _box.y && box.width == _box.width && box.height == _box.height && style == _style &&
        text == _text)
        return;
    _text = text;
    _style = style;
    _box = box;
    _pieces.clear();
    _cut = false;
    _scale = 1;
    if (runs.empty())
        placeWords();
    else
        placeRuns();
}

void TextFlow::placeWords() {
    if (_text.empty()) return;
    _fitted = fitText(_text, _style.font, {_box.width, _style.wrap ? _box.height : 0}, _style.wrap);
    _cut = _fitted.text != _text;
    const float height = heightOf(_fitted.font, _style.lineHeight * _fitted.font.size / _style.font.size);
    float top = _box.y + _box.height - aligned(-_style.alignY, _box.height - height * float(_fitted.lines.size()));
    for (const Line& line : _fitted.lines) {
        Piece piece;
        piece.text = std::string_view(_fitted.text).substr(line.begin, line.end - line.begin);
        piece.font = _fitted.font;
        piece.width = line.width;
        piece.at = {_box.x + aligned(_style.alignX, _box.width - line.width),
                    top - (height - lineHeight(_fitted.font)) / 2 - ascent(_fitted.font)};
        _pieces.push_back(piece);
        top -= height;
    }
}

void TextFlow::placeRuns() {
    std::vector<Row> all;
    float height = 0;
    for (;; _scale -= .05f) {
        all = rows(_style, _box.width, _scale);
        float widest = height = 0;
        for (const Row& row : all) {
            height += row.height;
            widest = std::max(widest, row.width);
        }
        const bool fits = height <= _box.height + .5f && widest <= _box.width + .5f;
        if (fits || _scale < .71f) break;
    }
    float top = _box.y + _box.height - aligned(-_style.alignY, _box.height - height);
    for (const Row& row : all) {
        float x = _box.x + aligned(_style.alignX, _box.width - row.width);
        Font largest = _style.font;
        largest.size = row.font;
        const float baseline = top - (row.height - lineHeight(largest)) / 2 - ascent(largest);
        for (const Stretch& part : row.parts) {
            const Run& run = runs[part.run];
            Piece piece;
            piece.run = &run;
            piece.width = part.width;
            piece.font = fontOf(run, _style.font, _scale);
            if (isWords(run, widgets[part.run])) {
                piece.text = std::string_view(run.text).substr(part.begin, part.end - part.begin);
                piece.at = {x, baseline};
            } else
                piece.at = {x, top - (row.height + boxOf(run, _style.font, _scale).height) / 2};
            _pieces.push_back(piece);
            x += part.width;
        }
        top -= row.height;
    }
}

const Run* TextFlow::at(Point point) const {
    for (const Piece& piece : _pieces) {
        if (!piece.run || !piece.run->tap) continue;
        const bool words = !piece.text.empty();
        const float below = words ? piece.font.size * .4f : 0, above = words ? piece.font.size * 1.1f : piece.width;
        if (point.x >= piece.at.x && point.x <= piece.at.x + piece.width && point.y >= piece.at.y - below &&
            point.y <= piece.at.y + above)
            return piece.run;
    }
    return nullptr;
}
