#pragma once
#include <memory>
#include <vector>

#include "platform/words.h"

// One widget of a layout, or one made by code. Every widget takes every call; one that has nothing to show for it
// (a text on a plain panel) reports that once and goes on.
class Node {
public:
    explicit Node(std::string kind = "Panel");
    virtual ~Node();
    Node(const Node&) = delete;

    Node& setText(const Words&);
    Node& setColor(Color);
    Node& setPicture(const Words& path);
    Node& setVisible(bool);
    Node& setGrey(bool);    // a look only: taps still arrive
    Node& setBright(bool);  // the look of the chosen tab
    Node& setPercent(double);
    Node& setPosition(float x, float y);
    Node& setDot(bool on, float dx = 0, float dy = 0);  // the red dot at its top right corner

    const std::string& text() const { return _text; }
    bool visible() const { return _visible; }
    bool grey() const { return _grey; }

    Node& operator[](std::string_view name);  // a widget somewhere below; one that is missing is reported and inert
    Node* find(std::string_view name);        // the same, or null

    Node& add(std::unique_ptr<Node>);
    void show(std::unique_ptr<Node>);  // in place of all that it held
    void clear();
    void remove();                        // freed at the end of the frame
    std::unique_ptr<Node> clone() const;  // the look, without handlers

    // Lists: one cell after the layout's template for each datum. The list keeps the data, since it draws a cell only
    // when it comes near the view. `draw` takes the cell, the datum and, if it wants, the index from 0; it must set all
    // that it ever sets, because a later fill draws again in the same cells.
    template <class T, class Draw>
    void fill(std::vector<T> data, Draw draw) {
        const size_t count = data.size();
        fillCells(count, [data = std::move(data), draw](Node& cell, int index) {
            if constexpr (std::is_invocable_v<Draw, Node&, const T&, int>)
                draw(cell, data[size_t(index)], index);
            else
                draw(cell, data[size_t(index)]);
        });
    }
    void fillCells(size_t count, std::function<void(Node& cell, int index)> draw);
    Node* cell(int index);  // null while it is scrolled far away

    Node& onTap(Fn);
    void onTyped(std::function<void(const std::string& text)>);
    void onDrag(std::function<void(float x)>);  // where the finger is, in the parent's space

    // The rest is for the platform and the frame.
    std::string kind, name, picture, look;
    std::shared_ptr<void> companion;  // an object that ends with this widget
    Node* parent = nullptr;
    std::vector<std::unique_ptr<Node>> children;
    struct Place {  // as the layout gives it; -1 = as large as the content
        float width = -1, height = -1, x = 0, y = 0, grow = 0;
        int alignX = 2, alignY = 0;         // -1 left or bottom, 1 right or top, 2 not given
        bool fill = false, byCode = false;  // byCode: setPosition was called, the arrangement leaves it there
    } place;
    enum class Arrange { Free, Row, Column } arrange = Arrange::Free;
    float gap = 0, padding = 0, fontSize = 24;
    int columns = 1;
    bool wrap = false, touchable = false, centre = false, across = false;
    float x = 0, y = 0, width = 0, height = 0;  // bottom left corner in the parent's space, y grows upwards
    bool dot = false;
    Fn tap;
    std::function<void(float)> drag;
    std::function<void(const std::string&)> typed;
    std::string label;  // a text field over this text: it hides while the player types

    void layOut(float width, float height);  // gives itself this size and places everything below
    float naturalWidth() const, naturalHeight(float width) const;
    int textAlign() const {
        return kind == "Button"                               ? 0
               : place.alignX != 2                            ? place.alignX
               : parent && parent->arrange == Arrange::Column ? -1
                                                              : 0;
    }
    float textWidth() const;        // of its longest word when it wraps
    Node* hit(float px, float py);  // in its own space
    void changed();

private:
    std::string _text;
    Color _color;
    double _percent = 100;
    bool _visible = true, _grey = false, _bright = true;
    std::unique_ptr<Node> _template;
    std::function<void(Node&, int)> _draw;
    size_t _count = 0;
    float _scroll = 0;
    void makeCells();
    friend class LayoutReader;
    friend class Client;
};

std::unique_ptr<Node> widgetFrom(std::string_view layout);  // a copy of a layout that is read once
void loadLayoutInto(Node& root, std::string_view path);
extern std::vector<std::string> layoutFolders;  // the first that has a layout gives it
