#pragma once
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "platform/paint/transform.h"
#include "platform/text/text.h"
#include "platform/widgets/action.h"
#include "platform/words.h"

class Canvas;
class Look;
class Node;
class Program;
class Scroller;
class TextField;
class TextFlow;
class Timelines;
class XmlFile;
struct Still;

// Own drawing of a widget, in its space (0, 0 is its bottom left corner): clips, particles, baked icons.
struct Painter {
    virtual ~Painter() = default;
    virtual void paint(Canvas&, const Node&) = 0;
    virtual void step(double seconds) {}  // every frame, also while hidden
};

// The one finger. Places count on the stage; node.fromStage(touch.at) gives them in a widget's space. Ended: wherever
// it is by then, see `covers`. Cancelled: a list scrolls instead.
struct Touch {
    enum Phase : uint8_t { Began, Moved, Ended, Cancelled } phase = Began;
    Point at, started;
    float distance() const;  // from where it started
};

// A piece of a text in several styles: words, a picture or a widget. What is not given comes from the text widget.
struct Run {
    std::string text;
    Color color{0, 0, 0, 0};
    float size = 0;
    bool bold = false, italic = false, underline = false, strike = false;
    Color outline{0, 0, 0, 0};
    float outlineWidth = 2;
    Color shadow{0, 0, 0, 0}, glow{0, 0, 0, 0};
    std::string picture;         // in place of words
    std::unique_ptr<Node> node;  // in place of words
    Size box;                    // of a picture or a widget; a picture without one is as high as the line
    Fn tap;                      // a link
};

// Words (or a picture) of a text as they stand in the widget's box, for drawing.
struct Piece {
    std::string_view text;
    Font font;
    Point at;                  // the left end of the baseline; of a picture the bottom left corner
    float width = 0;           // both are as wide as this
    const Run* run = nullptr;  // where the text has several styles
};

// What a layout says of a widget's place, and how a panel arranges what it holds.
struct Arrangement {
    enum Direction : uint8_t { Free, Row, Column } direction = Free;
    bool fill = false;                              // covers its parent and takes no part in the arrangement
    bool wrap = false;                              // a text in several lines, a row in several rows
    bool across = false, centre = false;            // of lists: cells side by side; too few stand in the middle
    bool moved = false;                             // by code: it stays where it is
    int8_t alignX = NONE, alignY = NONE;            // -1: left or bottom, 0: middle, 1: right or top
    float width = -1, height = -1, leastWidth = 0;  // -1: as large as its content
    float x = 0, y = 0;                             // from where it would stand
    float grow = 0;                                 // its part of the room that is left
    float gap = 0, top = 0, right = 0, bottom = 0, left = 0;  // between and around the content
    int columns = 1;
    static constexpr int8_t NONE = 2;
};

// A widget that was looked for by its role: a null pointer where the layout lacks it. Code that can't do without uses
// it all the same, and works on one that is reported and inert.
class FoundNode {
public:
    FoundNode(Node* found, Node& around, std::string_view role) : _found(found), _around(around), _role(role) {}
    operator Node*() const { return _found; }
    Node& operator*() const;
    Node* operator->() const { return &**this; }

private:
    Node* const _found;
    Node& _around;
    const std::string_view _role;  // used up by the end of the expression
};

// One widget of a layout, or one made by code. Every widget takes every call; one that has nothing to show for it
// (a text on a plain panel) reports that once and goes on. Setters give the widget back, to be chained.
class Node {
public:
    enum class Kind : uint8_t {
        Panel,
        Text,
        Image,
        Button,
        CheckBox,
        TextField,
        LoadingBar,
        ListView,
        ScrollView,
        PageView
    };
    explicit Node(Kind = Kind::Panel);
    virtual ~Node();
    Node(const Node&) = delete;

    // --- what it shows ---
    Node& setText(const Words&);
    Node& setRuns(std::vector<Run>);  // in place of its text
    Node& setColor(Color);            // of its words, or the tint of a picture
    Node& setFontSize(float);
    Node& setLineHeight(float);           // 0: that of the font
    Node& setWrap(bool);                  // in several lines, as wide as its box
    Node& setPicture(const Words& path);  // a loading bar shows its percent of it, clockwise from the top
    Node& setVisible(bool);               // a hidden widget takes no room
    Node& setGrey(bool);                  // a look only: taps still arrive
    Node& setBright(bool);                // false: the dull look of a button, the open one of a tab; taps still arrive
    Node& setPercent(double);
    Node& setChecked(bool);                                                 // without telling onChecked
    Node& setDot(bool on, float dx = 0, float dy = 0, int64_t number = 0);  // the red dot at its top right corner
    Node& setStyle(std::string_view names);                                 // of the theme: "primary small"

