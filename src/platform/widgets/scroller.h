#pragma once
#include "platform/widgets/node.h"

// The part of a list, scroll view or page view that scrolls its content. For lists it also creates the cells, when they
// come near the visible area.
class Scroller {
public:
    explicit Scroller(Node& view) : _view(view) {}

    Point shift() const;  // from the content's space to the view's
    Point room() const;   // how far it can be scrolled to the right and down
    Point at() const { return _at; }
    bool moves(Point by) const;  // true if a finger that has moved so far would scroll this view
    int page() const;

    void grab();  // stops it
    // Starts to follow a finger that has moved by `way` since it went down, without a jump.
    void follow(Point way);
    void drag(Point by);
    void release();
    void push(Point by);  // at once, as the wheel does
    void glide(Point to, double seconds);
    bool step(double seconds);  // false when the movement has ended
    bool resting() const { return !_held && _glide <= 0 && _speed.x == 0 && _speed.y == 0; }
    bool settles() const;  // it is almost still, so that a tap counts

    // What its layout says
    struct Given {
        float shortest = 0, tallest = 700;  // limits for the height of a view that is as high as its content
        std::string empty;                  // the text that an empty list shows
    } given;

    // Cells
    std::unique_ptr<Node> sample;
    // Null: the view contains ordinary children instead of cells.
    std::shared_ptr<const std::function<void(Node&, int)>> draw;
    int count = 0;
    Node* cell(int index) const;
    void redraw(Node& cell);
    Point placeOf(int index) const;  // the scroll position at which this cell is the first visible one
    float naturalWidth() const;      // for cells side by side
    float naturalHeight(float width) const;

    void arrange();
    static float roomFor(Node& list);  // by how much more rows could enlarge the list

private:
    struct Grid {
        int columns, rows;
        float gap, slot;  // slot: the width for a cell, or the height if cells stand side by side
        float length;     // the height of a row, or the width if cells stand side by side
        bool fixed;       // every row is as long
    };

    Node& _view;
    Size _content;
    Point _at, _speed, _dragged;
    bool _held = false;
    double _glide = 0, _glided = 0;  // seconds: the whole duration, and how much of it has passed
    Point _from, _to;
    int _arranged = 0;                     // the number of cells at the last arrangement
    std::vector<float> _lengths, _starts;  // of the rows, in scroll direction; estimated until they are drawn

    bool across() const;
    int columns(float width) const;
    float& along(Point& point) const { return across() ? point.x : point.y; }
    Grid grid(Size view) const;
    float lengthOf(const Grid&) const;  // in scroll direction
    void arrangeCells();
    void measureRows(const Grid&);
    bool makeCells(const Grid&);  // true if rows have another length than estimated
    void placeCells(const Grid&);
    void make(int index);
    void moveTo(Point);
};
