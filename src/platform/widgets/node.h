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

// Custom drawing for a widget: clips, particles, prepared icons. It draws in the widget's space, where 0, 0 is the
// bottom left corner.
struct Painter {
    virtual ~Painter() = default;
    virtual void paint(Canvas&, const Node&) = 0;
    virtual void step(double seconds) {}  // every frame, also while hidden
};

// The state of the only finger that counts. Places are in the stage's space; node.fromStage(touch.at) converts them to
// a widget's. `Ended` is also sent when the finger is lifted outside the widget, see `covers`. `Cancelled` means that a
// list scrolls instead.
struct Touch {
    enum Phase : uint8_t { Began, Moved, Ended, Cancelled } phase = Began;
    Point at, started;
    float distance() const;  // from where it started
};

// A piece of a text in several styles: words, a picture or a widget. Members that are not set come from the text
// widget.
struct Run {
    std::string text;
    Color color{0, 0, 0, 0};
    bool bold = false, italic = false, underline = false;
    Color outline{0, 0, 0, 0}, shadow{0, 0, 0, 0};
    std::string picture;         // in place of words
    std::unique_ptr<Node> node;  // in place of words
    Size box;                    // of a picture or a widget; a picture without one is as high as the line
    Fn tap;                      // a link
};

// Words or a picture of a text, at their place in the widget's box. Drawing uses them.
struct Piece {
    std::string_view text;
    Font font;
    Point at;  // the left end of the baseline; of a picture the bottom left corner
    float width = 0;
    const Run* run = nullptr;  // null when the text has a single style
};

// A widget's place as its layout describes it, and how a panel arranges its children.
struct Arrangement {
    enum Direction : uint8_t { Free, Row, Column } direction = Free;
    bool fill = false;  // covers its parent and takes no part in the arrangement
    bool wrap = false;  // a text in several lines, a row in several rows
    // Only for lists. `across` puts the cells side by side. `centre` moves them to the middle when they don't fill the
    // list.
    bool across = false, centre = false;
    bool moved = false;                             // code has moved the widget, so the arrangement leaves it there
    int8_t alignX = NONE, alignY = NONE;            // -1: left or bottom, 0: middle, 1: right or top
    float width = -1, height = -1, leastWidth = 0;  // -1: as large as its content
    float x = 0, y = 0;                             // offset from the arranged place
    float grow = 0;                                 // its share of the free room
    float gap = 0, top = 0, right = 0, bottom = 0, left = 0;  // between and around the content
    int columns = 1;
    static constexpr int8_t NONE = 2;
};

// The result of a search by role. It is a null pointer if the layout lacks the widget. Code that uses it without
// checking gets a hidden widget instead, and that is reported.
class FoundNode {
public:
    FoundNode(Node* found, Node& around, std::string_view role) : _found(found), _around(around), _role(role) {}
    operator Node*() const { return _found; }
    Node& operator*() const;
    Node* operator->() const { return &**this; }

private:
    Node* const _found;
    Node& _around;
    const std::string_view _role;  // points into the caller's expression, so use a FoundNode only within it
};