    const std::string& text() const { return _state.text; }
    const std::string& picture() const { return _state.picture; }
    bool visible() const { return _state.visible; }
    bool grey() const { return _state.grey; }
    bool bright() const { return _state.bright; }
    bool checked() const { return _state.checked; }
    double percent() const { return _state.percent; }

    // --- where it stands: y grows upwards, a parent's space begins at its bottom left corner ---
    // A position is that of the anchor: the bottom left corner of panels and lists, the middle of all others. A widget
    // that was moved by code stays there; the others are arranged anew whenever something around them changes.
    Node& setPosition(Point);
    Node& setPosition(float x, float y) { return setPosition({x, y}); }
    Node& setSize(float width, float height);  // -1: as its content needs it
    Node& setAnchor(float x, float y);         // in parts of its size; also the pivot of scale and rotation
    Node& setScale(float both) { return setScale(both, both); }
    Node& setScale(float x, float y);  // x below 0: mirrored
    Node& setRotation(float degrees);  // clockwise
    Node& setOpacity(float);           // 0 to 1, together with that of its parents
    Node& setZ(int);                   // among its siblings; equal ones in the order in which they were added
    Node& setTouchable(bool);          // false: touches reach what lies behind, and a list no longer follows the finger
    Node& setFill(bool = true);        // covers its parent
    Node& setClip(bool);               // hides what lies outside its box
    // It and all below stand still: drawn once and kept as one picture until something of it looks different. For what
    // shows many layers many times, as icons do. It may reach over its box by 10.
    Node& setStill();

    Point position() const { return _position; }
    Size size() const { return _size; }  // after the last arrangement
    Size wanted(float width = 0);        // now, by what it holds; with a width the height that it needs then
    Point anchor() const { return _state.anchor; }
    Point scale() const { return _state.scale; }
    float rotation() const { return _state.rotation; }
    float opacity() const { return _state.opacity; }
    int z() const { return _state.z; }
    bool touchable() const { return _state.touchable; }
    Point toStage(Point inside) const;
    Point fromStage(Point onStage) const;
    Point centre() const { return toStage({_size.width / 2, _size.height / 2}); }  // on the stage
    bool covers(Point onStage) const;  // its box does: what is dropped there

    // --- the tree ---
    // A widget somewhere below: node["Text_gold"], node[{"Button_day_", 3}]. One that is missing is reported and inert.
    Node& operator[](const Words& name);
    Node* find(std::string_view name);      // like [], but null when it is missing
    FoundNode role(std::string_view role);  // by the layout's attribute `role`
    Node& add(std::unique_ptr<Node>, int z = 0);
    Node& show(std::unique_ptr<Node>);    // in place of all that it held
    void clear();                         // of all that it holds
    void remove();                        // gone at once, freed at the end of the frame: callbacks may go on
    std::unique_ptr<Node> take();         // out of its parent, to be added elsewhere; it keeps running
    std::unique_ptr<Node> clone() const;  // the look, without handlers and actions

    const Kind kind;
    std::string name;
    bool embedded = false;                        // made by code: names in the layout around it are found first
    Node* parent = nullptr;                       // changed by the calls above alone, as are
    std::vector<std::unique_ptr<Node>> children;  // from behind to the front
    std::shared_ptr<void> companion;              // an object that ends with this widget
    std::shared_ptr<void> dotRule;                // the frame's, for its red dot
    Node& setPainter(std::unique_ptr<Painter>);
    Painter* painter() const { return _painter.get(); }

    // --- lists: one cell after the layout's template for each datum ---
    // Without a height it is as high as its rows, up to 700. The list keeps the data, since it draws a cell only when
    // it comes near the view. `draw` takes the cell, the datum and, if it wants, the index from 0; it must set all that
    // it ever sets, because cells are used again.
    template <class T, class Draw>
    void fill(std::vector<T> data, Draw draw) {
        const size_t count = data.size();
        fillCells(count, [data = std::move(data), draw = std::move(draw)](Node& cell, int index) {
            if constexpr (std::is_invocable_v<const Draw&, Node&, const T&, int>)
                draw(cell, data[size_t(index)], index);
            else
                draw(cell, data[size_t(index)]);
        });
    }
    void fillCells(size_t count, std::function<void(Node& cell, int index)> draw);
    Node* cell(int index);   // null while it is scrolled far away
    void redraw(int index);  // that cell, unless it is scrolled far away
    int cells() const;       // the number of data, also of cells not yet made
    void showRow(int index, double seconds = 0);

    // --- lists, scroll views and pages: how far the content is scrolled, 0 to 100 of what lies outside the view ---
    void scrollTo(double percent, double seconds = 0);  // along its direction; from the top or the left
    void scrollTo(Point percent, double seconds = 0);   // x from the left, y from the top
    double scrolled() const;
    Point scrolledBoth() const;
    int page() const;  // from 0
    void showPage(int index, double seconds = .3);
    Node& onMoved(Fn);  // the content moves, or another page is open

