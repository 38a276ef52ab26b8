#pragma once
#include <ft2build.h>
#include FT_OUTLINE_H

#include <type_traits>
#include <vector>

#include "platform/words.h"

// The outline of lines with round ends and corners, in pixels. Several times as fast as the library's own stroker, and
// what lies above or below the wanted rows is left out.
class Stroke {
public:
    Stroke(float width, float top, float bottom)
        : _half(width / 2), _top(top - width / 2), _bottom(bottom + width / 2) {}

    // The next point of a line; it curves towards these two on its way there.
    void to(Point at);
    void to(Point first, Point second, Point at);
    void end(bool closed);  // the next point begins another line

    // Its y grow upwards from `height`. Null when there is nothing to draw, or too much for the library.
    FT_Outline* outline(int height);

private:
    struct Piece {
        Point from, way, side;  // the way to its end as a direction; half the width to its left
        float length;
    };
    const float _half, _top, _bottom;
    std::vector<Point> _line, _there, _back;  // the line being drawn; the sides of what is drawn of it
    std::vector<Piece> _pieces;
    std::vector<Point> _points;
    std::vector<size_t> _ends;
    std::vector<FT_Vector> _placed;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> _tags;  // signed only in an older FreeType
    std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> _contours;
    FT_Outline _outline{};

    bool isSeen(const Piece&) const;
    void arc(std::vector<Point>& into, Point middle, Point from, Point until, float turn) const;
    void joint(const Piece&, const Piece& next);
    void draw(size_t first, size_t last, bool begins, bool ends);
};