// One widget of a layout or created by code. All widgets have the same functions. A call that makes no sense for a
// widget (a text on a plain panel) is reported once and otherwise ignored. Setters return the widget, so that they can
// be chained.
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
    Node& setWrap(bool);                  // in several lines, as wide as its box
    Node& setPicture(const Words& path);  // a loading bar reveals it clockwise from the top
    Node& setVisible(bool);               // a hidden widget takes no room
    Node& setGrey(bool);                  // a look only: taps still arrive
    Node& setBright(bool);                // false: a button looks dull, a tab looks open; both still receive taps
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
    // If false, touches go to the widgets behind it, and a list can't be scrolled by the finger.
    Node& setTouchable(bool);
    Node& setFill();      // covers its parent
    Node& setClip(bool);  // hides what lies outside its box
    // For content that doesn't move but has many layers, such as icons. The widget and everything in it are drawn once
    // and kept as a single picture until something looks different. The content may exceed the widget's box by 10.
    Node& setStill();

    Point position() const { return _position; }
    Size size() const { return _size; }  // after the last arrangement
    // The size that it needs for its current content. With `width`, the height is the one that it needs at that width.
    Size wanted(float width = 0);
    Point anchor() const { return _state.anchor; }
    Point scale() const { return _state.scale; }
    float rotation() const { return _state.rotation; }
    float opacity() const { return _state.opacity; }
    int z() const { return _state.z; }
    bool touchable() const { return _state.touchable; }
    Point toStage(Point inside) const;
    Point fromStage(Point onStage) const;
    Point centre() const { return toStage({_size.width / 2, _size.height / 2}); }  // on the stage
    bool covers(Point onStage) const;  // true if the place is inside its box, for example for drag and drop

    // --- the tree ---
    // Finds a widget at any depth: node["Text_gold"], node[{"Button_day_", 3}]. If it is missing, that is reported, and
    // the result is a hidden widget.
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
    // For content that code has added: a search first looks in the layout around it, and only then inside it.
    bool embedded = false;
    Node* parent = nullptr;                       // only the functions above change `parent` and `children`
    std::vector<std::unique_ptr<Node>> children;  // from behind to the front
    std::shared_ptr<void> companion;              // an object that ends with this widget
    std::shared_ptr<void> dotRule;                // used by src/frame for its red dot
    Node& setPainter(std::unique_ptr<Painter>);
    Painter* painter() const { return _painter.get(); }

    // --- lists: a copy of the layout's cell for each element of `data` ---
    // A list without a height is as high as its rows, up to 700. It keeps the data, and draws a cell only when it comes
    // near the visible area. `draw` gets the cell, the element and optionally its index. Cells are reused, so `draw`
    // must set everything that it sets for any element.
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

    // --- lists, scroll views and pages: the scroll position, 0 to 100 % of what lies outside the visible area ---
    void scrollTo(double percent, double seconds = 0);  // in its own direction, from the top or the left
    void scrollTo(Point percent, double seconds = 0);   // x from the left, y from the top
    double scrolled() const;
    Point scrolledBoth() const;
    int page() const;  // from 0
    void showPage(int index);
    Node& onMoved(Fn);  // the content moves, or another page is open

    // --- input. Each call replaces its handler of before ---
    Node& onTap(Fn);
    Node& onTouch(std::function<void(const Touch&)>);             // every phase, for drags, holds and swipes
    Node& onTyped(std::function<void(const std::string& text)>);  // a text field: typing has ended
    Node& onEnter(Fn);                                            // typing has ended with Enter, not by a tap
    Node& onChecked(std::function<void(bool)>);                   // the player has changed it

    // --- time. Everything here ends with the widget. If a callback throws, that is reported and its action ends ---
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
    // What the next arrangement has to do again: the widget's own content, or only something deeper inside.
    bool _changed = true, _changedBelow = true;
    bool _pressed = false, _awake = false;
    // The width that it wants, and the height that it needs at the width `_heightFor`. -1: not measured yet.
    float _naturalWidth = -1, _heightFor = -1, _naturalHeight = -1;

    Handlers& handlers();
    Node* hit(Point inParent);
    void changed();        // its content has changed, so the widgets around it may have to move
    void changedInside();  // only the content inside a list has changed
    void layOut(Size);     // gives itself this size and places all below
    void placeWidgets();
    void place(Point corner);   // moves its bottom left corner there
    void end();                 // ends its timers, actions and input
    void leave();               // does the same for it and everything inside
    void awake();               // it wants a step in every frame
    bool step(double seconds);  // false when it needs no more steps
    Node* search(std::string_view name, bool everywhere);
    Node& inert(std::string_view wanted);  // creates a hidden widget in place of a missing one
    Font font() const;
    TextFlow& flow() const;
};

std::optional<Node::Kind> kindNamed(std::string_view);

// Layouts (res/ccs/*.xml) by their given paths ("res/ccs/UIBag.csb"). Mistakes in them are reported by file and line;
// one that cannot be read at all shows a notice in its place.
std::unique_ptr<Node> loadLayout(std::string_view path);
std::unique_ptr<Node> readLayout(const XmlFile&);
// For icons and other small layouts that are used often: reads the layout once and then copies it. With `part`, only
// the widget of that name.
std::unique_ptr<Node> widgetFrom(std::string_view path, std::string_view part = "");
void dropLayouts();  // after an update or with another edition
