#pragma once
#include "platform/schedule.h"
#include "platform/widgets/node.h"
#include "platform/widgets/text_field.h"

// One clock, one tree, one finger. Every frame takes these steps in this order:
//  1. Input that the window delivered since the last frame, as it came: touches, typed text, keys.
//  2. `services`: answers of HTTP and of the game line.
//  3. The clock moves on. Timers and actions run in the order in which they are due, each at its own time, and what is
//     left of the time goes to the step behind it. Then moving widgets take their places, and painters and scrolling
//     lists make their step.
//  4. `update`: the screens.
//  5. What has changed is arranged; lists draw the cells that came near the view.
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
    double now() const { return _schedule.now; }  // seconds; in a timer the moment at which it was due
    void arrange();                               // at once, for code that can't wait for sizes and places

    Size size() const { return root.size(); }  // what can be seen, in design units
    void setSize(Size);

    // --- what the window delivers; it counts in the next frame ---
    void touch(Touch::Phase, Point);
    void wheel(Point at, Point by);  // in design units, as if a finger had moved the content
    void typeText(std::string_view);
    void compose(std::string_view);  // what the input method is still working on; "" when it is done
    void key(Key, bool select = false);

    // --- what the window and the frame want to know ---
    Node* focused() const { return _focused; }  // the text field that takes what is typed
    void focus(Node*);
    std::function<void(Node* field)> onFocus;  // the keyboard is wanted, or with null no longer
    std::function<void(Node&)> onTapped;       // before the widget's own handler: the click sound
    std::function<void(Key)> onKey;            // keys that no text field takes

    // Sees every phase of a touch before the widgets do. Where it answers false to the beginning, no widget gets the
    // touch; where to the end, none is tapped. Ends with `owner`; a new one replaces it.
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
    std::vector<Node*> _resized;  // lists whose rows are not as high as they seemed
    std::vector<std::pair<Node*, std::shared_ptr<const Filter>>> _filters;
    Node *_focused = nullptr, *_touched = nullptr, *_scrolling = nullptr;
    Touch _touch;
    bool _down = false, _tappable = true;
    double _placed = -1;      // when the caret was last put somewhere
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
