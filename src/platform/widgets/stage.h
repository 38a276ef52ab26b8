#pragma once
#include "platform/schedule.h"
#include "platform/widgets/node.h"
#include "platform/widgets/text_field.h"

// Holds the widget tree, the clock and the finger. Every frame takes these steps in this order:
//  1. Input that the window delivered since the last frame, as it came: touches, typed text, keys.
//  2. `services`: answers of HTTP and of the game line.
//  3. The clock moves on. Timers and actions run in the order in which they are due, each at its own time. The
//     time that a step leaves over goes to the next step. Then moving widgets take their places, painters make their
//     step, and lists scroll.
//  4. `update`: the screens.
//  5. Everything that has changed is arranged. Lists draw the cells that have come near their visible area.
//  6. Removed widgets are freed.
// A callback that throws is reported, and the frame goes on.
class Stage {
public:
    explicit Stage(Size size = {720, 1280});
    ~Stage();
    static Stage* current();  // there is one at a time, or none

    Node root;
    Fn services;
    std::function<void(double seconds)> update;

    void frame(double seconds);
    double now() const { return _schedule.now; }  // seconds; in a timer's callback the time at which it was due
    void arrange();                               // at once, for code that can't wait for sizes and places

    Size size() const { return root.size(); }  // what can be seen, in design units
    void setSize(Size);

    // --- input from the window; it is handled in the next frame ---
    void touch(Touch::Phase, Point);
    void wheel(Point at, Point by);  // by: how far a finger would have moved the content, in design units
    void typeText(std::string_view);
    void compose(std::string_view);  // text that the input method has not finished yet; "" when it has
    void key(Key, bool select = false);

    // --- for the window and src/frame ---
    Node* focused() const { return _focused; }  // the text field that takes what is typed
    void focus(Node*);
    std::function<void(Node* field)> onFocus;  // a text field needs the keyboard; null: not any more
    std::function<void(Node&)> onTapped;       // before the widget's own handler: the click sound
    std::function<void(Key)> onKey;            // keys that no text field takes

    // The filter gets every phase of a touch before the widgets do. If it returns false for `Began`, no widget gets the
    // touch. If it returns false for `Ended`, no widget is tapped. It is removed together with `owner`. A new filter of
    // the same owner replaces it.
    void setFilter(Node& owner, std::function<bool(const Touch&)>);
    void removeFilter(Node& owner);

    Node* hit(Point);                    // what a touch there would reach
    void noTap() { _tappable = false; }  // this touch has become a drag: its end taps nothing

private:
    friend class Node;
    friend class Scroller;
    using Filter = std::function<bool(const Touch&)>;
    Schedule _schedule;
    std::vector<Fn> _input;
    std::vector<std::unique_ptr<Node>> _removed;
    std::vector<Node*> _awake;
    std::vector<Node*> _resized;  // lists whose rows differ from their estimated height
    std::vector<std::pair<Node*, std::shared_ptr<const Filter>>> _filters;
    Node *_focused = nullptr, *_touched = nullptr, *_scrolling = nullptr;
    Touch _touch;
    bool _down = false, _tappable = true;
    double _placed = -1;      // when the caret was last placed by a tap
    bool _selecting = false;  // the finger began in the focused text field

    void forget(Node&);
    void deliver(Touch::Phase, Point);
    void fingerDown(bool passed);
    void fingerMoves();
    void fingerUp();
    bool passes();     // every filter lets the touch through
    void press(bool);  // the look of the touched widget
    void tell();       // calls the touched widget's onTouch
    void tap(Node&);
    void placeCaret();  // of the touched field
};