    // --- input. Each call replaces its handler of before ---
    Node& onTap(Fn);
    Node& onTouch(std::function<void(const Touch&)>);             // every phase, for drags, holds and swipes
    Node& onTyped(std::function<void(const std::string& text)>);  // a text field: typing has ended
    Node& onEnter(Fn);                                            // typing has ended with Enter, not by a tap
    Node& onChecked(std::function<void(bool)>);                   // the player has changed it

    // --- time. All of it ends with the widget; what throws is reported and ends ---
    void run(const Action&, int tag = 0);
    void after(double seconds, Fn, int tag = 0);  // 0: in the next frame
    void every(double seconds, Fn, int tag = 0);  // 0: in every frame
    void stop(int tag);
    void stopAll();
    // A timeline of the layout, with its named events. One that the layout lacks does nothing and gives false.
    bool play(std::string_view timeline, std::function<void(const std::string& event)> = nullptr, bool loop = false);

    // --- for the layout, for drawing and for tests ---
    struct Dot {
        bool on = false;
        float dx = 0, dy = 0;
        int64_t number = 0;
    };
    const Look& look() const { return *_look; }
    std::string_view kindName() const;
    std::optional<Color> color() const { return _state.color; }  // what code or the layout has set
    const Dot& dot() const { return _state.dot; }
    bool pressed() const { return _pressed; }
    bool taps() const { return _handlers && _handlers->tap; }
    float pressScale() const;                  // around its middle: buttons have a pressed look, others shrink a little
    const std::vector<Piece>& pieces() const;  // its words as they stand in its box
    bool cut() const;                          // they were too long for it: some are missing
    const TextField* field() const { return _field.get(); }
    Transform toParent() const;  // from its own space
    bool clips() const { return _state.clips; }
    struct Still* still() const {
        return _still.get();
    }
    const Arrangement& arrangement() const { return _state.arrangement; }

private:
    friend class Arranger;
    friend class FoundNode;
    friend class LayoutReader;
    friend class Schedule;
    friend class Scroller;
    friend class Stage;
    friend struct Timeline;
    friend class TextField;
    struct Handlers {
        Fn tap, moved, enter;
        std::function<void(const Touch&)> touch;
        std::function<void(const std::string&)> typed;
        std::function<void(bool)> checked;
    };
    struct State {  // what a clone takes over
        std::string text, picture, styles, role, label;
        std::optional<Color> color;
        float fontSize = 0, lineHeight = 0;  // 0: the style's
        Point anchor, scale{1, 1};
        float rotation = 0, opacity = 1;
        double percent = 100;
        Dot dot;
        int z = 0;
        bool visible = true, grey = false, bright = true, checked = false, touchable = false, clips = false;
        Arrangement arrangement;
        std::shared_ptr<const Timelines> timelines;
    } _state;
    const Look* _look;
    Point _position, _shift;  // _shift: what a timeline adds
    Size _size;
    std::unique_ptr<Handlers> _handlers;
    std::unique_ptr<Painter> _painter;
    std::shared_ptr<Still> _still;
    std::unique_ptr<Scroller> _scroller;
    std::unique_ptr<TextField> _field;
    mutable std::unique_ptr<TextFlow> _flow;
    std::vector<std::shared_ptr<Program>> _programs;
    int _index = -1;  // of a list's cell
    // What is to be arranged anew: its own content, or only something further below.
    bool _changed = true, _changedBelow = true;
    bool _pressed = false, _awake = false;
    // Measured once: how wide it wants to be, and how high it is then.
    float _naturalWidth = -1, _heightFor = -1, _naturalHeight = -1;

    Handlers& handlers();
    Node* hit(Point inParent);
    void changed();        // its content: what is around it may have to move
    void changedInside();  // only what a list shows of its content
    void layOut(Size);     // gives itself this size and places all below
    void placeWidgets();
    void place(Point corner);   // its bottom left one
    void end();                 // ends its timers, actions and input
    void leave();               // ends time and input of it and all below
    void awake();               // it wants a step in every frame
    bool step(double seconds);  // false: no longer
    Node* search(std::string_view name, bool everywhere);
    Node& inert(std::string_view wanted);  // in place of one that is missing
    Font font() const;
    TextFlow& flow() const;
};

std::optional<Node::Kind> kindNamed(std::string_view);

// Layouts (res/ccs/*.xml) by their given paths ("res/ccs/UIBag.csb"). Mistakes in them are reported by file and line;
// one that cannot be read at all shows a notice in its place.
std::unique_ptr<Node> loadLayout(std::string_view path);
std::unique_ptr<Node> readLayout(const XmlFile&);
// Icons and the like, by their layout, which is read once and then copied. With a name only that part of it.
std::unique_ptr<Node> widgetFrom(std::string_view path, std::string_view part = "");
void dropLayouts();  // after an update or with another edition
