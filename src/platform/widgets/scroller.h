#pragma once
#include "platform/widgets/node.h"

// What lists, scroll views and page views have beside a panel: content that the finger moves, and for lists the cells,
// which are made when they come near the view.
class Scroller {
public:
    explicit Scroller(Node& view) : _view(view) {}

    Point shift() const;  // from the content's space to the view's
    Point room() const;   // how far it can be scrolled to the right and down
    Point at() const { return _at; }
    bool moves(Point by) const;  // does a finger that moved so far want to scroll this?
    int page() const;

    void grab();             // stops it
    void follow(Point way);  // of a finger since it came: grabs it where it stands, without a jump
    void drag(Point by);
    void release();
    void push(Point by);  // at once, as the wheel does
    void glide(Point to, double seconds);
    bool step(double seconds);  // false: it has come to rest
    bool resting() const { return !_held && _glide <= 0 && _speed.x == 0 && _speed.y == 0; }
    bool settles() const;  // it moves so slowly that the player takes it for resting

    // What its layout says
    struct Given {
        float shortest = 0, tallest = 700;  // without a height it is as high as its content, between these
        std::string empty;                  // what a list says when it is filled with nothing
    } given;

    // Cells
    std::unique_ptr<Node> sample;
    std::shared_ptr<const std::function<void(Node&, int)>> draw;  // null: the view holds what was added to it
    int count = 0;
    Node* cell(int index) const;
    void redraw(Node& cell);
    Point placeOf(int index) const;  // the scrolling that shows it first
    float naturalWidth() const;      // of cells side by side
    float naturalHeight(float width) const;

    void arrange();
    static float roomFor(Node& list);  // how much higher more rows would make it

private:
    struct Grid {
        int columns, rows;
        float gap, slot;  // the room of a cell across the list
        float length;     // of a row along it
        bool fixed;       // every row is as long
    };
    Node& _view;
    Size _content;
    Point _at, _speed, _dragged;
    bool _held = false;
    double _glide = 0, _glided = 0;  // seconds in all, and of them gone
    Point _from, _to;
    int _arranged = 0;                     // cells, the last time
    std::vector<float> _lengths, _starts;  // of the rows along the list; estimates until they were drawn

    bool across() const;
    int columns(float width) const;
    float& along(Point& point) const { return across() ? point.x : point.y; }
    Grid grid(Size view) const;
    float lengthOf(const Grid&) const;  // along the list
    void arrangeCells();
    void measureRows(const Grid&);
    bool makeCells(const Grid&);  // true: rows turned out to be of another length
    void placeCells(const Grid&);
    void make(int index);
    void moveTo(Point);
};
