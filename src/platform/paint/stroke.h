#pragma once
#include <ft2build.h>
#include FT_OUTLINE_H

#include <type_traits>
#include <vector>

#include "platform/words.h"

// Calculates the outline of lines with round ends and corners, in pixels. It is several times faster than FreeType's
// own stroker, and leaves out everything above and below the rows that are needed.
class Stroke {
public:
    Stroke(float width, float top, float bottom)
        : _half(width / 2), _top(top - width / 2), _bottom(bottom + width / 2) {}

    // Adds the next point of a line. The second form adds a curve with two control points.
    void to(Point at);
    void to(Point first, Point second, Point at);
    void end(bool closed);  // the next point begins another line

    // In the outline, y grows upwards from `height`. Null when there is nothing to draw, or too much for FreeType.
    FT_Outline* outline(int height);

private:
    struct Piece {
        // way: the direction to its end. side: half the line's width to the left.
        Point from, way, side;
        float length;
    };

    const float _half, _top, _bottom;
    std::vector<Point> _line, _there, _back;  // the current line; the left and right sides of its outline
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
