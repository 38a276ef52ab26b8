#include "platform/paint/stroke.h"

#include <algorithm>
#include <cmath>

static constexpr float NEAR = .1f;  // pixels by which a straight piece may differ from its curve

static Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
static Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
static Point operator*(Point a, float by) { return {a.x * by, a.y * by}; }
static float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }
static float dot(Point a, Point b) { return a.x * b.x + a.y * b.y; }
static float length(Point a) { return std::sqrt(dot(a, a)); }

void Stroke::to(Point at) {
    if (_line.empty() || length(at - _line.back()) > .02f) _line.push_back(at);
}

void Stroke::to(Point first, Point second, Point at) {
    const Point from = _line.empty() ? first : _line.back();
    const float bent = std::max(length(from - first * 2 + second), length(first - second * 2 + at));
    const int steps = std::clamp(int(std::ceil(std::sqrt(.75f * bent / NEAR))), 1, 100);
    for (int i = 1; i < steps; ++i) {
        const float part = float(i) / float(steps), rest = 1 - part;
        to(from * (rest * rest * rest) + first * (3 * rest * rest * part) + second * (3 * rest * part * part) +
           at * (part * part * part));
    }
    to(at);
}

bool Stroke::isSeen(const Piece& piece) const {
    const float from = piece.from.y, until = from + piece.way.y * piece.length;
    return std::max(from, until) > _top && std::min(from, until) < _bottom;
}

void Stroke::end(bool closed) {
    if (closed && _line.size() > 2) to(_line.front());
    if (_line.size() == 1) _line.push_back(_line.front() + Point{.02f, 0});  // a dot
    _pieces.clear();
    for (size_t i = 1; i < _line.size(); ++i) {
        const Point whole = _line[i] - _line[i - 1];
        const float far = length(whole);
        const Point way = whole * (1 / far);
        _pieces.push_back({_line[i - 1], way, {-way.y * _half, way.x * _half}, far});
    }
    _line.clear();
    const size_t count = _pieces.size();
    closed = closed && count > 2;
    // Neighbours of visible pieces are included, so that corners look the same whatever rows are needed.
    const auto isWanted = [&](size_t i) {
        return isSeen(_pieces[i]) || (i > 0 && isSeen(_pieces[i - 1])) || (i + 1 < count && isSeen(_pieces[i + 1]));
    };
    for (size_t first = 0; first < count; ++first) {
        if (!isWanted(first)) continue;
        size_t last = first;
        while (last + 1 < count && isWanted(last + 1)) ++last;
        draw(first, last, !closed && first == 0, !closed && last + 1 == count);
        first = last;
    }
    if (!closed || !isSeen(_pieces.front())) return;
    // The corner at which the line closes is drawn separately.
    const Piece &before = _pieces.back(), &after = _pieces.front();
    const float turn = cross(before.way, after.way);
    _points.push_back(after.from);
    if (turn > 0)
        arc(_points, after.from, after.side * -1, before.side * -1, -1);
    else
        arc(_points, after.from, before.side, after.side, -1);
    _ends.push_back(_points.size());
}

// Adds an arc around a point from one side to another. It turns left, or right if `turn` is negative.
void Stroke::arc(std::vector<Point>& into, Point middle, Point from, Point until, float turn) const {
    into.push_back(middle + from);
    const float angle = std::acos(std::clamp(dot(from, until) / (_half * _half), -1.f, 1.f));
    const int steps = int(std::ceil(angle / (2 * std::acos(1 - NEAR / std::max(_half, 2 * NEAR)))));
    for (int i = 1; i < steps; ++i) {
        const float by = std::copysign(angle, turn) * float(i) / float(steps), c = std::cos(by), s = std::sin(by);
        into.push_back(middle + Point{from.x * c - from.y * s, from.x * s + from.y * c});
    }
    into.push_back(middle + until);
}

void Stroke::joint(const Piece& piece, const Piece& next) {
    const Point at = next.from;
    const float turn = cross(piece.way, next.way), along = 1 + dot(piece.way, next.way);
    const bool left = turn > 0;
    std::vector<Point>& inner = left ? _there : _back;
    std::vector<Point>& outer = left ? _back : _there;
    const float side = left ? 1 : -1;
    const Point corner = (piece.side + next.side) * (side / std::max(along, 1e-6f));
    if (std::min(piece.length, next.length) * along > _half * std::abs(turn)) {
        inner.push_back(at + corner);
    } else {  // the pieces are too short: outline each on its own
        inner.insert(inner.end(), {at + piece.side * side, at, at + next.side * side});
    }
    if (along > 1.985f)
        outer.push_back(at - corner);
    else
        arc(outer, at, piece.side * -side, next.side * -side, turn == 0 ? side : turn);
}

// Adds the outline of these pieces: along one side and back along the other.
void Stroke::draw(size_t first, size_t last, bool begins, bool ends) {
    const Piece &from = _pieces[first], &until = _pieces[last];
    const Point end = until.from + until.way * until.length;
    _there.clear();
    _back.clear();
    if (begins)
        arc(_there, from.from, from.side * -1, from.side, -1);
    else
        _there.push_back(from.from + from.side);
    _back.push_back(from.from - from.side);
    for (size_t i = first; i < last; ++i) joint(_pieces[i], _pieces[i + 1]);
    if (ends)
        arc(_there, end, until.side, until.side * -1, -1);
    else
        _there.push_back(end + until.side);
    _back.push_back(end - until.side);
    _points.insert(_points.end(), _there.begin(), _there.end());
    _points.insert(_points.end(), _back.rbegin(), _back.rend());
    _ends.push_back(_points.size());
}

FT_Outline* Stroke::outline(int height) {
    constexpr size_t MOST = 32000;
    if (_points.empty() || _points.size() > MOST) return nullptr;
    for (const Point& at : _points)
        _placed.push_back({FT_Pos(std::lround(at.x * 64)), FT_Pos(std::lround((float(height) - at.y) * 64))});
    _tags.assign(_points.size(), FT_CURVE_TAG_ON);
    for (const size_t end : _ends) _contours.push_back(short(end - 1));
    _outline.n_points = short(_placed.size());
    _outline.n_contours = short(_contours.size());
    _outline.points = _placed.data();
    _outline.tags = _tags.data();
    _outline.contours = _contours.data();
    return &_outline;
}
